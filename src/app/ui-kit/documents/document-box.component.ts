import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

/** The dashed box that asks for a document, and the one that says it is there. */
@Component({
  selector: 'kv-document-box',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (held()) {
      <div class="box held" role="status">
        <img src="assets/icons/confirmation-sales.svg" alt="" />
        <span>{{ label() }}</span>
        <button
          type="button"
          class="kv-plain-button"
          [attr.aria-label]="'Quitar ' + label()"
          [disabled]="disabled()"
          (click)="removed.emit()"
        >
          <img src="assets/icons/trash.svg" alt="" />
        </button>
      </div>
    } @else {
      <button type="button" class="box" [disabled]="disabled()" (click)="opened.emit()">
        @if (icon()) {
          <img [src]="icon()" alt="" />
        }
        <span>{{ label() }}</span>
        @if (endIcon()) {
          <img [src]="endIcon()" alt="" />
        }
      </button>
    }
  `,
  styleUrl: './document-box.component.scss',
})
export class DocumentBoxComponent {
  readonly label = input<string>();
  readonly icon = input<string>();
  readonly endIcon = input<string>();
  readonly held = input(false);
  readonly disabled = input(false);
  readonly opened = output<void>();
  readonly removed = output<void>();
}
