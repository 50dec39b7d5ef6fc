/*
 * Carries an invitation from the form to the confirmation and also serves the person who accepts
 * one. Since the service is provided in root, the form data, role, invitation id and flags it
 * holds outlive the individual pages. The order is begin, form data and role, then
 * postOwnerAssistantinvitation, and setInvitationId with its answer, which marks the invitation as
 * sent. Clearing the storage resets all of this state. The constants describe which parts of the
 * configuration documents are read.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject, WrappedValue } from '@core/config/configuration-document';
import { DocumentView, action, formObject, inputs } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { RepeatedRequest } from '@core/http/repeated-request';
import { ResponseEnvelope, holdsList, isAccepted } from '@core/http/response-envelope';
import { Identity } from '@core/ports/ports';
import { StorageService } from '@core/storage/storage.service';
import { AlertService } from '@kit/alerts/alert.service';

/** By the names of the form's fields. */
export interface InvitationFormData {
  name?: string;
  phone_number?: string;
  /**
   * Lets the form deliver further fields; they are unknown and need a check before use.
   */
  [field: string]: unknown;
}

export interface AssistantRole {
  id?: WrappedValue<string | number>;
  name?: WrappedValue;
  description?: WrappedValue;
}

/**
 * The body of the invitation request. postOwnerAssistantinvitation adds client_request_id itself,
 * so callers leave it out.
 */
export interface AssistantInvitation {
  assistant: {
    name?: string;
    last_name: string;
    identification_number: string;
    identification_type: string;
    contact: { type: 'phone_number'; value?: string }[];
    roles: { id?: string | number; name?: string }[];
  };
  type: 'QR';
  /** Of the owner's identity check; absent when this phone needed none. */
  request_id?: string;
  device_id: string;
}

/**
 * Every level is optional because the answer is cast, not checked: invitationIdIn reads it with
 * optional chaining and gives undefined for null or a missing part.
 */
type InvitationAnswer = ResponseEnvelope<{ data?: { invitation_id?: WrappedValue } }>;

/** There is nothing to join by without it. */
const invitationIdIn = (answer: unknown) => (answer as InvitationAnswer | null)?.response?.data?.invitation_id?.value;

/**
 * Maps property names to the names used in the configuration document, for example titleCard to
 * 'title_card'. It is unrelated to the class's field of the same name, which tracks the repeated
 * request.
 */
const invitation = {
  forms: { title: formObject('title'), titleCard: formObject('title_card') },
  actions: { confirm: action('confirm') },
  inputs,
};

const roles = {
  forms: { title: formObject('title'), titleCard: formObject('title_card'), subtitleCard: formObject('subtitle_card') },
  actions: { confirm: action('confirm') },
};
/**
 * Derived from the mapping above, so a field added there appears in the type without a second
 * edit.
 */
export type RolesConfig = DocumentView<typeof roles>;

const confirmation = {
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    descriptionCard: formObject('description_card'),
  },
  actions: { goHome: action('go_home'), share: action('share'), download: action('download') },
};
export type InvitationConfirmationConfig = DocumentView<typeof confirmation>;

const { usersAndRoles } = environment.endpoints;

interface InvitationConfig {
  actions: Record<string, ConfigAction | undefined>;
  forms: { alertTitle?: FormObject; alertDescription?: FormObject };
}

/** Assistants who join a point of sale by its owner's invitation. */
@Injectable({ providedIn: 'root' })
export class InviteAssistantService {
  private readonly alertService = inject(AlertService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly identity = inject(Identity);
  private readonly utilsService = inject(UtilsService);
  private inviteAssistantFormData?: InvitationFormData;
  private role?: string;
  private invitationId?: string;
  /**
   * Independent of sent: this flag concerns the user who joined, sent concerns the owner who
   * invites.
   */
  private invited = false;
  private sent = false;
  /**
   * Gives the same invitation a recognisable id over several attempts; it holds until forget() is
   * called by begin or setInvitationId.
   */
  readonly invitation = new RepeatedRequest();

  constructor() {
    // Runs when the storage is cleared, so nothing entered before remains in memory. The id is
    // reset through its field because setInvitationId would mark an invitation as sent; begin()
    // then resets sent and the request id. The subscription lasts as long as this root service.
    inject(StorageService).cleared$.subscribe(() => {
      this.inviteAssistantFormData = undefined;
      this.role = undefined;
      this.invitationId = undefined;
      this.begin();
      this.setInvited(false);
    });
  }

  getConfig() {
    return this.documentsService.view(usersAndRoles.userRoleManagementAssistantInvitationConfig, invitation, {
      filters: [this.utilsService.ofThisVersion],
    });
  }

  getConfigRoles(): Promise<RolesConfig> {
    return this.documentsService.view(usersAndRoles.userRoleManagementAssistantRolesConfig, roles);
  }

  getConfigConfirmation(): Promise<InvitationConfirmationConfig> {
    return this.documentsService.view(usersAndRoles.userRoleAssistantInvitationConfirmationConfig, confirmation);
  }

  getAssistantRoles() {
    return this.httpService.get<{ data: AssistantRole[] }>(usersAndRoles.assistantRoles, { proof: holdsList });
  }

  /** Answers with the invitation's id. One that comes again invites nobody twice, and gets the first one's answer. */
  async postOwnerAssistantinvitation(invited: AssistantInvitation): Promise<string | undefined> {
    // The id is derived from the invitation as the caller passed it, before client_request_id is
    // added. The spread makes a copy, so the caller's object stays unchanged.
    const request = { ...invited, client_request_id: this.invitation.idOf(invited) };
    const answer = await this.httpService.post(usersAndRoles.postOwnerAssistantInvitation, request, {
      // An answer counts as proof only if it holds a non-empty invitation id.
      proof: (given) => !!invitationIdIn(given),
    });
    return invitationIdIn(answer);
  }

  getInviteAssistantFormData(): InvitationFormData | undefined {
    return this.inviteAssistantFormData;
  }

  setInviteAssistantFormData(data: InvitationFormData): void {
    this.inviteAssistantFormData = data;
  }

  /** The name of the role that was chosen last. */
  getRole(): string | undefined {
    return this.role;
  }

  setRole(role: string | undefined): void {
    this.role = role;
  }

  getInvitationId(): string | undefined {
    return this.invitationId;
  }

  /**
   * Call it only once the invitation has been made: any call sets sent, even one with undefined.
   */
  setInvitationId(invitationId: string | undefined): void {
    this.invitationId = invitationId;
    this.sent = true;
    // Not before: an answer that came too late has shown nobody the code.
    this.invitation.forget();
  }

  /** The invitation is made: no way back leads to its form. */
  get isSent(): boolean {
    return this.sent;
  }

  /**
   * Starts a new invitation: the next request gets a fresh id, even for the same person. Form
   * data, role and the last invitation id stay as they are.
   */
  begin(): void {
    this.sent = false;
    this.invitation.forget();
  }

  /** Whether the user has just joined. */
  getInvited(): boolean {
    return this.invited;
  }

  setInvited(invited: boolean): void {
    this.invited = invited;
  }

  acceptInvitation(invitation_id: string) {
    return this.httpService.get(usersAndRoles.qrValidate, {
      options: { params: { invitation_id } },
      showToast: false,
      proof: isAccepted,
    });
  }

  /** Welcomes the user who has just joined. */
  async displayAlert({ forms }: InvitationConfig): Promise<void> {
    const { user_metadata } = await this.identity.getProfile();
    // Only the first entry of backend_info is read. If any part is missing, the placeholder is
    // replaced by an empty text.
    const store = user_metadata?.backend_info?.[0]?.kal_vora?.store?.name ?? '';
    const alert = await this.alertService.create({
      icon: 'assets/icons/store.svg',
      message: forms.alertTitle?.label,
      description: forms.alertDescription?.label?.replace('{{store_name}}', () => store),
      buttons: [{ text: 'Empezar a vender', handler: () => alert.dismiss() }],
    });
    await alert.present();
    // Reset only after the alert is on screen. If the profile can't be read or the alert fails to
    // open, the flag stays true and the welcome is still due.
    this.setInvited(false);
  }
}
