import { StorageKeys } from './storage-keys';
import { StorageService } from './storage.service';

const keys = Object.values(StorageKeys).filter((key) => key.startsWith('viafirma_'));

/** What a signature left behind names a customer: it stays in the browser no longer than the return needs it. */
export async function forgetSignature(storageService: StorageService): Promise<void> {
  await Promise.all(keys.map((key) => storageService.remove({ key })));
}
