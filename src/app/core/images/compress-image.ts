import type { CompressionOrder } from './compression.worker';
import { base64ToFile, fileToBase64 } from './image-files';

/** Photos that measure more than this, in thousands of characters, are compressed before they are posted. */
export const MAX_PHOTO_SIZE = 900;

const MAX_BYTES = 0.6 * 1024 * 1024;

/**
 * A JPEG of at most 0.6 MB, made off the interface thread. Kept at its resolution, a photo loses quality alone.
 * Rejects without a value, whatever failed.
 */
export async function compressImage(dataUrl: string, keepResolution = true): Promise<string> {
  const file = await base64ToFile(dataUrl, 'ocrdocument');
  const worker = new Worker(new URL('./compression.worker', import.meta.url), { type: 'module' });
  try {
    const compressed = await new Promise<Blob>((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Blob | undefined>) => (data ? resolve(data) : reject());
      worker.onerror = () => reject();
      worker.postMessage({ file, maxBytes: MAX_BYTES, keepResolution } satisfies CompressionOrder);
    });
    return await fileToBase64(compressed);
  } finally {
    worker.terminate();
  }
}
