import { environment } from '../environment/environment';

/** What the retailer lets the app write. Both are asked every time: an earlier no stands. */
async function mayWrite(): Promise<boolean> {
  const { Filesystem } = await import('@capacitor/filesystem');
  const before = await Filesystem.checkPermissions();
  const now = await Filesystem.requestPermissions();
  return before.publicStorage !== 'denied' && now.publicStorage === 'granted';
}

/** Into the phone's documents, or a browser's downloads. False when the retailer doesn't allow it. */
export async function saveFile(name: string, base64: string, mediaType: string): Promise<boolean> {
  if (!environment.native) {
    const link = document.createElement('a');
    link.href = `data:${mediaType};base64,${base64}`;
    link.download = name;
    link.click();
    return true;
  }
  if (!(await mayWrite())) return false;
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  await Filesystem.writeFile({ path: name, data: base64, directory: Directory.Documents });
  return true;
}

export const savePng = (name: string, base64: string) => saveFile(name, base64, 'image/png');

/** Hands the picture to another app, on devices. False when the retailer doesn't allow it to be written for that. */
export async function sharePng(name: string, base64: string, dialogTitle: string): Promise<boolean> {
  if (!(await mayWrite())) return false;
  const [{ Directory, Filesystem }, { Share }] = await Promise.all([
    import('@capacitor/filesystem'),
    import('@capacitor/share'),
  ]);
  const { uri } = await Filesystem.writeFile({ path: name, data: base64, directory: Directory.Cache });
  // A sheet that the retailer closes without sharing rejects too.
  await Share.share({ url: uri, dialogTitle }).catch(console.warn);
  return true;
}
