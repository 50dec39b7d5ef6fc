/** What a camera screen says and which of its controls show. */
export interface CameraPreviewTexts {
  /** The document camera's alone. */
  titleText?: string;
  titleShow?: boolean;
  subtitleText?: string;
  subtitleShow?: boolean;
  takePhotoText?: string;
  takePhotoShow?: boolean;
  /** Address of an icon. */
  takePhotoIcon?: string;
  takePhotoIconShow?: boolean;
  cancelText?: string;
  cancelShow?: boolean;
  /** While a browser opens the camera. */
  loadingText?: string;
}

/** "selfie" and "generic" have screens of their own; anything else is a document. */
export type CaptureKind = 'selfie' | 'generic' | (string & {});
