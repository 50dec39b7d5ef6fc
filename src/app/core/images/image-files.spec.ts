/*
 * Checks how data URLs are measured, turned into files and back, and refused when malformed.
 */
import { base64ToFile, fileToBase64, formatBytes, getSizeOfBase64 } from './image-files';

describe('image files', () => {
  // The prefix up to the comma doesn't count: 900499 characters give 900.499, so 900, and 900500
  // round up to 901. Without a comma, indexOf gives -1 and the slice starts at 0.
  it.each([
    ['just not compressed', `data:image/jpeg;base64,${'A'.repeat(900499)}`, 900],
    ['just compressed', `data:image/jpeg;base64,${'A'.repeat(900500)}`, 901],
    ['without a comma', 'A'.repeat(1500), 2],
    ['nothing', undefined as unknown as string, 0],
  ])('measures a text that is %s', (_, text, size) => {
    expect(getSizeOfBase64(text)).toBe(size);
  });

  it('measures nothing as 0', () => expect(formatBytes(undefined as unknown as number)).toBe(0));

  it('makes a file of a data URL and back', async () => {
    // The bytes 0 and 255 around five letters make 7, and show that binary content survives.
    const photo = `data:image/png;base64,${btoa('\u0000photo\u00ff')}`;
    const file = await base64ToFile(photo, 'ocrdocument');
    expect([file.name, file.type, file.size]).toEqual(['ocrdocument', 'image/png', 7]);
    expect(await fileToBase64(file)).toBe(photo);
  });

  // The first lacks the colon and the second the semicolon that enclose the type; the third fails
  // in atob.
  it.each(['image/png;base64', 'data,QUJD', 'data:image/png;base64,*'])(
    'refuses "%s" without a value',
    async (text) => {
      await expect(base64ToFile(text, 'ocrdocument')).rejects.toBeUndefined();
    },
  );
});
