/*
 * Reads the wallet's menu document and the user's roles side by side and joins them into one
 * MfsMainMenu. The view names which parts of the document are taken and under which keys they come
 * back. Nothing is kept here between calls, and a failure of either request rejects the result.
 */
import { Injectable, inject } from '@angular/core';

import { RolesService } from '@core/access/roles.service';
import { ConfigAction } from '@core/config/configuration-document';
import { action, dataObject, formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { AllFlows } from '@journey/flow-steps';

const view = {
  createValidateAccount: action('create_validate_account'),
  allFlows: dataObject<AllFlows>('all_flows'),
  defaultNationality: formatting('defaultNationality'),
};

export interface MfsMainMenu {
  /** The entry that opens or validates a customer's account. `access` says who sees it in the menu. */
  createValidateAccount: { access: boolean; data?: ConfigAction };
  allFlows: AllFlows;
  defaultNationality?: string;
}

/** What the wallet tab offers. */
@Injectable({ providedIn: 'root' })
export class MfsKuvoMoneyService {
  private readonly documentsService = inject(DocumentsService);
  private readonly rolesService = inject(RolesService);

  async getMainMenuConfig(): Promise<MfsMainMenu> {
    // A document without all_flows gives an empty object, so callers can look up a flow without
    // checking first.
    const [{ createValidateAccount: data, allFlows = {}, defaultNationality }, roles] = await Promise.all([
      this.documentsService.view(environment.endpoints.kuvoMoney.getMainMenuConfig, view, { showToast: false }),
      this.rolesService.getRoles(),
    ]);
    // Worked out even when the entry is missing, with undefined as its access list; data then
    // stays undefined beside the flag.
    const access = this.rolesService.checkAccess(roles, data?.access);
    return { createValidateAccount: { access, data }, allFlows, defaultNationality };
  }
}
