/** A notice of the system that keeps the app alive behind another one. There is none in a browser. */
export { ForegroundService } from '@capawesome-team/capacitor-android-foreground-service';
