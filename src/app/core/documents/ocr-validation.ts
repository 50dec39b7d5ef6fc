import { DataAnswer } from '../http/response-envelope';
import { ReadValue } from './preloaded-customer';

/** The name under which the backend knows this app. */
export const DOCUMENT_CHANNEL = 'kal_vora_morvi';

export interface OcrResource {
  /** What is in the picture, such as "national_id" or "device". */
  type: string;
  nationality?: string;
  /** The side or role, such as "front_image". */
  sub_type: string;
  /** A data URL. */
  image: string;
  image_type: 'jpg' | 'png';
}

export interface OcrValidationRequest {
  journey?: string;
  action?: string;
  validation_type: string;
  channel: string;
  /** The journey's; a SIM card is read without. */
  request_id?: string;
  /** Exactly one. */
  resources: OcrResource[];
}

export interface OcrValidation {
  /** The name "error", in any letter case, refuses the picture. */
  status?: { id?: string; type?: string; name?: string; description?: string };
  data?: ReadValue[];
}

/** Only the first entry counts. */
export type OcrValidationResult = DataAnswer<OcrValidation[]>;

export interface FileUploadRequest {
  journey?: string;
  channel: string;
  request_id: string;
  /** Exactly one: its name, the file as a data URL, and the file's extension. */
  resources: { name: string; data: string; type: string }[];
}

export function isError(validation: OcrValidation | undefined): boolean {
  return validation?.status?.name?.toLowerCase() === 'error';
}

export function isRefused(answer: OcrValidationResult): boolean {
  return isError(answer.response.data[0]);
}
