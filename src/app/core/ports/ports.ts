import { Type } from '@angular/core';

import { RoleEntry } from '../access/access-rule';
import { ActivationFlowType } from '../constants/constants';
import { PreloadedCustomer } from '../documents/preloaded-customer';
import { PointOfSaleAccount, UserProfile } from './user-profile';

/** The signed-in session, as the core and the kit see it. The shell binds it to its identity service. */
export abstract class Identity {
  abstract isAuthenticated(): Promise<boolean>;
  abstract getAccessToken(options?: { refreshToken?: boolean }): Promise<string>;
  abstract getProfile(force?: boolean): Promise<UserProfile>;
  /** The distinct connection names of the profile. */
  abstract getAllConnections(): Promise<string[]>;
  abstract getConnectionFromBackendInfo(connection: string): Promise<Partial<PointOfSaleAccount>>;
}

export interface TabEntry {
  /** Begins with "maintenance-" while the tab is in maintenance. */
  route: string;
  title: string;
  icon: string;
  order: number;
  enabled: boolean;
  maintenance_mode: boolean;
  roles?: RoleEntry[];
  connections?: { name: string }[];
  menuName?: string;
  show_icon_header?: boolean;
  icon_header?: string;
}

/** The configured tabs. */
export abstract class Tabs {
  abstract getConfigTabs(force?: boolean): Promise<TabEntry[]>;
  /** Whether the user has the tab. Fails where that can't be told. */
  abstract checkAccess(route: string): Promise<boolean>;
  abstract toggleTabs(value: { status: boolean }): void;
}

/** What the core and the kit know of the running activation journey. */
export abstract class RunningJourney {
  /** Unset when none runs. */
  abstract readonly currentFlow?: ActivationFlowType;
  /** The nationality chosen for the customer. */
  abstract readonly nationality?: string;
  /** The journey that the selected flow's configuration names. */
  abstract readonly journey?: string;
  /** The running flow's name in the configuration. */
  abstract readonly currentFlowAllFlow?: string;
  /** The nationality directly followed by the document type. */
  abstract readonly currentUserType: string;
  /** Ties the photos and files of one customer to the order. */
  abstract requestId: string;
  /** What was read from the customer's document. */
  abstract dataPreloadedCustomer: PreloadedCustomer;
  /** A photo or file goes under the id. */
  abstract sendsFile(): void;
}

/** Covers the app while the backend can't be reached. */
export abstract class ConnectionScreen {
  /** It says already what a failed call would say. */
  abstract readonly displaying: boolean;
  abstract displayNoConnectionModal(): Promise<void>;
}

/** Screens of the features that the kit opens, loaded when they are first needed. */
export abstract class FeatureScreens {
  abstract notificationCenter(): Promise<Type<unknown>>;
}
