/*
 * Shows one of two boxes, chosen by an input: a button that asks for a document, or a status line
 * with a button to remove it. It keeps no state of its own and only emits the taps, so the parent
 * has to change the input.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IconComponent } from '@kit/icon/icon.component';

/** The dashed box that asks for a document, and the one that says it is there. */
@Component({
  selector: 'kv-document-box',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (held()) {
      <div class="box held" role="status">
        <kv-icon src="assets/icons/confirmation-sales.svg" />
        <span>{{ label() }}</span>
        <button
          type="button"
          class="kv-plain-button"
          [attr.aria-label]="'Quitar ' + label()"
          [disabled]="disabled()"
          (click)="removed.emit()"
        >
          <kv-icon src="assets/icons/trash.svg" />
        </button>
      </div>
    } @else {
      <button type="button" class="box" [disabled]="disabled()" (click)="opened.emit()">
        @if (icon()) {
          <kv-icon [src]="icon()" />
        }
        <span>{{ label() }}</span>
        @if (endIcon()) {
          <kv-icon [src]="endIcon()" />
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
  /**
   * Emitting opened or removed doesn't switch it; the box changes when the parent binds a new
   * value.
   */
  readonly held = input(false);
  /**
   * Blocks whichever button is shown, so a held document can't be removed either.
   */
  readonly disabled = input(false);
  readonly opened = output<void>();
  readonly removed = output<void>();
}
