/*
 * Fetches the assistants, remembers which one is selected and deletes an invitation or an access.
 * Two descriptions, mainMenu and assistantDetail, tell DocumentsService which parts of a
 * configuration document to pick out, and the types of the results are derived from them. The
 * screens read records through describeAssistant, which hides the nested and optional shape of the
 * backend's answer. As the service is a single root instance, the list and the selection outlive
 * the pages and are dropped when the storage is cleared.
 */
import { Injectable, inject } from '@angular/core';

import { FormattingEntry, WrappedValue } from '@core/config/configuration-document';
import { DocumentView, Read, action, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { unlessDone } from '@core/http/done-after-all';
import { HttpService } from '@core/http/http.service';
import { holdsListOrNull, isAccepted } from '@core/http/response-envelope';
import { StorageService } from '@core/storage/storage.service';

/** Somebody who sells for the store, or has been invited to. */
export interface AssistantRecord {
  assistants?: {
    attributes?: {
      first_name?: WrappedValue;
      surname?: WrappedValue;
      phone_number?: WrappedValue;
      roles?: { attributes?: { name?: WrappedValue } };
      invitation?: {
        attributes?: { status?: WrappedValue; expiration_date?: WrappedValue; request_id?: WrappedValue };
      };
    };
  };
}

/**
 * Makes a reader that returns the first formatting entry with this key, or undefined when the
 * entry or the whole list is absent.
 */
const formattingEntry =
  (key: string): Read<FormattingEntry | undefined> =>
  (document) =>
    document.formatting?.find((entry) => entry.key === key);

/**
 * The property names are the ones the code uses, the strings are the keys in the document. A key
 * that changes in the document needs changing only here.
 */
const mainMenu = {
  actions: { inviteAssistant: action('invite-assistant') },
  forms: { title: formObject('title') },
  formatting: { modalOwner: formattingEntry('view_modal_owner') },
};
/**
 * Derived from the description above, so a new entry there appears in the type by itself.
 */
export type UsersRolesConfig = DocumentView<typeof mainMenu>;

/**
 * The texts of the detail page and of its two alerts, one for cancelling an invitation and one for
 * unlinking an assistant.
 */
const assistantDetail = {
  actions: {
    confirm: action('confirm'),
    back: action('back'),
    unlink: action('unlink'),
    cancelInvitation: action('cancel_invitation'),
  },
  forms: {
    title: formObject('title'),
    personalInformation: formObject('personal_information'),
    accessType: formObject('access_type'),
    cancelInvitationAlertTitle: formObject('cancel_invitation_alert_title'),
    cancelInvitationAlertDescription: formObject('cancel_invitation_alert_description'),
    unlinkInvitationAlertTitle: formObject('unlink_invitation_alert_title'),
    unlinkInvitationAlertDescription: formObject('unlink_invitation_alert_description'),
  },
};
export type AssistantDetailConfig = DocumentView<typeof assistantDetail>;

const { account, usersAndRoles } = environment.endpoints;

/** What the screens show of a record. */
export function describeAssistant(record: AssistantRecord | undefined) {
  // Each level may be absent, so each falls back to an empty object. An undefined record thus
  // gives a full result without throwing.
  const { first_name, surname, phone_number, roles, invitation } = record?.assistants?.attributes ?? {};
  const { status, expiration_date, request_id } = invitation?.attributes ?? {};
  const firstName = first_name?.formattedValue ?? '';
  const lastName = surname?.formattedValue ?? '';
  // The expiry joins its label and its value and is trimmed: with the value "mañana" alone it is
  // "mañana", and with neither it is empty. The invitation's id takes the raw value, not the
  // formatted one, because it is sent back to the backend.
  return {
    firstName,
    lastName,
    fullName: `${firstName} ${lastName}`,
    phone: phone_number?.formattedValue ?? '',
    role: roles?.attributes?.name?.formattedValue ?? '',
    status: status?.formattedValue ?? '',
    expires: `${expiration_date?.label ?? ''} ${expiration_date?.formattedValue ?? ''}`.trim(),
    invitationId: request_id?.value ?? '',
  };
}

/** Who may sell for the store. */
@Injectable({ providedIn: 'root' })
export class UsersRolesService {
  /** As last received. */
  dataList?: AssistantRecord[];
  /** The place in the list of the one whose detail is open. */
  assistantSelectedIndex?: number;

  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  /** Kept by itself: a list that arrives late may have somebody else in that place. */
  private assistantSelected?: AssistantRecord;

  constructor() {
    // Keeps one user's assistants from showing for the next. Called without an index, the setter
    // drops the position and the record together.
    inject(StorageService).cleared$.subscribe(() => {
      this.dataList = undefined;
      this.setAssistantSelectedIndex();
    });
  }

  getConfig(): Promise<UsersRolesConfig> {
    return this.documentsService.view(usersAndRoles.userRoleManagementMainMenuConfig, mainMenu);
  }

  getConfigAssistantDetail(): Promise<AssistantDetailConfig> {
    return this.documentsService.view(account.getAccountAssistantDetailsConfiguration, assistantDetail);
  }

  async getAssistantList(showToast = true): Promise<AssistantRecord[]> {
    const { response } = await this.httpService.get<{ data?: AssistantRecord[] }>(usersAndRoles.assistantList, {
      showToast,
      proof: holdsListOrNull,
    });
    // Replaces the kept list only after a successful answer, and a null list becomes an empty one.
    // Callers get the very array that is kept, so they shouldn't change it.
    return (this.dataList = response.data ?? []);
  }

  /**
   * Sets the position and the record in one step, so they agree at the time of the choice. An
   * index outside the list, or one given before any list has arrived, selects no record.
   */
  setAssistantSelectedIndex(index?: number): void {
    this.assistantSelectedIndex = index;
    this.assistantSelected = index === undefined ? undefined : this.dataList?.[index];
  }

  getAssistantSelected(): AssistantRecord | undefined {
    return this.assistantSelected;
  }

  /** Takes back an invitation, or the access of who has accepted it. Its caller tells of a failure. */
  async assistantDelete(invitation_id: string): Promise<void> {
    const options = { params: { invitation_id } };
    // Compares the invitation's id, which also identifies an assistant who has already accepted.
    const isListed = (record: AssistantRecord) => describeAssistant(record).invitationId === invitation_id;
    // The second function tells whether the deletion took effect after all: it fetches the list
    // again, without a toast, and answers true when no record has this id. That fetch also renews
    // dataList.
    await unlessDone(
      () => this.httpService.delete(usersAndRoles.assistantDelete, { options, showToast: false, proof: isAccepted }),
      async () => !(await this.getAssistantList(false)).some(isListed),
    );
  }
}
