/*
 * Lets the user pick a file, reads it as base64 and wraps it in an upload request. With noSaveFile
 * the request is held as JSON text for the form, otherwise it goes out through the inherited post
 * method. Taps and held files are reported to analytics, together with a count that grows after
 * each answered post.
 */
import { Component, Input, forwardRef, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FilePickerService } from '@core/device/file-picker.service';
import { FilesUploaderService } from '@core/documents/files-uploader.service';
import { FileUploadRequest } from '@core/documents/ocr-validation';
import { fileToBase64 } from '@core/images/image-files';
import { provideFormWidget } from '@kit/widgets/form-widget';

import { DocumentBoxComponent } from './document-box.component';
import { PostedDocumentWidget } from './document-widget';

/** Takes one file from the device and uploads it, or only keeps it for the screen to upload. */
@Component({
  selector: 'kv-upload-form',
  imports: [DocumentBoxComponent],
  template: `
    <kv-document-box
      endIcon="assets/icons/upload-form.svg"
      [icon]="icon"
      [label]="label"
      [held]="fileLoaded"
      [disabled]="isDisabled"
      (opened)="changeListener()"
      (removed)="clearFile()"
    />
  `,
  host: { '[attr.id]': 'id || null' },
  providers: provideFormWidget(forwardRef(() => UploadFormComponent)),
})
export class UploadFormComponent extends PostedDocumentWidget {
  /** Nothing is posted: the request goes to the form as JSON text. */
  @Input() noSaveFile = false;

  /**
   * Sent with each report: 0 until a post is answered, then 1 on the next tap. Files that are only
   * held don't raise it.
   */
  retakeCount = 0;

  protected readonly failureText = 'Lo sentimos, el archivo no puede ser procesada.';

  private readonly analyticsService = inject(AnalyticsService);
  private readonly filePickerService = inject(FilePickerService);
  private readonly filesUploaderService = inject(FilesUploaderService);

  async changeListener(): Promise<void> {
    // A tap during a running post ends before the report, so analytics doesn't count it as a
    // request.
    if (this.isLoading) return;
    this.report('Document Scan Requested');
    this.ocrDocumentScanService.ensureRequestId();
    // A picker or a file reading that rejects ends like a choice of no file: nothing is held or
    // posted.
    const request = await this.pickFile().catch(() => undefined);
    // A double tap opens two choosers, one after the other.
    if (!request || this.isLoading) return;
    if (this.noSaveFile) {
      this.hold(JSON.stringify(request));
      this.report('Document Scan Attempted');
    } else {
      await this.postOcrDocumentValidation(request, this.loadingText ?? '');
    }
  }

  async postOcrDocumentValidation(request: FileUploadRequest, loadingText: string): Promise<void> {
    // A post that brings no answer leaves the count alone, so the next tap reports the same number
    // again.
    const answered = await this.post(loadingText, () => this.filesUploaderService.postDocumentValidation(request));
    if (answered) this.retakeCount++;
  }

  buildDataOcrDocumentToValidate(data: string, type: string): FileUploadRequest {
    // The resource is named after subTypeFile, not after the picked file, whose own name gives
    // only the type.
    return { ...this.requestHead, resources: [{ name: this.subTypeFile ?? '', data, type }] };
  }

  /** The whole name when it holds no point. */
  findFileType({ name }: { name: string }): string {
    // In "scan.final.pdf" the last point is at 10, so the slice starts at 11 and gives "pdf".
    // Without a point lastIndexOf gives -1 and the slice starts at 0. A name that ends in a point
    // gives an empty type.
    return name.slice(name.lastIndexOf('.') + 1);
  }

  private async pickFile(): Promise<FileUploadRequest | undefined> {
    const file = await this.filePickerService.pickFile();
    // When no file was chosen, && passes the undefined on, which makes changeListener stop.
    return file && this.buildDataOcrDocumentToValidate(await fileToBase64(file), this.findFileType(file));
  }

  private report(event: string): void {
    // Not awaited, so the upload doesn't wait for analytics. The two properties after the spread
    // win over any of the same name within it.
    void this.analyticsService.track(event, {
      ...this.analyticsService.currentPropertiesActivation(),
      capture_element: this.captureElement,
      retake_count: this.retakeCount,
    });
  }
}
