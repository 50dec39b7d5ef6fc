import { Component, Input } from '@angular/core';

/** Keeps the place of components inside a page. */
@Component({
  selector: 'kv-wc-inline-section',
  template: '<p>Muy pronto encontrarás más opciones aquí.</p>',
})
export class WcInlineSectionComponent {
  @Input() sectionName?: string;
  @Input() sectionType?: string;
}
