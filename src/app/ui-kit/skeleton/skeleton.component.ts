import { Component, Input, OnInit } from '@angular/core';

/** A shimmering block in place of what is still loading. */
@Component({
  selector: 'kv-skeleton',
  template: '',
  styles: `
    :host {
      display: block;
      background: linear-gradient(90deg, #e3e8f0 40%, #f3f5f9 50%, #e3e8f0 60%) 100% 0 / 300% 100%;
      animation: sweep 1.5s linear infinite;
    }
    @keyframes sweep {
      from {
        background-position: 0 0;
      }
      to {
        background-position: 100% 0;
      }
    }
  `,
  host: {
    'aria-hidden': 'true',
    '[style.height]': 'size.height',
    '[style.width]': 'size.width',
    '[style.border-radius]': 'size.border',
  },
})
export class SkeletonComponent implements OnInit {
  @Input() height = '10px';
  @Input() width = '100%';
  /** Corner radius. */
  @Input() border = '8px';

  /** Fixed at creation: a placeholder doesn't jump while its screen loads. */
  protected size: { height?: string; width?: string; border?: string } = {};

  ngOnInit(): void {
    const { height, width, border } = this;
    this.size = { height, width, border };
  }
}
