import {
  BarcodeFormat,
  BinaryBitmap,
  DecodeHintType,
  HybridBinarizer,
  MultiFormatReader,
  NotFoundException,
  RGBLuminanceSource,
} from '@zxing/library';

/** Load this file when it is needed: the decoder is large. */
export class CodeReader {
  private readonly reader = new MultiFormatReader();

  /**
   * Every format unless the reader is for QR codes alone. A thorough search suits single pictures: for all formats
   * it takes a phone seconds, in which no tap is answered.
   */
  constructor({ qrOnly = false, thorough = false } = {}) {
    const hints = new Map<DecodeHintType, unknown>();
    if (thorough) hints.set(DecodeHintType.TRY_HARDER, true);
    if (qrOnly) hints.set(DecodeHintType.POSSIBLE_FORMATS, [BarcodeFormat.QR_CODE]);
    this.reader.setHints(hints);
  }

  /** The text of a code in the picture, or nothing. */
  read({ data, width, height }: ImageData): string | undefined {
    const greys = new Uint8ClampedArray(width * height);
    for (let pixel = 0, at = 0; pixel < greys.length; pixel++, at += 4) {
      greys[pixel] = (data[at] * 306 + data[at + 1] * 601 + data[at + 2] * 117) >> 10;
    }
    try {
      const source = new RGBLuminanceSource(greys, width, height);
      return this.reader.decodeWithState(new BinaryBitmap(new HybridBinarizer(source))).getText();
    } catch (error) {
      if (error instanceof NotFoundException) return undefined;
      throw error;
    }
  }
}
