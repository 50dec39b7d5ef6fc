import { Component } from '@angular/core';

/** A short mark on something, such as the promotion of a product. */
@Component({
  selector: 'kv-tag',
  template: '<ng-content />',
  styleUrl: '../badge/mark.scss',
  host: { class: 'kv-text-success' },
})
export class TagComponent {}
