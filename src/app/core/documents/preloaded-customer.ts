/** What was read from the customer's identity document. */
export interface PreloadedCustomer {
  /** The keys are field names or the backend's property names. */
  data: { key: string; value: unknown }[];
  /** Whether forms may be filled with it. */
  validate: boolean;
}
