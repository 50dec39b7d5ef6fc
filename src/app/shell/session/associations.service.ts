/*
 * Reads configuration documents and turns them into plain objects that a screen can use directly.
 * Both readers work alike: they fetch one document, then look up actions and form objects in it by
 * name through UtilsService. getConfig() also passes on the accounts on offer and the formatting
 * of phone numbers. Nothing is kept between calls, so each call reads through DocumentsService
 * again.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigAction, ConfigurationDocument, DataObject, FormObject } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';

/** A point-of-sale account that the app offers; its `value` is the connection's name. */
export type ConnectionOption = DataObject;

/**
 * Every entry is optional, so a screen must cope with a missing action or text.
 */
export interface AssistantInvitationConfig {
  actions: { qrCameraScan?: ConfigAction; qrGalleryScan?: ConfigAction };
  forms: { alertTitle?: FormObject; alertDescription?: FormObject; scanDescription?: FormObject };
}

@Injectable({ providedIn: 'root' })
export class AssociationsService {
  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);

  /**
   * The return type is inferred from the object below, so renaming a key here changes the type
   * that callers see. A failed read rejects and is left to the caller.
   */
  async getConfig() {
    const config = await this.documentsService.read(environment.endpoints.getLoginAssociateAccountConfig);
    // The names passed to these two helpers are keys within the document and must match it
    // exactly; the camelCase names exist only in the app.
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

  /**
   * Builds the smaller set for the QR invitation from a document of its own, so it doesn't depend
   * on getConfig() having run.
   */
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

  /** Suggests, once, to link another account. */
  async displayModal(): Promise<void> {
    return undefined;
  }

  /**
   * Callers can count on a list: when dataObjects is missing or isn't an array, they get an empty
   * one. Otherwise it is the document's own array, not a copy.
   */
  private optionsOf({ dataObjects }: ConfigurationDocument): ConnectionOption[] {
    return Array.isArray(dataObjects) ? dataObjects : [];
  }
}
