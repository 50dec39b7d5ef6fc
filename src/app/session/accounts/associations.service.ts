import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigAction, ConfigurationDocument, DataObject, FormObject } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { injectLate, injectLazy } from '@core/late';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

import { AuthService } from '../auth/auth.service';

/** A point-of-sale account that the app offers; its `value` is the connection's name. */
export type ConnectionOption = DataObject;

export interface AssistantInvitationConfig {
  actions: { qrCameraScan?: ConfigAction; qrGalleryScan?: ConfigAction };
  forms: { alertTitle?: FormObject; alertDescription?: FormObject; scanDescription?: FormObject };
}

@Injectable({ providedIn: 'root' })
export class AssociationsService {
  private readonly accountLinkService = injectLazy(() =>
    import('./account-link.service').then((module) => module.AccountLinkService),
  );
  private readonly alertService = injectLazy(() => import('@kit/alerts/alert.service').then((m) => m.AlertService));
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authMfsService = injectLazy(() =>
    import('../wallet-login/auth-mfs.service').then((module) => module.AuthMfsService),
  );
  private readonly authService = injectLate(AuthService);
  private readonly documentsService = inject(DocumentsService);
  private readonly storageService = inject(StorageService);
  private readonly utilsService = inject(UtilsService);

  async getConfig() {
    const config = await this.documentsService.read(environment.endpoints.getLoginAssociateAccountConfig);
    const action = (name: string) => this.utilsService.findAction(config, name);
    const form = (name: string) => this.utilsService.findFormObject(config, name);
    return {
      actions: {
        acceptInvitationQr: action('accept-invitation-qr'),
        timeErrorButton: action('time_error_button'),
      },
      forms: {
        phoneNumber: form('phone_number'),
        description: form('description'),
        logout: form('logout'),
        profileChangeMessage: form('profile_change_message'),
        timeErrorMessage: form('time_error_message'),
        linkAccountSameUsersIdsErrorMessage: form('link_account_same_user_ids_error_message'),
      },
      data: this.optionsOf(config),
      formatting: {
        phoneNumberMask: this.utilsService.findFormatting(config, 'phone_number_mask'),
        phoneNumberPrefix: this.utilsService.findFormatting(config, 'phone_number_prefix'),
      },
    };
  }

  async getConfigModals() {
    const config = await this.documentsService.read(environment.endpoints.getAccountAssociatedSuggestConfiguration);
    return {
      forms: {
        question_begin: this.utilsService.findFormObject(config, 'question_begin'),
        question_end: this.utilsService.findFormObject(config, 'question_end'),
      },
      actions: {
        associate: this.utilsService.findAction(config, 'associate'),
        skip: this.utilsService.findAction(config, 'skip'),
      },
      data: this.optionsOf(config),
    };
  }

  async getConfigAssistantInvitation(): Promise<AssistantInvitationConfig> {
    const config = await this.documentsService.read(
      environment.endpoints.usersAndRoles.userRoleAssociationAssistantQrInvitationConfiguration,
    );
    const action = (name: string) => this.utilsService.findAction(config, name);
    const form = (name: string) => this.utilsService.findFormObject(config, name);
    return {
      actions: { qrCameraScan: action('qr_camera_scan'), qrGalleryScan: action('qr_gallery_scan') },
      forms: {
        alertTitle: form('alert_title'),
        alertDescription: form('alert_description'),
        scanDescription: form('scan_description'),
      },
    };
  }

  getParameter(option: ConnectionOption, key: string): string | undefined {
    return this.utilsService.findParameters(option, key);
  }

  segmentTrack(option: ConnectionOption): void {
    const poa_sales_type = this.getParameter(option, 'poa_sales_type');
    this.analyticsService.currentPoaSalesType = poa_sales_type ?? '';
    void this.analyticsService.track('POA Login Attempted', { journey: 'Login', poa_sales_type });
  }

  /** Starts the sign-in that the option asks for. Without a tab to open, the app goes home after it. */
  async loginLink(option: ConnectionOption, route = this.getParameter(option, 'route_tab')): Promise<void> {
    this.segmentTrack(option);
    if (this.getParameter(option, 'login_type')?.toLowerCase() === 'mfs') {
      await (await this.authMfsService()).login({ route: route || undefined });
    } else {
      await (await this.accountLinkService()).loginLink(option, route);
    }
  }

  /** Suggests, once, to link another account. */
  async displayModal(): Promise<void> {
    const { value: displayed } = await this.storageService.get({ key: StorageKeys.associationsDisplayed });
    if (displayed) return;
    const { data: options } = await this.getConfig();
    const connections = await this.authService().getConnections(options);
    if (options.length < 2 || connections.length !== 1) return;
    const own = options.find(({ value }) => value === connections[0]);
    const shown = own && this.getParameter(own, 'connection_show');
    const { forms, actions, data } = await this.getConfigModals();
    const suggestion = data.find(({ value }) => value === shown);
    if (!suggestion) return;

    const close = () => alert.dismiss();
    const alert = await (
      await this.alertService()
    ).createWithImage({
      image: 'assets/img/association.jpg',
      message: `${forms.question_begin?.label ?? ''}${suggestion.formatted_value ?? ''}${forms.question_end?.label ?? ''}`,
      description: suggestion.description,
      buttons: [
        { text: actions.skip?.label ?? '', fill: 'clear', handler: close },
        { text: actions.associate?.label ?? '', handler: () => alert.dismiss(undefined, 'associate') },
      ],
    });
    await alert.present();
    // Also closed by a tap beside it or by the back key it was answered.
    const { role } = await alert.onWillDismiss();
    await this.storageService.set({ key: StorageKeys.associationsDisplayed, value: 'true' });
    if (role === 'associate') await this.loginLink(suggestion);
  }

  private optionsOf({ dataObjects }: ConfigurationDocument): ConnectionOption[] {
    return Array.isArray(dataObjects) ? dataObjects : [];
  }
}
