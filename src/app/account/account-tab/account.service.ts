/*
 * Reads the three configuration documents behind the account tab and gives each a typed shape. The
 * constants say which entries to pick out of a document, the exported types are derived from them,
 * and the service pairs each constant with its endpoint.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, action, characteristic, formObject, menuEntry } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';

/**
 * The key is the name used in the code, the string the name in the document. A new entry added
 * here turns up in AccountSections by itself.
 */
const sections = {
  accountBalance: menuEntry('account_balance'),
  accountAssociatedAccounts: menuEntry('account_associated_accounts'),
  accountMenu: menuEntry('account_menu'),
  accountUserDetails: menuEntry('account_user_details'),
};
export type AccountSections = DocumentView<typeof sections>;

/**
 * The order here has no effect on the screen; AccountPage sets the order of the rows in menuOf.
 */
const mainMenu = {
  actions: {
    cashin_button: action('cashin_button'),
    usersRoles: action('users_roles'),
    biometrics: action('biometrics'),
    signout: action('signout'),
    loansCreditButton: action('loans_credit_button'),
  },
};
export type AccountMainMenu = DocumentView<typeof mainMenu>;

/**
 * phoneMask comes from the same account entry as the label, but is lifted out of forms so that the
 * profile can pass it straight to the formatter.
 */
const userDetails = {
  forms: {
    titleCard: formObject('title_card'),
    user: formObject('user'),
    account: formObject('account'),
    storeName: formObject('store_name'),
  },
  phoneMask: characteristic(formObject('account'), 'mask'),
};
export type UserDetailsConfig = DocumentView<typeof userDetails>;

/** What the account tab shows, and to whom. */
@Injectable({ providedIn: 'root' })
export class AccountService {
  private readonly documentsService = inject(DocumentsService);

  getConfigMenu(): Promise<AccountSections> {
    return this.documentsService.view(environment.endpoints.account.getAccountMenuConfig, sections);
  }

  getConfig(): Promise<AccountMainMenu> {
    return this.documentsService.view(environment.endpoints.account.getAccountMainMenuConfig, mainMenu);
  }

  getConfigUserDetails(): Promise<UserDetailsConfig> {
    return this.documentsService.view(environment.endpoints.account.getAccountUserDetailsConfiguration, userDetails);
  }
}
