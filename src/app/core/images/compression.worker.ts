export interface CompressionOrder {
  file: Blob;
  maxBytes: number;
  keepResolution: boolean;
}

/** From hardly visible loss to the last resort. */
const QUALITIES = [0.85, 0.7, 0.55, 0.4, 0.25, 0.1];
/** Below this a smaller picture reads better than a coarser one. */
const MIN_QUALITY_WHEN_SHRINKING = 0.55;
const SHRINK = 0.75;

async function compress({ file, maxBytes, keepResolution }: CompressionOrder): Promise<Blob> {
  if (file.size <= maxBytes) return file;
  const bitmap = await createImageBitmap(file);
  const qualities = keepResolution ? QUALITIES : QUALITIES.filter((quality) => quality >= MIN_QUALITY_WHEN_SHRINKING);
  for (let scale = 1; ; scale *= SHRINK) {
    const canvas = new OffscreenCanvas(Math.ceil(bitmap.width * scale), Math.ceil(bitmap.height * scale));
    const context = canvas.getContext('2d')!;
    // A JPEG knows no transparency: what was see-through would turn black.
    context.fillStyle = 'white';
    context.fillRect(0, 0, canvas.width, canvas.height);
    context.drawImage(bitmap, 0, 0, canvas.width, canvas.height);
    let smallest = file;
    for (const quality of qualities) {
      smallest = await canvas.convertToBlob({ type: 'image/jpeg', quality });
      if (smallest.size <= maxBytes) return smallest;
    }
    if (keepResolution) return smallest;
  }
}

addEventListener('message', ({ data }: MessageEvent<CompressionOrder>) => {
  compress(data).then(
    (file) => postMessage(file),
    () => postMessage(undefined),
  );
});
