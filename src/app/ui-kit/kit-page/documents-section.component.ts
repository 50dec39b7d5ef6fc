/*
 * Places three document fields on one page and prints what each last reported in an output beneath
 * it. The single fields' values are printed as they come. The list field reports an array of JSON
 * strings, which is first reduced to file names.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ImputFileComponent } from '@kit/documents/imput-file.component';
import { UploadFormComponent } from '@kit/documents/upload-form.component';
import { UploadListFormComponent } from '@kit/documents/upload-list-form.component';

/** The document fields by themselves, each with what it reports. */
@Component({
  selector: 'kv-documents-section',
  imports: [ImputFileComponent, IonContent, UploadFormComponent, UploadListFormComponent],
  template: `
    <ion-content>
      <main class="kv-page">
        <kv-imput-file
          label="Fotografía la cédula"
          otherLabel="Cédula aceptada"
          typeFile="national_id"
          subTypeFile="front_image"
          validationType="national_id_validation"
          takePhotoText="Tomar foto"
          takePhotoIcon="assets/icons/camera-white.svg"
          cancelText="Cancelar"
          loadingText="Validando la foto"
          captureElement="ID front"
          (kvChange)="photo = $event"
        />
        <output aria-label="Foto">{{ photo }}</output>
        <kv-upload-form
          label="Comprobante de domicilio"
          subTypeFile="address"
          loadingText="Subiendo el archivo"
          captureElement="Address"
          icon="assets/icons/document.svg"
          (kvChange)="file = $event"
        />
        <output aria-label="Archivo">{{ file }}</output>
        <kv-upload-list-form
          label="Otro documento"
          subTypeFile="extra"
          icon="assets/icons/document.svg"
          [maxFiles]="3"
          (kvChange)="list = $event"
        />
        <output aria-label="Lista">{{ names }}</output>
      </main>
    </ion-content>
  `,
})
export class DocumentsSectionComponent {
  /**
   * Typed as unknown because the value is only printed, so nothing here depends on its shape.
   */
  protected photo: unknown = '';
  protected file: unknown = '';
  protected list: string[] = [];

  /**
   * Each entry must be JSON with a non-empty resources array, or reading it throws. A first
   * resource with name "bill" and type "pdf" gives "bill.pdf"; further resources in an entry are
   * ignored, and an empty list gives an empty text. The getter parses again whenever the template
   * is checked.
   */
  protected get names(): string {
    return this.list
      .map((request) => JSON.parse(request).resources[0])
      .map(({ name, type }) => `${name}.${type}`)
      .join(' ');
  }
}
