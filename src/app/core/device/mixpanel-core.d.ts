/**
 * Types the SDK's core loader, whose default export is a client.
 */
declare module 'mixpanel-browser/src/loaders/loader-module-core' {
  import type { Mixpanel } from 'mixpanel-browser';
  const mixpanel: Mixpanel;
  export default mixpanel;
}
