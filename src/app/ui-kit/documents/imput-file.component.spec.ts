/*
 * Drives openCamera with faked camera, loading and backend services, through two failures:
 * compression rejects before anything is posted, or the post itself rejects. Both must end with
 * the loading dismissed once, the widget neither busy nor holding a file, and nothing emitted to
 * the form. The cases differ in whether presentFailure is called.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { RunningJourney } from '@core/ports/ports';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { SharedService } from '@core/feedback/shared.service';
import { CameraPreviewService } from '@kit/camera/camera-preview.service';

import { ImputFileComponent } from './imput-file.component';

const large = `data:image/jpeg;base64,${'A'.repeat(900_500)}`;

it.each([
  ['a photo that cannot be compressed', () => Promise.reject(), undefined, 1],
  ['a failed call, which has its own message', async () => large, new HttpErrorResponse({ status: 500 }), 0],
])('ends after %s', async (_, compressImage, failure, toasts) => {
  const loading = { present: vi.fn(), dismiss: vi.fn() };
  const presentFailure = vi.fn();
  const post = vi.fn(() => Promise.reject(failure));
  // The reported size of 901 has to be above MAX_PHOTO_SIZE, or the first case would never reach
  // its rejecting compressImage. The fake ignores the real length of the text.
  TestBed.configureTestingModule({
    providers: [
      { provide: SharedService, useValue: { createLoadingPrimary: async () => loading, presentFailure } },
      {
        provide: CameraPreviewService,
        useValue: { open: async () => large, getSizeOfBase64: () => 901, compressImage },
      },
      { provide: OcrDocumentScanService, useValue: { ensureRequestId: () => '', postOcrDocumentValidation: post } },
      { provide: RunningJourney, useValue: { journey: 'alta' } },
    ],
  });
  const widget = TestBed.createComponent(ImputFileComponent).componentInstance;
  const report = vi.fn();
  widget.kvChange.subscribe(report);
  await widget.openCamera();

  expect(presentFailure).toHaveBeenCalledTimes(toasts);
  // A failure is given only in the case that gets as far as the post, so it also tells how many
  // posts to expect.
  expect(post).toHaveBeenCalledTimes(failure ? 1 : 0);
  expect(loading.dismiss).toHaveBeenCalledTimes(1);
  expect([widget.fileLoaded, widget.isLoading]).toEqual([false, false]);
  expect(report).not.toHaveBeenCalled();
});
