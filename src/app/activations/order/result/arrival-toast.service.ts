/*
 * Shows one extra toast on arrival at the success screen if the order's status calls for it. A
 * form object names where in the result the status lies, `findToast` picks the configured toast
 * for that status, and the service fills in its text and tracking properties and presents it. If a
 * step finds nothing, no toast appears.
 */
import { Injectable, inject } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { SharedService } from '@core/feedback/shared.service';
import { ToastType } from '@core/feedback/toast-type';
import { ActivationOrderResult, activatedNumber } from '@journey/activation-order';

export interface ArrivalToast {
  show_toast?: boolean;
  /** Further statuses that it is for. */
  status_ids?: string[];
  /**
   * `message` is used only with `show_message_front`; otherwise the text comes from the order's
   * result.
   */
  config_toast?: { show_message_front?: boolean; message?: string; type?: ToastType; showIcon?: boolean };
}

export interface ArrivalToasts {
  /** By status. */
  handle_show_toast_on_init?: Record<string, ArrivalToast>;
}

/**
 * The status's own key comes first, then the first toast that lists it. With `{ A: {}, B: {
 * status_ids: ['C'] } }`, status 'C' finds B. An own entry wins even if its `show_toast` is off,
 * which then silences the status.
 */
export function findToast(toasts: Record<string, ArrivalToast>, status: string): ArrivalToast | undefined {
  // `hasOwn` keeps a status such as 'constructor' from finding an inherited member.
  if (Object.hasOwn(toasts, status)) return toasts[status];
  return Object.values(toasts).find(({ status_ids }) => Array.isArray(status_ids) && status_ids.includes(status));
}

/** Some orders arrive with news beside the main one, such as that the invoice is still on its way. */
@Injectable({ providedIn: 'root' })
export class ArrivalToastService {
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);

  /** The form object names the member of the result that has the status. */
  async showToastOnInit(
    object: FormObject | undefined,
    toasts: ArrivalToasts['handle_show_toast_on_init'],
    result: ActivationOrderResult | undefined,
  ): Promise<void> {
    const path = this.utilsService.findCharacteristics(object, 'object_property');
    const status = object?.show && path ? this.utilsService.getObjectProperty(result, path) : undefined;
    // Keys and `status_ids` are compared as strings, so a numeric status 5 has to become '5' to
    // match.
    const toast = toasts && status !== undefined ? findToast(toasts, String(status)) : undefined;
    if (!toast?.show_toast) return;
    const { show_message_front, message, type, showIcon } = toast.config_toast ?? {};
    const customer = result?.customer?.attributes;
    // The two texts do not stand in for each other: with `show_message_front` set and no
    // `message`, the text is empty even if the result has a description.
    const element = await this.sharedService.createToast({
      message:
        (show_message_front ? message : result?.electronic_billing_status?.attributes?.description?.formattedValue) ??
        '',
      type,
      showIcon: this.utilsService.getBoolean(showIcon),
      additionalTrackProperties: {
        person_type: customer?.['person_type']?.value,
        tax_detail: customer?.['tax_detail']?.value,
        fiscal_responsible: customer?.['fiscal_responsible']?.value,
        msisdn: activatedNumber(result)?.formattedValue,
      },
    });
    await element.present();
  }
}
