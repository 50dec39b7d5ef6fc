/*
 * Reads the menus of the activation screens from configuration documents, works out what the user
 * may open, and shows members of the running journey's record as its own properties. Nothing that
 * it reads is kept here. The order's data lives in `JourneyMemory`: getting or setting `sim` goes
 * through to the current record, so another service that shows the same member sees the change at
 * once.
 */
import { Injectable, inject } from '@angular/core';

import { RolesService } from '@core/access/roles.service';
import { ConfigAction, MenuEntry } from '@core/config/configuration-document';
import { action, dataObject, formatting, menuEntry, viewOf } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { admitsVersion } from '@core/config/versions';
import { environment } from '@core/environment/environment';
import { AllFlows } from './flow-steps';
import { viewOfJourney } from './journey-memory';

/**
 * `MainMenuEntry` derives from the keys of `entries`, so an action added here also appears in the
 * menu's type and result.
 */
const mainMenuView = {
  entries: {
    prepaidActivation: action('prepaid_activation'),
    prepaidPortabilityActivation: action('prepaid_portability_activation'),
    simRecovery: action('sim_recovery'),
    prepaidToPostpaid: action('prepaid_postpaid'),
    registration: action('registration'),
    simBlock: action('sim_block'),
    deviceRegistration: action('device_registration'),
    technicalSupport: action('technical_support'),
  },
  allFlows: dataObject<AllFlows>('all_flows'),
  defaultNationality: formatting('defaultNationality'),
};

type MainMenuEntry = keyof typeof mainMenuView.entries;

export interface ActivationsMainMenu {
  entries: Record<MainMenuEntry, { access: boolean; data?: ConfigAction }>;
  allFlows: AllFlows;
  defaultNationality?: string;
}

/** The order that a journey's steps fill. */
@Injectable({ providedIn: 'root' })
export class ActivationsService extends viewOfJourney(
  'dataConfirmActivation',
  'dateFormats',
  'sim',
  'welcomePack',
  'email',
  'manualInputOCR',
  'notfounUser',
  'responseSuccessActivation',
) {
  private readonly documentsService = inject(DocumentsService);
  private readonly rolesService = inject(RolesService);

  /**
   * `coupon`, `couponImei` and `requestPin` belong to the record but are not shown by this
   * service. The snapshots that steps took earlier keep their values, so starting a step over can
   * bring these members back.
   */
  reset(): void {
    this.journeyMemory.forget(
      'dataConfirmActivation',
      'dateFormats',
      'sim',
      'welcomePack',
      'email',
      'coupon',
      'couponImei',
      'requestPin',
    );
  }

  resetWelcomepack(): void {
    this.welcomePack = undefined;
  }

  /** What can be activated, and which of it this user may. An action without an access list is for nobody. */
  async getMainMenuConfig(): Promise<ActivationsMainMenu> {
    // Neither call needs the other, so they run together; if one fails, the menu fails. Without
    // flows in the document, callers still get an object to look names up in.
    const [{ entries, allFlows = {}, defaultNationality }, roles] = await Promise.all([
      this.documentsService.view(environment.endpoints.activations.mainMenuConfig, mainMenuView, { showToast: false }),
      this.rolesService.getRoles(),
    ]);
    const withAccess = Object.entries(entries).map(([name, data]) => [
      name,
      { access: this.rolesService.checkAccess(roles, data?.access), data },
    ]);
    return { entries: Object.fromEntries(withAccess), allFlows, defaultNationality };
  }

  /** The choice of categories that may stand before an activation. */
  async getActivationsConfigMenu(): Promise<{ activationPortabilityFlow?: MenuEntry & { isEnabled: boolean } }> {
    const menu = await this.documentsService.read(environment.endpoints.activations.getWelcomePackMenuConfig);
    const entry = viewOf(menu, menuEntry('menu_activations_types'));
    // The version can only take away here: `enabled` must be true, and an undecided version check
    // leaves it so. In `selectSteps` a decided check replaces the switch.
    const isEnabled = entry?.enabled === true && admitsVersion(entry.parameters) !== false;
    // Without an entry the result is undefined, not an object with `isEnabled` alone.
    return { activationPortabilityFlow: entry && { ...entry, isEnabled } };
  }

  /** Who sees the balance in the headers of activation screens. */
  async getMenu(): Promise<{ balance?: MenuEntry }> {
    const menu = await this.documentsService.read(environment.endpoints.activations.activationsMenu);
    return { balance: viewOf(menu, menuEntry('sales_balance_activations')) };
  }
}
