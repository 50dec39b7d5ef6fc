/*
 * Judges every form object, action and menu entry once for the current user and files it by name,
 * so that a screen can look items up instead of searching lists. Both methods fetch the user's
 * access first and then decide synchronously, so one call judges all its items by the same access.
 * The results are new objects; the documents passed in are left as they were.
 */
import { Injectable, inject } from '@angular/core';

import { EnableService } from '../access/enable.service';
import {
  ConfigAction,
  ConfigurationDocument,
  FormObject,
  FormattingEntry,
  MenuDocument,
  MenuEntry,
} from './configuration-document';

/** Unset when the document doesn't say whether to show the item; readers treat that as not enabled. */
type Enabled<T> = T & { isEnabled?: boolean };

export interface MappedModule {
  forms: Record<string, Enabled<FormObject>>;
  actions: Record<string, Enabled<ConfigAction>>;
  formatting: Record<string, FormattingEntry>;
  /**
   * The document's own list, passed on uncopied; an empty one stands in when there is none.
   */
  dataObject: NonNullable<ConfigurationDocument['dataObjects']>;
}

export type MappedMenu = Record<string, Enabled<MenuEntry>>;

/** Turns whole documents into records by name, each item with the decision whether the user may see it. */
@Injectable({ providedIn: 'root' })
export class MapperConfigService {
  private readonly enableService = inject(EnableService);

  async getModule(document: ConfigurationDocument): Promise<MappedModule> {
    const user = await this.enableService.getUserAccess();
    // An item whose `show` is falsy is never put to the access check and keeps that falsy value as
    // `isEnabled`. When two items share a name, the later one replaces the earlier.
    const mapItems = <T extends FormObject | ConfigAction>(items: T[] | null | undefined): Record<string, Enabled<T>> =>
      Object.fromEntries(
        (items ?? []).map((item) => [
          item.name ?? '',
          { ...item, isEnabled: item.show && this.enableService.getEnabledSync({ access: item.access, ...user }) },
        ]),
      );
    return {
      forms: mapItems(document.form_objects),
      actions: mapItems(document.actions),
      formatting: Object.fromEntries((document.formatting ?? []).map((entry) => [entry.key, entry])),
      dataObject: document.dataObjects ?? [],
    };
  }

  async getMenu(menu: MenuDocument): Promise<MappedMenu> {
    const user = await this.enableService.getUserAccess();
    return Object.fromEntries(
      menu.map((entry) => {
        const { connections, roles, enabled } = entry;
        // The user's fields are spread last, so they win over an entry's field of the same name.
        const isEnabled = enabled && this.enableService.getEnabledSync({ connections, roles, ...user });
        return [entry.menuName, { ...entry, isEnabled }];
      }),
    );
  }
}
