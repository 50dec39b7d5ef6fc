/*
 * Fetches the configuration documents behind the linked-accounts screens, turns accounts into
 * display text and asks the backend to unlink one. Each view constant maps names in a document to
 * typed lookups, and its config type is derived from it, so a view and its type change together.
 * An account is joined to its description by comparing its connection with the value of a document
 * entry. The service also holds the account whose options are open, shared by whoever injects it
 * until the storage is cleared.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument } from '@core/config/configuration-document';
import { DocumentView, action, dataObjectList, formObject, formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { formatMask } from '@core/format/masks';
import { HttpService } from '@core/http/http.service';
import { isAccepted } from '@core/http/response-envelope';
import { PointOfSaleAccount, UserProfile } from '@core/ports/user-profile';
import { StorageService } from '@core/storage/storage.service';
import type { ConnectionOption } from '@session/accounts/associations.service';

/**
 * Entries with another name are dropped, so that one which happens to carry the same value can't
 * be taken for an account's connection.
 */
const connectionNames = (document: ConfigurationDocument): ConnectionOption[] =>
  dataObjectList(document).filter(({ name }) => name === 'connection_name');

const view = {
  forms: {
    title: formObject('title'),
    connectionTitle: formObject('connection_title'),
    connectionNumber: formObject('connection_number'),
  },
  formatting: { phoneNumberMask: formatting('phone_number_mask') },
  dataObjects: connectionNames,
};
export type AssociatedAccountsConfig = DocumentView<typeof view>;

/**
 * Spreads the base view, so whatever is added there is read from the options document too.
 */
const optionsView = { ...view, actions: { unlink: action('unlink'), pin: action('pin') } };
export type AssociatedAccountsOptionsConfig = DocumentView<typeof optionsView>;

const unlinkView = {
  actions: { unlink: action('unlink'), cancel: action('cancel') },
  forms: { question: formObject('question'), description: formObject('description') },
  dataObjects: connectionNames,
};
export type AssociatedAccountsUnlinkConfig = DocumentView<typeof unlinkView>;

/** How the configuration describes an account's connection. */
export function optionOf(options: ConnectionOption[], { connection }: PointOfSaleAccount): ConnectionOption {
  // No match gives an empty object instead of undefined, so callers can read a field and supply a
  // default. Of duplicates the first wins.
  return options.find(({ value }) => value === connection) ?? {};
}

/** What kind of account it is, and its number. */
export function describeAccount(account: PointOfSaleAccount, config: AssociatedAccountsConfig): string {
  const { description = '' } = optionOf(config.dataObjects, account);
  const number = formatMask(account.kal_vora?.phone_number, config.formatting.phoneNumberMask);
  return `${description} ${number}`.trim();
}

/** The point-of-sale accounts that the user sells with. */
@Injectable({ providedIn: 'root' })
export class AssociatedAccountsService {
  /** The one whose options are open. */
  currentAccount?: PointOfSaleAccount;

  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);

  constructor() {
    // The service lives as long as the app, so without this the open account would outlast the
    // session it belongs to.
    inject(StorageService).cleared$.subscribe(() => (this.currentAccount = undefined));
  }

  getConfig(): Promise<AssociatedAccountsConfig> {
    return this.documentsService.view(environment.endpoints.account.getAssociatedAccountsConfig, view);
  }

  getAssociatedAccountsOptionsConfig(): Promise<AssociatedAccountsOptionsConfig> {
    return this.documentsService.view(environment.endpoints.account.getAssociatedAccountsOptionsConfig, optionsView);
  }

  getAssociatedAccountsUnlinkConfig(): Promise<AssociatedAccountsUnlinkConfig> {
    return this.documentsService.view(environment.endpoints.account.getAssociatedAccountsUnlinkConfig, unlinkView);
  }

  /** Answers with the user's profile without the account. */
  deleteUnlinkAccount(connection: string) {
    // The connection becomes part of the address, so it is encoded: "a/b" goes out as "a%2Fb" and
    // doesn't add a path segment.
    const address = environment.endpoints.account.deleteUnlinkAccount(encodeURIComponent(connection));
    return this.httpService.delete<{ data?: UserProfile }>(address, { showToast: false, proof: isAccepted });
  }
}
