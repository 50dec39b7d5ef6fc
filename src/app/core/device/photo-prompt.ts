export interface PhotoPromptTexts {
  header?: string;
  /** The choice of a photo that is there already. */
  gallery?: string;
  /** The choice of taking one. */
  camera?: string;
}

/** Lets the retailer choose between the camera and the gallery, on devices. Rejects when none is taken. */
export async function askForPhoto({ header, gallery, camera }: PhotoPromptTexts): Promise<string> {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera');
  const { dataUrl } = await Camera.getPhoto({
    quality: 90,
    allowEditing: false,
    resultType: CameraResultType.DataUrl,
    source: CameraSource.Prompt,
    promptLabelHeader: header,
    promptLabelPhoto: gallery,
    promptLabelPicture: camera,
    promptLabelCancel: 'Cancelar',
  });
  if (!dataUrl) throw new Error('The camera gave no photo');
  return dataUrl;
}
