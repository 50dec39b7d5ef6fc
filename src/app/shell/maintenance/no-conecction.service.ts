/*
 * Decides whether the backend can be reached and opens or closes the connection screen
 * accordingly. A ping asks the phone for its network state first and probes the backend only if
 * that leaves a chance. Opening the screen also bars the login from being triggered, and closing
 * it allows that again. Texts fetched after a good ping are kept in memory for the next time the
 * screen is created.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Network } from '@capacitor/network';
import { ModalController } from '@ionic/angular/modal-controller';

import { ConfigurationDocument } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { injectLate } from '@core/late';
import { ModalsService } from '@core/modals/modals.service';
import { ConnectionScreen } from '@core/ports/ports';

import { AuthService } from '@session/auth/auth.service';
import { NoConnectionDefaultContent } from './no-connection-default-content';

const MODAL_ID = 'no-conection';
const PROBE_MS = 30000;

/** Covers the app when the phone has no network or the backend doesn't answer. */
@Injectable({ providedIn: 'root' })
export class NoConecctionService implements ConnectionScreen {
  /**
   * Set before the modal exists and cleared when it is dismissed or can't be created, so that two
   * calls can't open two screens.
   */
  displaying = false;
  requesting = false;
  config: ConfigurationDocument = NoConnectionDefaultContent;

  private readonly authService = injectLate(AuthService);
  private readonly documentsService = injectLate(DocumentsService);
  private readonly modalController = inject(ModalController);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);

  async ping(retry = false): Promise<void> {
    if (this.requesting) return;
    this.requesting = true;
    let outcome: 'ok' | 'refused' | 'unreachable';
    try {
      const { connected, connectionType } = await Network.getStatus();
      // Only a phone that reports both no connection and type "none" is taken at its word; a
      // contradictory report is still probed.
      outcome = !connected && connectionType === 'none' ? 'unreachable' : await this.probe();
    } catch {
      // The probe handles its own failures, so this is an unreadable network status: nothing is
      // opened or closed, and the finally block still frees the next ping.
      return;
    } finally {
      this.requesting = false;
    }
    if (outcome === 'ok') void this.requestContent();
    // Any reply, even a refusal, lets a retry close the screen, while a ping without retry opens
    // it on a refusal. A retry that reaches nothing changes nothing.
    if (outcome === 'ok' || (retry && outcome === 'refused')) {
      if (this.displaying) await this.closeAndRedirect();
    } else if (!retry) {
      this.authService().canTriggerLogin = false;
      await this.displayNoConnectionModal();
    }
  }

  async displayNoConnectionModal(): Promise<void> {
    if (this.displaying) return;
    this.displaying = true;
    const modal = await this.createModal().catch((error) => {
      this.displaying = false;
      throw error;
    });
    void modal.onWillDismiss().then(() => (this.displaying = false));
    // Calls may have failed while the screen was on its way.
    for (const toast of document.querySelectorAll('ion-toast')) void toast.dismiss();
    void modal.present();
    this.modalsService.addModal(MODAL_ID);
  }

  /**
   * The root, as "/" or "/?a=1", is loaded afresh; other routes are left through the router.
   */
  async closeAndRedirect(): Promise<void> {
    await this.modalsService.closeModal(MODAL_ID);
    this.authService().canTriggerLogin = true;
    // A start that still waits for a lost answer would wait on: the router doesn't leave a page for itself.
    if (/^\/(\?|$)/.test(this.router.url)) location.replace('/');
    else await this.router.navigate(['/'], { replaceUrl: true });
  }

  async requestContent(): Promise<void> {
    if (!(await this.authService().isAuthenticated())) return;
    try {
      // An open screen keeps the texts it was created with, and a failed read keeps the earlier
      // ones.
      this.config = await this.documentsService().read(environment.endpoints.noConecction.content);
    } catch (error) {
      console.log('error => ', error);
    }
  }

  private async createModal(): Promise<HTMLIonModalElement> {
    const { NoConecctionComponent } = await import('./no-conecction.component');
    return this.modalController.create({
      id: MODAL_ID,
      component: NoConecctionComponent,
      componentProps: { config: this.config },
      backdropDismiss: false,
    });
  }

  /** Outside the app's HTTP client: it carries no token, and nobody else has a time limit. */
  private async probe(): Promise<'ok' | 'refused' | 'unreachable'> {
    try {
      const answer = await fetch(environment.endpoints.noConecction.ping, {
        method: 'OPTIONS',
        signal: AbortSignal.timeout(PROBE_MS),
      });
      // A status from 200 to 299 is ok and others are refused; a network error or the 30-second
      // limit makes fetch reject instead.
      return answer.ok ? 'ok' : 'refused';
    } catch {
      return 'unreachable';
    }
  }
}
