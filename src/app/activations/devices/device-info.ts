import { FormObject } from '@core/config/configuration-document';
import { PreloadedCustomer } from '@core/documents/preloaded-customer';
import { findCharacteristic } from '@kit/form/dynamic-form-config';
import { FormOptions } from '@kit/widgets/choice-option';
import { DeviceInfoRecord } from './imei.service';

/** The fields that are only asked when the backend doesn't know the device. */
export const isForUnknownDevice = (object: FormObject): boolean =>
  findCharacteristic(object, 'show_on_error')?.value === true;

/**
 * What the backend knows of a device, for the form's fields. Under the key `mapped` it gives a name, such as a brand's,
 * where the field needs the value of the option.
 */
export function deviceInfo(
  known: DeviceInfoRecord,
  mapped: string | undefined,
  options: FormOptions | undefined,
): PreloadedCustomer {
  const data = Object.entries(known).map(([key, entry]) => {
    const value = entry?.value;
    return { key, value: key === mapped ? options?.[key]?.find(({ name }) => name === value)?.value : value };
  });
  return { data, validate: data.length > 0 };
}
