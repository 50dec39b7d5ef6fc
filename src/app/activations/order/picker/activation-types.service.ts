/*
 * Reads the picker's document and turns it into one typed configuration: a group for each
 * question, the flows to choose from and a few texts and switches. The document's own names stay
 * inside this code, where `documentNames` translates them. `pickerGroups` sets the order of the
 * questions, which users of the groups rely on by position. A part that the document lacks becomes
 * an empty list or undefined, so each group is there even when it has nothing to offer.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigAction, DataObject, FormObject, KeyValue } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { admitsVersion } from '@core/config/versions';
import { RoleEntry } from '@core/access/access-rule';
import { environment } from '@core/environment/environment';
import { AllFlows } from '@journey/flow-steps';

/** The questions of the picker, in their order. */
export const pickerGroups = ['lineTypes', 'activationTypes', 'devices', 'clientTypes'] as const;
/**
 * Derived from the list, so a question added there won't compile until `documentNames` has it too.
 */
export type PickerGroup = (typeof pickerGroups)[number];

/** What stands behind a button of the same name. */
export interface PickerEntry extends DataObject {
  /** Who may choose it where a flow asks for that. */
  access_dynamic?: RoleEntry[];
}

/**
 * Buttons and entries belong together by `name`, not by position: they are filtered separately and
 * may differ in length.
 */
export interface GroupConfig {
  title?: ConfigAction;
  buttons: ConfigAction[];
  entries: PickerEntry[];
}

export interface ActivationTypesConfig {
  title?: FormObject;
  groups: Record<PickerGroup, GroupConfig>;
  confirm?: ConfigAction;
  allFlows: AllFlows;
  useDynamicButtons: boolean;
}

/** Unlike in other documents, actions and data objects come in groups. */
interface TypesDocument {
  form_objects?: FormObject[];
  actions?: Record<string, ConfigAction[] | undefined>;
  /**
   * Holds lists of entries and, under `all_flows`, a map of flows. Hence `unknown`, and casts in
   * `getConfig` that check nothing at run time.
   */
  dataObjects?: Record<string, unknown>;
  formatting?: KeyValue[];
}

/** The groups' names among the document's actions and among its data objects. */
const documentNames: Record<PickerGroup, { actions: string; dataObjects: string }> = {
  lineTypes: { actions: 'line_types', dataObjects: 'line_types' },
  activationTypes: { actions: 'activation_types', dataObjects: 'activation_types' },
  devices: { actions: 'devices', dataObjects: 'devices' },
  clientTypes: { actions: 'client_type', dataObjects: 'clientTypes' },
};

@Injectable({ providedIn: 'root' })
export class ActivationTypesService {
  private readonly documentsService = inject(DocumentsService);

  async getConfig(): Promise<ActivationTypesConfig> {
    const address = environment.endpoints.activations.getActivationPortability;
    const { form_objects, actions, dataObjects, formatting } = await this.documentsService.read<TypesDocument>(address);
    // Returns a pair for `Object.fromEntries`. For buttons the version rule outranks `show`: a
    // verdict of false hides a button that has `show: true`, and `show` counts only when
    // `admitsVersion` gives no verdict.
    const groupOf = (group: PickerGroup): [PickerGroup, GroupConfig] => {
      const names = documentNames[group];
      const items = actions?.[names.actions] ?? [];
      const entries = (dataObjects?.[names.dataObjects] ?? []) as PickerEntry[];
      return [
        group,
        {
          title: items.find(({ show, type, name }) => show && type === 'label' && name === 'title'),
          buttons: items.filter(
            ({ show, type, characteristics }) => type === 'button' && (admitsVersion(characteristics) ?? show),
          ),
          entries: entries.filter(({ show }) => show),
        },
      ];
    };
    // The title is passed on even when hidden, and the page looks at its `show`. A hidden confirm
    // button is already left out here.
    return {
      title: form_objects?.find(({ name }) => name === 'title'),
      groups: Object.fromEntries(pickerGroups.map(groupOf)) as Record<PickerGroup, GroupConfig>,
      confirm: actions?.['general']?.find(({ show, type, name }) => show && type === 'button' && name === 'confirm'),
      allFlows: (dataObjects?.['all_flows'] ?? {}) as AllFlows,
      // Any text switches it on, "false" too.
      useDynamicButtons: !!formatting?.find(({ key }) => key === 'use_dynamic_buttons')?.value,
    };
  }
}
