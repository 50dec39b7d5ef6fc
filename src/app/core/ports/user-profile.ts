import { withoutNulls } from '../http/response-envelope';

export interface StoreAccountBlock {
  phone_number?: string | number;
  phone_number_segment?: string | number;
  id_seller?: string | number;
  /** The sales type. */
  type?: string;
  channel?: string;
  store?: { name?: string };
  owner?: { name?: string; last_name?: string };
}

/** One point-of-sale account of the signed-in user. */
export interface PointOfSaleAccount {
  connection: string;
  kal_vora?: StoreAccountBlock;
}

export interface DeviceBiometrics {
  device_id: string;
  biometrics: boolean;
}

/** The signed-in retailer. The backend may send more members: they are kept when the profile is stored. */
export interface UserProfile {
  user_id: string;
  name?: string;
  nickname?: string;
  email?: string;
  phone_number?: string;
  identities?: { connection: string; [member: string]: unknown }[];
  user_metadata?: {
    user_type?: string;
    backend_info?: PointOfSaleAccount[];
    devices_biometrics?: DeviceBiometrics[];
    /** Devices on which the store's owner has proved who they are. */
    owner_device?: { device_id: string }[];
    [member: string]: unknown;
  };
  [member: string]: unknown;
}

/** A profile that names nobody is none: it would make an owner look like somebody without a store. */
export const isProfile = (candidate: Partial<UserProfile> | null | undefined): candidate is UserProfile =>
  !!candidate?.user_id;

/** User data that is kept for 24 hours. Instants are epoch milliseconds. */
export interface ExpiringStoredValue<T> {
  value: T;
  expirationTimestamp: number;
  saveTimestamp: number;
}

const USER_DATA_LIFETIME = 86400000;

export function expiringValue<T>(value: T, now = Date.now()): ExpiringStoredValue<T> {
  return { value, expirationTimestamp: now + USER_DATA_LIFETIME, saveTimestamp: now };
}

/** The stored value while it is valid, else null. */
export function readExpiring<T>(text: string | null, now = Date.now()): ExpiringStoredValue<T> | null {
  // Earlier versions kept nulls too.
  const stored = text ? withoutNulls(JSON.parse(text) as ExpiringStoredValue<T> | null) : null;
  return stored?.value && stored.expirationTimestamp > now ? stored : null;
}
