/*
 * Keeps a row of upload slots, of which only the first shows at the start, and reveals the next
 * when one gets its file. createFirstFile builds the slots. The child fields run with noSaveFile,
 * so their kvChange brings a request as JSON text to fileIsLoaded, which stores it, shows or hides
 * the following slot and emits the texts of the filled ones.
 */
import { Component, EventEmitter, Input, OnInit, Output, forwardRef, viewChildren } from '@angular/core';

import { provideFormWidget } from '@kit/widgets/form-widget';

import { DocumentWidget } from './document-widget';
import { UploadFormComponent } from './upload-form.component';

/**
 * The id also tracks the slot in the template, so it has to differ from those of the other slots.
 */
interface Slot {
  id: string;
  name: string;
  label: string;
  show: boolean;
  /** The slot's upload request as JSON text; empty while it holds no file. */
  saved: string;
  captureElement: string;
}

/** Several files, each of which makes room for the next. The screen uploads them. */
@Component({
  selector: 'kv-upload-list-form',
  imports: [UploadFormComponent],
  template: `
    @for (slot of slots; track slot.id; let index = $index) {
      @if (slot.show) {
        <kv-upload-form
          [noSaveFile]="true"
          [id]="slot.id"
          [label]="slot.label"
          [subTypeFile]="slot.name"
          [captureElement]="slot.captureElement"
          [icon]="icon"
          [otherLabel]="otherLabel"
          [typeFile]="typeFile"
          [takePhotoText]="takePhotoText"
          [takePhotoIcon]="takePhotoIcon"
          [cancelText]="cancelText"
          [loadingText]="loadingText"
          [disabled]="isDisabled"
          (kvChange)="fileIsLoaded($event, slot.name, index)"
        />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-3);
      width: 100%;
    }
  `,
  host: { '[attr.id]': 'id || null' },
  providers: provideFormWidget(forwardRef(() => UploadListFormComponent)),
})
export class UploadListFormComponent extends DocumentWidget implements OnInit {
  @Input() maxFiles = 1;
  @Input() value: unknown;

  @Output() readonly kvChange = new EventEmitter<string[]>();

  slots: Slot[] = [];
  /** Grows with every file that comes in. */
  firstVector = 1;

  private readonly fields = viewChildren(UploadFormComponent);

  ngOnInit(): void {
    // The slots are made from inputs, which aren't set yet when field initializers run. Inputs
    // that change later have no effect on the slots until clear builds them anew.
    this.createFirstFile();
  }

  clear(): void {
    this.fields().forEach((field) => field.clear());
    this.createFirstFile();
  }

  createFirstFile(): void {
    const { label = '', subTypeFile = '', captureElement = '' } = this;
    this.firstVector = 1;
    // With maxFiles 3, subTypeFile "doc" and label "File", the names are "doc", "doc2" and "doc3",
    // the labels "File", "File #2" and "File #3".
    this.slots = Array.from({ length: this.maxFiles }, (_, index) => {
      const number = index + 1;
      const name = index ? `${subTypeFile}${number}` : subTypeFile;
      return {
        id: name,
        name,
        label: index ? `${label} #${number}` : label,
        show: !index,
        saved: '',
        captureElement: index ? `${captureElement} ${number}` : captureElement,
      };
    });
  }

  fileIsLoaded(payload: true | string, _name: string, index: number): void {
    const slot = this.slots[index];
    // Undefined at the last slot, which has no neighbour to show or hide.
    const next: Slot | undefined = this.slots[index + 1];
    // A payload of true carries no request, so it empties the slot and takes it out of the emitted
    // list.
    slot.saved = payload === true ? '' : payload;
    // An emptied slot hides the next one only if that is empty too. A filled one stays in view, as
    // its text is still part of the list.
    if (slot.saved) {
      // The first file turns the label "File" into "File #1". Removing files doesn't turn it back,
      // since firstVector returns to 1 only in createFirstFile.
      if (this.firstVector === 1) this.slots[0].label = `${this.label} #1`;
      this.firstVector++;
      if (next) next.show = true;
    } else if (next && !next.saved) {
      next.show = false;
    }
    this.kvChange.emit(this.filterFiles());
  }

  filterFiles(): string[] {
    // Keeps the order of the slots and closes gaps: "a", "" and "c" give ["a", "c"], and no files
    // give an empty list.
    return this.slots.map(({ saved }) => saved).filter(Boolean);
  }
}
