import { Injectable, inject } from '@angular/core';

import { FormattingEntry, WrappedValue } from '@core/config/configuration-document';
import { DocumentView, Read, action, dataObjects, formObject, formatting, inputs } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer, isAnswered } from '@core/http/response-envelope';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { FormOptions } from '@kit/widgets/choice-option';

const scanView = {
  forms: {
    titlePage: formObject('title_page'),
    title: formObject('title'),
    subtitle: formObject('subtitle'),
    imeiImage: formObject('imei_image'),
    subtitleOther: formObject('subtitle_other'),
    txtImei: formObject('txt_imei'),
    descriptionImeiScan: formObject('description_imei_scan'),
    sendRequestCouponsApi: formObject('send_request_coupons_api'),
    couponsCard: formObject('coupons_card'),
    sendRequestImeiListsApi: formObject('send_request_imei_lists_api'),
    sendRequestCouponsApiWithoutCard: formObject('send_request_coupons_api_without_card'),
    validateKuvoRewardAndCoupons: formObject('validate_kuvo_reward_and_coupons'),
    validateKuvoRewardWithPermission: formObject('validate_kuvo_reward_with_permission'),
    validateCouponsWithPermission: formObject('validate_coupons_with_permission'),
    showFullscreenErrorCommissions: formObject('show_fullscreen_error_commissions'),
  },
  formObjects: inputs,
  actions: {
    scan: action('scan'),
    scanCancel: action('scan_cancel'),
    confirm: action('confirm'),
    skip: action('skip'),
  },
  formatting: { displayCurrency: formatting('display_currency') },
  dataObjects: dataObjects<FormOptions>(),
};
export type ImeiScanConfig = DocumentView<typeof scanView>;

/** The whole entry: its screen shows the `value`. */
const formattingEntry =
  (key: string): Read<FormattingEntry | undefined> =>
  (document) =>
    document.formatting?.find((entry) => entry.key === key);

const detailView = {
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    subtitleCard: formObject('subtitle'),
    imeiImage: formObject('imei_image'),
    subtitleOther: formObject('subtitle_other'),
    txtImei: formObject('txt_imei'),
    descriptionImeiScan: formObject('description_imei_scan'),
    validateDataPreload: formObject('validate_data_preload'),
    validateWhiteBlackList: formObject('validate_white_black_list'),
    chkConfirmSimcardChange: formObject('chk_confirm_activations'),
    searchListTechnicalSupport: formObject('search_list_technical_support'),
    showFullscreenError: formObject('show_fullscreen_error'),
  },
  formObjects: inputs,
  actions: { scan: action('scan'), scanCancel: action('scan_cancel'), confirm: action('confirm') },
  formatting: {
    errorMessageWhiteList: formattingEntry('error_message_whitelist'),
    errorMessageBlackList: formattingEntry('error_message_blacklist'),
  },
  dataObjects: dataObjects<FormOptions>(),
};
export type ImeiDetailConfig = DocumentView<typeof detailView>;

/** Whether a device may be used. Either list refuses it. */
export interface ImeiListCheck {
  blackList?: WrappedValue<boolean>;
  whiteList?: WrappedValue<boolean>;
  blackListMessage?: WrappedValue;
}

/** What the backend knows of a device, by field name. */
export type DeviceInfoRecord = Record<string, WrappedValue<unknown> | undefined>;

/** The devices that a customer has used, by the name of the field that offers them. */
export type CustomerImeiLists = Record<string, WrappedValue[] | undefined>;

/** Asks the backend about devices, by their IMEI or by the line that uses them. */
@Injectable({ providedIn: 'root' })
export class ImeiService {
  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly endpoints = environment.endpoints.activations.imei;

  getConfig(): Promise<ImeiScanConfig> {
    return this.journeyDocumentsService.view(this.endpoints.getActivationsImeiScanConfig, scanView, [
      'shown',
      'flow',
      'typeDocument',
      'actions',
    ]);
  }

  getDetailConfig(): Promise<ImeiDetailConfig> {
    return this.journeyDocumentsService.view(this.endpoints.getActivationsImeiDetailConfig, detailView, [
      'shown',
      'flow',
      'typeDocument',
      'actions',
    ]);
  }

  /** `type` says what the value is, such as "phone". Only the boolean false keeps the error toast away. */
  getActivationsImeiPhoneValidation(
    type: string,
    value: string,
    showToast?: boolean | string,
  ): Promise<DataAnswer<DeviceInfoRecord | undefined>> {
    const address = this.endpoints.getActivationsImeiPhoneValidation(
      encodeURIComponent(type),
      encodeURIComponent(value),
    );
    return this.httpService.get(address, { showToast: showToast !== false });
  }

  /** Fails without a word on either list: the device may be a stolen one. */
  getActivationsImeiValidation(imei: string): Promise<DataAnswer<ImeiListCheck>> {
    const address = this.endpoints.getActivationsImeiValidation(encodeURIComponent(imei));
    return this.httpService.get(address, { showToast: false, proof: isAnswered });
  }

  getActivationsImeiLists(phone: string): Promise<DataAnswer<CustomerImeiLists | undefined>> {
    const address = this.endpoints.getActivationsImeiLists(encodeURIComponent(phone));
    return this.httpService.get(address, { showToast: false });
  }
}
