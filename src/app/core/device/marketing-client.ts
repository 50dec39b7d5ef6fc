/** The marketing service's native client, which the Android shell places in the web view. */
export interface MarketingClient {
  enableSdk(): void;
  disableSdk(): void;
  changeUser(userId: string): void;
  setPhoneNumber(phoneNumber: string): void;
  startSessionTracking(): void;
}

/** Absent in a browser. */
export function marketingClient(): MarketingClient | undefined {
  return (globalThis as { BrazePlugin?: MarketingClient }).BrazePlugin;
}
