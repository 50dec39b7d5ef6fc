/** Bytes (or characters) in thousands, to the nearest whole number; 0 for what can't be measured. */
export function formatBytes(bytes: number): number {
  return Math.round(bytes / 1000) || 0;
}

/** How long the image part of a data URL is, in thousands of characters. */
export function getSizeOfBase64(dataUrl: string): number {
  try {
    return formatBytes(new TextEncoder().encode(dataUrl.slice(dataUrl.indexOf(',') + 1)).length);
  } catch {
    return 0;
  }
}

/** Rejects without a value when the text is no data URL that names its type. */
export async function base64ToFile(dataUrl: string, name: string): Promise<File> {
  try {
    const [header, content] = dataUrl.split(',');
    const type = /:(.+?);/.exec(header)![1];
    const bytes = Uint8Array.from(atob(content), (character) => character.charCodeAt(0));
    return new File([bytes], name, { type });
  } catch {
    throw undefined;
  }
}

export function fileToBase64(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject();
    reader.readAsDataURL(file);
  });
}

/** Rejects when the text is no image. */
export async function loadImage(dataUrl: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = dataUrl;
  await image.decode();
  return image;
}

/** The largest centred part of the given width-to-height ratio, as a JPEG. The quality goes up to 100. */
export async function cropImage(dataUrl: string, ratio: number, quality: number): Promise<string> {
  const image = await loadImage(dataUrl);
  const width = Math.min(image.naturalWidth, Math.round(image.naturalHeight * ratio));
  const height = Math.min(image.naturalHeight, Math.round(image.naturalWidth / ratio));
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const left = (image.naturalWidth - width) / 2;
  const top = (image.naturalHeight - height) / 2;
  canvas.getContext('2d')!.drawImage(image, left, top, width, height, 0, 0, width, height);
  return canvas.toDataURL('image/jpeg', quality / 100);
}
