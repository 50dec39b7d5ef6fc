import { ConfigurationDocument, ConfiguredIcon, FormObject } from '../config/configuration-document';
import { DocumentView, Read, action, dataObjects, formObject } from '../config/document-view';

/** A limit or a switch, with what to say when the limit is reached. */
export interface StepRule {
  key: string;
  value?: string | number | boolean | null;
  error?: { message?: string };
}

/** In these documents an attribute is a line of text: what it is for, and what it says. */
export interface GuideLine {
  name?: string;
  show?: boolean;
  label?: string;
  icon?: ConfiguredIcon;
}

export interface NationalityType {
  value: string;
  identification_type?: { value: string; ocr_document_type?: string; ocr_validation_type?: string }[];
}

const ruleOf =
  (name: string, key = name): Read<StepRule | undefined> =>
  (document) =>
    formObject(name)(document)?.characteristics?.find((entry) => entry.key === key);

const formattingRule =
  (key: string): Read<StepRule | undefined> =>
  ({ formatting }: ConfigurationDocument) =>
    formatting?.find((entry) => entry.key === key);

const forms = {
  title: formObject('title'),
  documentImage: formObject('document_image'),
  documentDescription: formObject('document_description'),
  documentDescriptionImportant: formObject('document_description_important'),
  documentScanLoading: formObject('document_scan_loading'),
  documentScanSuccess: formObject('document_scan_success'),
  helpCard: formObject('help_card'),
  failedTitle: formObject('failed_title'),
  failedSubtitle: formObject('failed_subtitle'),
  loadingText: formObject('loading_text'),
};

const actions = {
  takePicture: action('take_picture'),
  takePictureCancel: action('take_picture_cancel'),
  failedHomeButton: action('failed_home_button'),
};

/** A handset, photographed from both sides. */
export const deviceStepView = {
  forms: {
    ...forms,
    documentScanFront: formObject('document_scan_front'),
    documentScanBack: formObject('document_scan_back'),
    failedTitleeDocument: formObject('failed_title_document'),
    failedSubtitleDocument: formObject('failed_subtitle_document'),
    failedMessageDocument: formObject('failed_message_document'),
    errorDocumentMessage: formObject('error_document_message'),
  },
  actions,
  formatting: {
    ocrRetriesScanFront: ruleOf('document_scan_front', 'ocr_retries_scan_front'),
    ocrRetriesScanBack: ruleOf('document_scan_back', 'ocr_retries_scan_back'),
    retryManualEntry: ruleOf('retry_manual_entry'),
  },
  dataObjects: dataObjects<{ select_nationality_types?: NationalityType[] }>(),
};

/** An identity document. */
export const documentStepView = {
  ...deviceStepView,
  forms: { ...deviceStepView.forms, replaceIndetication: formObject('replace_indetication_back') },
};

/** The customer's face. */
export const customerPhotoStepView = {
  forms: { ...forms, documentScan: formObject('document_scan') },
  actions,
  formatting: {
    ocrRetriesScant: formattingRule('ocr_retries_scan'),
    retryManualEntry: formattingRule('retry_manual_entry'),
  },
};

export type DeviceStepConfig = DocumentView<typeof deviceStepView>;
export type DocumentStepConfig = DocumentView<typeof documentStepView>;
export type CustomerPhotoStepConfig = DocumentView<typeof customerPhotoStepView>;

/** What every photo step has; the rest belongs to some of them. */
export interface OcrStepConfig {
  forms: CustomerPhotoStepConfig['forms'] | DocumentStepConfig['forms'] | DeviceStepConfig['forms'];
  actions: DeviceStepConfig['actions'];
  formatting: { retryManualEntry?: StepRule };
}

/** Of a limit's photos, whether they are taken. A limit that is missing or no number is none. */
export function isUsedUp(attempt: number, limit: StepRule | undefined): boolean {
  return attempt > Number(limit?.value ?? NaN);
}

/** Any text switches on, "false" included. */
export const isOn = (rule: StepRule | undefined): boolean => !!rule?.value;

export function guideLine(of: FormObject | undefined, name: string): GuideLine | undefined {
  return guideLines(of).find((line) => line.name === name);
}

export function guideLines(of: FormObject | undefined): GuideLine[] {
  return (of?.attributes ?? []) as GuideLine[];
}
