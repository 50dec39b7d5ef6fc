import { Injectable, inject } from '@angular/core';

import { DataObject } from '@core/config/configuration-document';
import { action, dataObjectList, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { isAccepted } from '@core/http/response-envelope';

const view = {
  forms: {
    changePinConfirmationMessage: formObject('change_pin_confirmation_message'),
    changePinWarningMessage: formObject('change_pin_warning_message'),
    title: formObject('title'),
    txtCurrentPin: formObject('txt_current_pin'),
    txtNewPin: formObject('txt_new_pin'),
    txtConfirmNewPin: formObject('txt_confirm_new_pin'),
  },
  actions: { confirm: action('confirm') },
  dataObjects: dataObjectList,
};

export interface PinChangeRequest {
  pin: string;
  newPin: string;
  connection: string;
  /** "link" or "unlink". */
  action: string;
  /** A change that comes again, from the browser or by another tap, is made once and gets the first one's answer. */
  request_id: string;
}

/** Whose PIN is to be changed, and which road asked for it. */
@Injectable({ providedIn: 'root' })
export class ChangePinService {
  connection = '';
  /** Sent with the change when the backend asked for it. */
  action = '';
  origin = '';

  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly utilsService = inject(UtilsService);

  setData(connection: string, action: string, origin: 'account' | 'validate-status'): void {
    Object.assign(this, { connection, action, origin });
  }

  /** The backend has asked for the change: until it is made, nothing else can be done. */
  get isRequired(): boolean {
    return this.origin === 'validate-status';
  }

  getConfig() {
    return this.documentsService.view(environment.endpoints.account.getAccountAssociatedChangePinConfig, view);
  }

  /** What the change does to the account. Nothing when the document doesn't say it for this connection. */
  getAction(dataObjects: DataObject[]): string | undefined {
    if (this.isRequired) return this.action;
    const account = dataObjects.find(({ value }) => value === this.connection);
    const unlink = this.utilsService.findParameters(account, 'unlink_status');
    return unlink && (unlink.toLowerCase() === 'true' ? 'unlink' : 'link');
  }

  postChangePin(request: PinChangeRequest) {
    return this.httpService.put(environment.endpoints.account.pinChange, request, {
      showToast: false,
      proof: isAccepted,
    });
  }
}
