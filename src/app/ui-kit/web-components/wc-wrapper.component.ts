/*
 * Loads the script of a remote custom element and puts the element in the page with its data and
 * event handlers. `load` gathers the configuration and device details, waits for the script and
 * the element's definition, and passes on to `show`, which builds the element. From then on the
 * element talks back through events: analytics, token refresh, closing and those the parent adds.
 * The host may be destroyed during any of the waits, so `load` checks for that before it goes on.
 */
import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  OnDestroy,
  OnInit,
  Output,
  inject,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { DeviceUtilsService } from '@core/device/device-utils.service';
import { environment } from '@core/environment/environment';
import { Identity } from '@core/ports/ports';
import { SpinnerComponent } from '@kit/spinner/spinner.component';
import { WcCustomEvent, WebComponentEntry } from './web-component';
import { WebComponentService } from './web-component.service';

/**
 * Demands a lower-case first letter and a hyphen: `pay-card` passes, while `paycard`, `Pay-card`
 * and `script` don't.
 */
const CUSTOM_ELEMENT_NAME = /^[a-z][a-z0-9._]*-[a-z0-9._-]*$/;

/** Hosts one remote component. What it can't show stays a spinner. Its inputs count when it is created. */
@Component({
  selector: 'kv-wc-wrapper',
  imports: [SpinnerComponent],
  template: `
    @if (!element) {
      <kv-spinner />
    }
    <div #container class="container"></div>
  `,
  styles: `
    :host {
      display: block;
    }
    :host(.full) {
      height: 100%;

      > .container {
        height: 100%;
      }
    }
  `,
  host: { '[class.full]': "size === 'full'" },
})
export class WcWrapperComponent implements OnInit, OnDestroy {
  @Input() size: 'auto' | 'full' = 'auto';
  @Input({ required: true }) componentId!: string;
  @Input({ required: true }) sectionName!: string;
  @Input({ required: true }) sectionType!: string;
  @Input() customData?: Record<string, unknown>;
  @Input() customEvents?: WcCustomEvent[];
  @Output() readonly wcClose = new EventEmitter<CustomEvent>();

  /**
   * Set once the element is built; until then the spinner shows.
   */
  protected element?: HTMLElement;

  /**
   * Read in `show`, after the waits of `load`. In `ngOnInit` the view isn't there yet and a
   * required query would throw.
   */
  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private readonly webComponentService = inject(WebComponentService);
  private readonly deviceUtilsService = inject(DeviceUtilsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly identity = inject(Identity);
  private readonly router = inject(Router);
  /**
   * The exact functions that were added, since `removeEventListener` finds a listener by identity.
   */
  private listeners: [string, EventListener][] = [];
  private destroyed = false;

  ngOnInit(): void {
    // Nobody waits for the loading, so a failure ends here as a warning and the spinner stays.
    this.load().catch((error: Error) => console.warn(`Component ${this.componentId}: ${error.message}`));
  }

  ngOnDestroy(): void {
    this.destroyed = true;
    this.listeners.forEach(([type, handle]) => this.element?.removeEventListener(type, handle));
    this.webComponentService.removeScript(this.componentId);
  }

  private async load(): Promise<void> {
    const { componentId, sectionName, sectionType } = this;
    // The four requests run side by side; if one rejects, the whole loading fails.
    const [entry, device, { identifier }, network] = await Promise.all([
      this.webComponentService.getComponentConfig(componentId, sectionName, sectionType),
      this.deviceUtilsService.getDeviceInfo(),
      this.deviceUtilsService.deviceId(),
      this.analyticsService.getNetworkStatus(),
    ]);
    // An unknown component ends quietly, without a warning.
    if (!entry || this.destroyed) return;
    if (!CUSTOM_ELEMENT_NAME.test(entry.tag_html)) throw new Error('its tag is no name of a custom element');

    await this.webComponentService.loadComponent(componentId, entry.script_url);
    // Another host may have added the script a moment ago. Data set before the definition would hide its setter.
    await customElements.whenDefined(entry.tag_html);
    // Asked again, because the script and the definition may take long. If the tag is never
    // defined, the wait above doesn't end and the spinner stays.
    if (this.destroyed) return;

    const { manufacturer, model, platform, operatingSystem, osVersion } = device;
    this.show(entry, {
      country: environment.country.toLowerCase(),
      app: { name: 'Kalvora', version: environment.version },
      device: { id: identifier, manufacturer, model, platform },
      os: { name: operatingSystem, version: osVersion },
      network: { type: network },
    });
  }

  private show({ tag_html, parameters }: WebComponentEntry, common: Record<string, unknown>): void {
    const element = document.createElement(tag_html);
    // Later sources win: `customData` over the entry's data, and that over the common details. The
    // merge is shallow, so a `device` in `customData` replaces the whole device record, its id
    // included.
    Object.assign(element, { wcData: { ...common, ...parameters?.data, ...this.customData } });
    element.classList.add('wc-wrapper');
    // The parent's events are added to the built-in ones and don't replace them: with a `wcClose`
    // of its own, both handlers run, the built-in one first.
    const events: WcCustomEvent[] = [
      { type: 'wcSegment', handle: (event) => this.track(event) },
      { type: 'wcRefreshToken', handle: () => void this.refreshToken() },
      { type: 'wcClose', handle: (event) => this.wcClose.emit(event) },
      ...(this.customEvents ?? []),
    ];
    // Before the element enters the page: it may send events as soon as it does.
    this.listeners = events.map(({ type, handle }) => {
      const listener = (event: Event) => {
        console.log(`Component ${this.componentId}: ${type}`);
        handle(event as CustomEvent);
      };
      element.addEventListener(type, listener);
      return [type, listener];
    });
    this.element = element;
    this.container().nativeElement.append(element);
  }

  private track({ detail }: CustomEvent<{ name: string; properties?: Record<string, unknown> } | null>): void {
    // An event without detail is ignored; missing properties become an empty record.
    if (detail) void this.analyticsService.track(detail.name, { ...detail.properties });
  }

  /** The component reads the new token from local storage. */
  private async refreshToken(): Promise<void> {
    try {
      await this.identity.getAccessToken({ refreshToken: true });
    } catch {
      // Without a new token the user is sent to the app's root route, which replaces the current
      // history entry so that going back doesn't return here.
      await this.router.navigate([''], { replaceUrl: true });
    }
  }
}
