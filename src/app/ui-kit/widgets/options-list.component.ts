/*
 * Draws options as a listbox over a backdrop and turns clicks into outputs. It stores no choice
 * and doesn't close itself: the owner passes in chosen and active and reacts to picked and
 * dismissed. Cancelling mousedown keeps the focus in the field, and a change of active scrolls
 * that option into view through reveal.
 */
import {
  AfterViewInit,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  effect,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { IconComponent } from '@kit/icon/icon.component';

import { BackdropComponent } from './backdrop.component';
import { ChoiceOption } from './choice-option';
import { isEmpty } from './form-widget';

/** The open list under a field, with the backdrop that closes it. */
@Component({
  selector: 'kv-options-list',
  imports: [BackdropComponent, IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <kv-backdrop (dismissed)="dismissed.emit()" />
    <div #list class="list" role="listbox" [id]="listId()" [attr.aria-label]="label() || null">
      @for (option of options(); track $index) {
        <!-- The field keeps the focus and handles the keys. -->
        <!-- eslint-disable-next-line @angular-eslint/template/click-events-have-key-events, @angular-eslint/template/interactive-supports-focus -->
        <div
          class="option"
          role="option"
          [id]="listId() + '-' + $index"
          [class.active]="$index === active()"
          [class.nothing]="isEmpty(option.value)"
          [attr.aria-selected]="option === chosen()"
          (mousedown)="$event.preventDefault()"
          (click)="picked.emit(option)"
        >
          @if (option['icon'] && typeof option['icon'] === 'string') {
            <kv-icon [src]="option['icon']" />
          }
          <span>{{ option.name }}</span>
          @if (option === chosen() && !isEmpty(option.value)) {
            <kv-icon src="assets/icons/check.svg" />
          }
        </div>
      } @empty {
        <p class="none" role="presentation">Sin resultados</p>
      }
    </div>
  `,
  styleUrl: './options-list.component.scss',
})
export class OptionsListComponent implements AfterViewInit {
  readonly options = input.required<readonly ChoiceOption[]>();
  /**
   * Compared by identity, so it must be the very object in options; an equal copy gets no check
   * mark.
   */
  readonly chosen = input<ChoiceOption>();
  readonly active = input(-1);
  /**
   * Option ids are this id, a dash and the index, the same form that OptionsWidget builds in
   * activeId; the two must change together.
   */
  readonly listId = input.required<string>();
  readonly label = input<string>();
  readonly picked = output<ChoiceOption>();
  readonly dismissed = output<void>();

  protected readonly isEmpty = isEmpty;

  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);

  constructor() {
    effect(() => this.reveal(this.active()));
  }

  ngAfterViewInit(): void {
    this.reveal(this.active());
    // Unlike reveal, this may scroll the page, by the least that brings the list in. The optional
    // call passes where scrollIntoView doesn't exist.
    this.element.nativeElement.querySelector('.list')?.scrollIntoView?.({ block: 'nearest' });
  }

  /** Scrolls the list alone, not the page. */
  private reveal(index: number): void {
    const list = this.list().nativeElement;
    // The options are the list's only element children while there are any, so the index fits; -1
    // finds nothing and leaves the scroll alone.
    const option = list.children[index] as HTMLElement | undefined;
    if (!option) return;
    const { offsetTop, offsetHeight } = option;
    if (offsetTop < list.scrollTop) list.scrollTop = offsetTop;
    else if (offsetTop + offsetHeight > list.scrollTop + list.clientHeight) {
      // In a list 200 high with scrollTop 0, an option at 240 that is 40 high ends at 280, so
      // scrollTop becomes 80 and the lower edges meet.
      list.scrollTop = offsetTop + offsetHeight - list.clientHeight;
    }
  }
}
