/*
 * Reads the configuration documents about the accounts a store can link, and starts the sign-in
 * that a chosen option asks for. An option's parameters decide its course: `loginLink` takes the
 * login type and the tab from them, then hands over to the wallet login or to
 * `AccountLinkService`. `displayModal` compares the offer with the user's connections and, on
 * consent, passes the suggested option to the same `loginLink`. The view constants name the parts
 * to be picked from each document.
 */
import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { DataObject } from '@core/config/configuration-document';
import { DocumentView, Read, action, dataObjectList, formObject, formatting } from '@core/config/document-view';
import { DocumentsService, ReadOptions } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { injectLate, injectLazy } from '@core/late';
import { isScreenOpen } from '@core/modals/between-customers';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

import { AuthService } from '../auth/auth.service';

/** A point-of-sale account that the app offers; its `value` is the connection's name. */
export type ConnectionOption = DataObject;

/** Without them every store would look like one that has linked no account. */
const offeredAccounts: Read<ConnectionOption[]> = (document) => {
  const options = dataObjectList(document);
  if (!options.length) throw new Error('The document offers no accounts');
  return options;
};

const view = {
  actions: { acceptInvitationQr: action('accept-invitation-qr'), timeErrorButton: action('time_error_button') },
  forms: {
    phoneNumber: formObject('phone_number'),
    description: formObject('description'),
    logout: formObject('logout'),
    profileChangeMessage: formObject('profile_change_message'),
    timeErrorMessage: formObject('time_error_message'),
    linkAccountSameUsersIdsErrorMessage: formObject('link_account_same_user_ids_error_message'),
  },
  data: offeredAccounts,
  formatting: {
    phoneNumberMask: formatting('phone_number_mask'),
    phoneNumberPrefix: formatting('phone_number_prefix'),
  },
};

/**
 * Here an empty list is allowed, unlike in `view`: `displayModal` then finds no suggestion and
 * ends.
 */
const suggestionView = {
  forms: { question_begin: formObject('question_begin'), question_end: formObject('question_end') },
  actions: { associate: action('associate'), skip: action('skip') },
  data: dataObjectList,
};

const invitationView = {
  actions: { qrCameraScan: action('qr_camera_scan'), qrGalleryScan: action('qr_gallery_scan') },
  forms: {
    alertTitle: formObject('alert_title'),
    alertDescription: formObject('alert_description'),
    scanDescription: formObject('scan_description'),
  },
};
export type AssistantInvitationConfig = DocumentView<typeof invitationView>;

@Injectable({ providedIn: 'root' })
export class AssociationsService {
  /**
   * A call gives a promise of the service, whose module is imported on demand; hence the double
   * await where it is used.
   */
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

  getConfig(options?: ReadOptions) {
    return this.documentsService.view(environment.endpoints.getLoginAssociateAccountConfig, view, options);
  }

  getConfigModals() {
    return this.documentsService.view(environment.endpoints.getAccountAssociatedSuggestConfiguration, suggestionView);
  }

  getConfigAssistantInvitation(): Promise<AssistantInvitationConfig> {
    return this.documentsService.view(
      environment.endpoints.usersAndRoles.userRoleAssociationAssistantQrInvitationConfiguration,
      invitationView,
    );
  }

  getParameter(option: ConnectionOption, key: string): string | undefined {
    return this.utilsService.findParameters(option, key);
  }

  /**
   * Has to run before the sign-in starts: the sales type kept here is the one `AccountLinkService`
   * reports when the link succeeds. An option without one leaves an empty string, which clears the
   * type of an earlier attempt.
   */
  segmentTrack(option: ConnectionOption): void {
    const poa_sales_type = this.getParameter(option, 'poa_sales_type');
    this.analyticsService.currentPoaSalesType = poa_sales_type ?? '';
    void this.analyticsService.track('POA Login Attempted', { journey: 'Login', poa_sales_type });
  }

  /** Starts the sign-in that the option asks for. Without a tab to open, the app goes home after it. */
  async loginLink(option: ConnectionOption, route = this.getParameter(option, 'route_tab')): Promise<void> {
    this.segmentTrack(option);
    // Case doesn't matter: 'MFS' and 'mfs' both lead to the wallet login. Another type, or none,
    // goes to the identity provider.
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
    // Goes on only for a store with exactly one linked account and something else to choose from.
    // With A, B and C on offer, a user who has A gets further, one who has A and B doesn't.
    // Nothing is stored on this way out, so a later call checks again.
    if (options.length < 2 || connections.length !== 1) return;
    const own = options.find(({ value }) => value === connections[0]);
    // The user's own option names the one to suggest: if A carries `connection_show` 'B', the
    // suggestion is the entry with the value 'B' in the second document.
    const shown = own && this.getParameter(own, 'connection_show');
    const { forms, actions, data } = await this.getConfigModals();
    const suggestion = data.find(({ value }) => value === shown);
    if (!suggestion) return;

    // Loaded ahead of the check below, so that a screen opened during the import is still noticed.
    const alertService = await this.alertService();
    // The next start suggests it again.
    if (isScreenOpen()) return;
    // Refers to `alert` before it is assigned, but runs only on a tap, when it is there.
    // Dismissing without a role keeps this button apart from the 'associate' one.
    const close = () => alert.dismiss();
    const alert = await alertService.createWithImage({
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
    // Stored before the sign-in, which may take the user away to another page; left until after
    // it, the note could be lost and the question come again.
    await this.storageService.set({ key: StorageKeys.associationsDisplayed, value: 'true' });
    if (role === 'associate') await this.loginLink(suggestion);
  }
}
