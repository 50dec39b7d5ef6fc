import { Component, OnInit, inject } from '@angular/core';

import { FilesUploaderService } from '@core/documents/files-uploader.service';
import { FileUploadRequest, isRefused } from '@core/documents/ocr-validation';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { DocumentFilesService } from './document-files.service';

/** The field whose value is the list of files, each an upload request as JSON text. */
const FILES = 'extra_document';

/** Further papers of the customer. They reach the backend by themselves, tied to the order by the request id. */
@Component({
  selector: 'kv-customer-document',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form [config]="config.value" [isLoading]="sending.running" (submitFormEvent)="submitForm($event)" />
      }
    </kv-step-frame>
  `,
})
export class CustomerDocumentPage extends StepScreen implements OnInit {
  protected readonly config = new Loading(() => this.documentFilesService.getDocumentFilesConfig());
  protected readonly sending = new OneAtATime();

  private readonly documentFilesService = inject(DocumentFilesService);
  private readonly filesUploaderService = inject(FilesUploaderService);
  private readonly sharedService = inject(SharedService);
  private readonly waitingService = inject(WaitingService);

  ngOnInit(): void {
    void this.config.load();
  }

  protected async submitForm({ dataForm, fields }: FormSubmitEvent): Promise<void> {
    const files = (dataForm[FILES] ?? []) as string[];
    const message = fields.find(({ id }) => id === FILES)?.loadingText ?? '';
    const upload = async () => {
      for (const file of files) await this.postOcrDocumentValidation(JSON.parse(file) as FileUploadRequest);
      await this.next();
    };
    // What can't be read stops here: the step stays open with its files.
    await this.sending.run(() => this.waitingService.during(upload, message).catch(console.warn));
  }

  /** A file that doesn't arrive says so and holds up neither the others nor the journey. */
  private async postOcrDocumentValidation(file: FileUploadRequest): Promise<void> {
    try {
      const answer = await this.filesUploaderService.postDocumentValidation(file);
      if (!isRefused(answer)) return;
      const message = answer.response.data[0].status?.description ?? '';
      await this.sharedService.presentFailure(message);
    } catch (failure) {
      // The call has shown the server's message.
      console.warn(failure);
    }
  }
}
