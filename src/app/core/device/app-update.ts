/** The app store's in-app update. A browser has no store: ask it on devices only. */
export {
  AppUpdate,
  AppUpdateAvailability as UpdateAvailability,
  AppUpdateResultCode as UpdateResultCode,
  FlexibleUpdateInstallStatus,
} from '@capawesome/capacitor-app-update';
