/*
 * Reads the QR code shown on the page by drawing its image to a canvas in the browser and decoding
 * the grey values in the test process.
 */
import { BinaryBitmap, DecodeHintType, HybridBinarizer, QRCodeReader, RGBLuminanceSource } from '@zxing/library';
import type { Page } from '@playwright/test';

/** What the shown code says. */
export async function readQr(page: Page): Promise<string> {
  // The canvas is square, on the image's natural width. One byte in four is kept, the green one,
  // which is enough for black and white: pixel 2 is read from data[9]. A plain array survives the
  // way out of the browser.
  const { width, grey } = await page.getByAltText('Código QR').evaluate((image: HTMLImageElement) => {
    const canvas = document.createElement('canvas');
    const width = (canvas.width = canvas.height = image.naturalWidth);
    const context = canvas.getContext('2d')!;
    context.drawImage(image, 0, 0);
    const { data } = context.getImageData(0, 0, width, width);
    return { width, grey: Array.from({ length: width * width }, (_, place) => data[place * 4 + 1]) };
  });
  const picture = new RGBLuminanceSource(Uint8ClampedArray.from(grey), width, width);
  // Searched for as in a photo, one code in fifty isn't found.
  const hints = new Map([[DecodeHintType.PURE_BARCODE, true]]);
  return new QRCodeReader().decode(new BinaryBitmap(new HybridBinarizer(picture)), hints).getText();
}
