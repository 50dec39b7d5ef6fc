import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { Identity } from '@core/ports/ports';
import { StorageService } from '@core/storage/storage.service';
import { AlertService } from '@kit/alerts/alert.service';

interface InvitationConfig {
  actions: Record<string, ConfigAction | undefined>;
  forms: { alertTitle?: FormObject; alertDescription?: FormObject };
}

/** Assistants who join a point of sale by its owner's invitation. */
@Injectable({ providedIn: 'root' })
export class InviteAssistantService {
  private readonly alertService = inject(AlertService);
  private readonly httpService = inject(HttpService);
  private readonly identity = inject(Identity);
  private invited = false;

  constructor() {
    inject(StorageService).cleared$.subscribe(() => this.setInvited(false));
  }

  /** Whether the user has just joined. */
  getInvited(): boolean {
    return this.invited;
  }

  setInvited(invited: boolean): void {
    this.invited = invited;
  }

  acceptInvitation(invitation_id: string) {
    return this.httpService.get(environment.endpoints.usersAndRoles.qrValidate, {
      options: { params: { invitation_id } },
      showToast: false,
    });
  }

  /** Welcomes the user who has just joined. */
  async displayAlert({ forms }: InvitationConfig): Promise<void> {
    const { user_metadata } = await this.identity.getProfile();
    const store = user_metadata?.backend_info?.[0]?.kal_vora?.store?.name ?? '';
    const alert = await this.alertService.create({
      icon: 'assets/icons/store.svg',
      message: forms.alertTitle?.label,
      description: forms.alertDescription?.label?.replace('{{store_name}}', () => store),
      buttons: [{ text: 'Empezar a vender', handler: () => alert.dismiss() }],
    });
    await alert.present();
    this.setInvited(false);
  }
}
