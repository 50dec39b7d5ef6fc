import { Component, Input, forwardRef, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { IconComponent } from '@kit/icon/icon.component';

import { ChoiceOption } from './choice-option';
import { isEmpty, provideFormWidget } from './form-widget';
import { OptionsListComponent } from './options-list.component';
import { OptionsWidget } from './options-widget';

/** How long a choice waits for its event, which may need the network: the form holds the former value meanwhile. */
const LONGEST_WAIT_MS = 200;

@Component({
  selector: 'kv-select-form',
  imports: [IconComponent, OptionsListComponent],
  templateUrl: './select-form.component.html',
  styleUrl: './field.scss',
  host: { '[attr.id]': 'id || null', '[class.open]': 'isOpenOptions' },
  providers: provideFormWidget(forwardRef(() => SelectFormComponent)),
})
export class SelectFormComponent extends OptionsWidget {
  /** The event raised on each choice; none when empty. */
  @Input() trackSegment?: string = '';

  private readonly analyticsService = inject(AnalyticsService);

  protected get shownOptions(): readonly ChoiceOption[] {
    return this.options ?? [];
  }

  protected get isUnchosen(): boolean {
    return isEmpty(this.select?.value) && (!this.select?.name || this.select === this.options?.[0]);
  }

  protected get text(): string {
    const text = this.select?.name || this.placeholder || '';
    // The entry that stands for "nothing chosen" bears the label as its name: no need to say it twice.
    return this.showLabel && this.isUnchosen && text === this.label ? 'Elige una opción' : text;
  }

  protected override chosen(): void | Promise<void> {
    if (!this.trackSegment) return undefined;
    const patience = new Promise<void>((resolve) => setTimeout(resolve, LONGEST_WAIT_MS));
    return Promise.race([this.track(this.trackSegment), patience]);
  }

  protected override kept(): void {
    if (this.trackSegment) void this.track(this.trackSegment);
  }

  protected onKey(event: KeyboardEvent): void {
    if (event.key === ' ') {
      event.preventDefault();
      const option = this.isOpenOptions ? this.shownOptions[this.activeIndex] : undefined;
      if (option) void this.onSelect(option);
      else this.toogleOptions();
    } else if (this.isOpenOptions && event.key.length === 1) {
      this.jumpTo(event.key);
    } else {
      this.onKeydown(event);
    }
  }

  private track(event: string): Promise<void> {
    return this.analyticsService.track(event, {
      ...this.analyticsService.currentPropertiesActivation(),
      invoice_delivery: this.select?.name,
    });
  }
}
