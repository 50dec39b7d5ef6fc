import { Injectable } from '@angular/core';

/** Assistants who join a point of sale by its owner's invitation. */
@Injectable({ providedIn: 'root' })
export class InviteAssistantService {
  private invited = false;

  /** Whether the user has just joined. */
  getInvited(): boolean {
    return this.invited;
  }

  setInvited(invited: boolean): void {
    this.invited = invited;
  }

  /** Welcomes the user who has just joined. */
  async displayAlert(_config: unknown): Promise<void> {
    this.setInvited(false);
  }
}
