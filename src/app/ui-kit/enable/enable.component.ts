import { NgTemplateOutlet } from '@angular/common';
import { Component, ContentChild, Input, OnInit, TemplateRef, inject } from '@angular/core';

import { AccessRule } from '@core/access/access-rule';
import { EnableService } from '@core/access/enable.service';

/** Shows its content to users whom the lists admit, and content marked `else` to the others. */
@Component({
  selector: 'kv-enable',
  imports: [NgTemplateOutlet],
  template: `
    @if (enable) {
      <ng-container [ngTemplateOutlet]="template ?? null" />
      <ng-content />
    } @else if (enable === false) {
      <ng-content select="[else]" />
    }
  `,
  styles: ':host { display: contents; }',
})
export class EnableComponent implements OnInit {
  @Input() access?: AccessRule['access'];
  @Input() roles?: AccessRule['roles'];
  @Input() connections?: AccessRule['connections'];

  @ContentChild(TemplateRef) protected template?: TemplateRef<unknown>;

  protected enable?: boolean;
  private readonly enableService = inject(EnableService);

  async ngOnInit(): Promise<void> {
    const { access, roles, connections } = this;
    try {
      this.enable = await this.enableService.getEnabled({ access, roles, connections });
    } catch {
      // Nobody knows what this user may see, so neither content shows.
    }
  }
}
