/*
 * Lists the projected rows of a screen and adds one row for each remote component that the service
 * returns for a section. A tap on such a row opens that component in a modal. The rows appear when
 * the answer comes; until then, and after a failure, the projected ones stand alone.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { RowComponent } from '@kit/row/row.component';
import { OneAtATime } from '@core/one-at-a-time';
import { WebComponentEntry } from './web-component';
import { WebComponentService } from './web-component.service';

/** The screen's own rows, and after them one for each remote component of the section. */
@Component({
  selector: 'kv-wc-list-section',
  imports: [RowComponent],
  template: `
    <div class="kv-list">
      <ng-content />
      @for (entry of components; track entry.component_id) {
        <kv-row showArrow [icon]="entry.parameters?.icon" [label]="entry.parameters?.label" (click)="open(entry)" />
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    .kv-list:empty {
      display: none;
    }
  `,
})
export class WcListSectionComponent implements OnInit {
  @Input({ required: true }) sectionName!: string;
  @Input({ required: true }) sectionType!: string;

  protected components: WebComponentEntry[] = [];

  private readonly webComponentService = inject(WebComponentService);
  private readonly taps = new OneAtATime();

  /**
   * The section is read once, here; changing the inputs later doesn't load another list.
   */
  async ngOnInit(): Promise<void> {
    try {
      this.components =
        (await this.webComponentService.getComponentsBySection(this.sectionName, this.sectionType)) ?? [];
    } catch {
      // Without the user's roles the screen's own rows stay alone.
    }
  }

  protected open({ component_id, section_name, section_type, parameters }: WebComponentEntry): Promise<void> {
    // The section names come from the entry itself, not from this list's inputs.
    return this.taps.run(() =>
      this.webComponentService.openWcModal(component_id, section_name, section_type, parameters?.title),
    );
  }
}
