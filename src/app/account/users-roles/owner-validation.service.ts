import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { action, dataObjects, formObject, inputs } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { isAccepted } from '@core/http/response-envelope';
import { ModalsService } from '@core/modals/modals.service';
import { script } from '@core/scripts';
import { StorageService } from '@core/storage/storage.service';
import { AlertService } from '@kit/alerts/alert.service';
import { AuthMfsService } from '@session/wallet-login/auth-mfs.service';

interface FrontendData {
  frontend?: { login_type?: string };
}

const view = {
  actions: {
    confirm: action('confirm'),
    confirmAlert: action('confirm_alert'),
    backAlert: action('back_alert'),
  },
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    titleAlert: formObject('title_alert'),
    descriptionAlert: formObject('description_alert'),
  },
  inputs,
  dataObjects: dataObjects<FrontendData>(),
};

/** What a text or button of the document shows; nothing when it is hidden. */
const shown = (object?: { show?: boolean; label?: string }) => (object?.show ? object.label : undefined);

/** Makes sure that whoever manages the assistants is the store's owner. */
@Injectable({ providedIn: 'root' })
export class OwnerValidationService {
  private readonly alertService = inject(AlertService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authMfsService = inject(AuthMfsService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly modalController = inject(ModalController);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private readonly utilsService = inject(UtilsService);
  private requestId?: string;

  /** The owner has passed the check since the app started. Its answer may come without an id. */
  hasPassed = false;

  constructor() {
    inject(StorageService).cleared$.subscribe(() => {
      this.setRequestId(undefined);
      this.hasPassed = false;
    });
  }

  /** Of the last successful check; the invitation of an assistant refers to it. */
  getRequestId(): string | undefined {
    return this.requestId;
  }

  setRequestId(requestId: string | undefined): void {
    this.requestId = requestId;
  }

  getConfig() {
    return this.documentsService.view(
      environment.endpoints.usersAndRoles.userRoleManagementOwnerValidationConfig,
      view,
      {
        filters: [this.utilsService.ofThisVersion],
      },
    );
  }

  /** Proposes the check; the route opens once it has succeeded. */
  async displayAlert(route?: string, replaceUrl = false): Promise<void> {
    const { actions, forms, dataObjects } = await this.getConfig();
    let busy = false;
    let answered = false;
    const accept = async () => {
      if (busy || answered) return;
      busy = true;
      this.track('Owner Verification Selected');
      // A login may be abandoned: the button starts the next one.
      const login = await this.login(dataObjects).finally(() => (busy = false));
      if (!(await login.succeeded) || answered) return;
      answered = true;
      const form = await this.openForm();
      await alert.dismiss();
      const { role } = await form.closed;
      if (role === 'success' && route) await this.router.navigate([route], { replaceUrl });
    };
    const decline = () => {
      this.track('Owner Verification Skipped');
      return alert.dismiss();
    };
    const alert = await this.alertService.create({
      icon: 'assets/icons/shield-profile.svg',
      message: shown(forms.titleAlert),
      description: shown(forms.descriptionAlert),
      buttons: [
        { text: shown(actions.confirmAlert), handler: accept },
        { text: shown(actions.backAlert), fill: 'clear', handler: decline },
      ].filter(({ text }) => text),
    });
    void alert.onWillDismiss().then(() => (answered = true));
    await alert.present();
    this.track('Owner Verification Requested');
  }

  /** `closed` tells how it ends, however soon: who types fast may be done before it has fully appeared. */
  async openForm(): Promise<{ closed: Promise<{ role?: string }> }> {
    const { OwnerValidationComponent } = await script(import('./owner-validation.component'));
    const id = 'owner-validation';
    const modal = await this.modalController.create({ component: OwnerValidationComponent, id });
    const closed = modal.onWillDismiss();
    await modal.present();
    this.modalsService.addModal(id);
    return { closed };
  }

  ownerValidate(params: Record<string, string>) {
    return this.httpService.get<{ data?: { request_id?: { formattedValue?: string } } }>(
      environment.endpoints.usersAndRoles.ownerValidate,
      { options: { params }, proof: isAccepted },
    );
  }

  track(event: string, properties: Record<string, unknown> = {}): void {
    void this.analyticsService.track(event, { journey: 'rbac', ...properties });
  }

  /** A browser leaves the app for the login, whose return page opens the form. */
  private async login(data?: FrontendData): Promise<{ succeeded: Promise<boolean> }> {
    const isValid = data?.frontend?.login_type !== 'mfs' || (await this.authMfsService.getInTTL());
    return isValid ? { succeeded: Promise.resolve(true) } : this.authMfsService.loginFor({ fromUsersRoles: true });
  }
}
