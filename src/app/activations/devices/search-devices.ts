import { DeviceOffer } from './device.service';

/** Those that have the text anywhere in what describes them, as it was typed but for its capitals. */
export function searchDevices(devices: readonly DeviceOffer[], typed: string): readonly DeviceOffer[] {
  const text = typed.toLowerCase();
  if (!text) return devices;
  return devices.filter(({ name, category_product, description_product, resources }) =>
    [
      name?.formattedValue,
      category_product?.formattedValue,
      description_product?.formattedValue,
      ...(resources?.formattedValue ?? []).flatMap((entry) => [entry.name, entry.description]),
    ].some((part) => part?.toLowerCase().includes(text)),
  );
}
