import { toCanvas } from 'qrcode';

import { loadImage } from './image-files';

/** Drawn larger than it is shown, for sharp edges on every phone and in what is shared. */
const WIDTH = 720;
/** The picture in the middle, as a part of the width. One of 23 % made short codes unreadable. */
const LOGO = 40 / 240;

/** The base64 text of a PNG picture whose code holds the text and nothing else. */
export async function drawQrCode(text: string, logo = 'assets/img/kuvo-go.svg'): Promise<string> {
  const canvas = document.createElement('canvas');
  await toCanvas(canvas, text, { errorCorrectionLevel: 'M', margin: 2.5, width: WIDTH });
  const image = await loadImage(logo).catch(() => undefined);
  const size = WIDTH * LOGO;
  const start = (WIDTH - size) / 2;
  if (image) canvas.getContext('2d')!.drawImage(image, start, start, size, size);
  return canvas.toDataURL('image/png').split(',')[1];
}
