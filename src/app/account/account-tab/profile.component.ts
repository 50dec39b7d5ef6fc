/*
 * Shows the name, phone and store of the signed-in user on a card whose labels and visible rows
 * come from configuration. It loads by itself on construction, and the template follows the state
 * of that load: a skeleton, a card to retry, or the details. The details are read with non-null
 * assertions, which hold only in the last of these.
 */
import { Component, Input, inject } from '@angular/core';

import { environment } from '@core/environment/environment';
import { formatMask } from '@core/format/masks';
import { Loading } from '@core/loading';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { AuthService } from '@session/auth/auth.service';
import { AccountService } from './account.service';

/** Who is signed in, and for which store. */
@Component({
  selector: 'kv-profile',
  imports: [LoadFailedComponent, RowComponent, SkeletonComponent],
  template: `
    @switch (details.state) {
      @case ('loading') {
        <kv-skeleton height="100px" />
      }
      @case ('failed') {
        <kv-load-failed class="kv-card" (kvRetry)="details.load()" />
      }
      @default {
        @let forms = details.value!.config.forms;
        <section class="kv-list kv-fade-in">
          @if (forms.titleCard?.show) {
            <kv-row [tappable]="false" [icon]="forms.titleCard?.icon?.url" [label]="forms.titleCard?.label" />
          }
          <dl class="kv-ticket">
            @if (forms.user?.show) {
              <div>
                <dt>{{ forms.user?.label }}</dt>
                <dd id="profile-name">{{ details.value!.profile.name }}</dd>
              </div>
            }
            @if (forms.account?.show) {
              <div>
                <dt>{{ forms.account?.label }}</dt>
                <dd id="profile-phone">{{ phone }}</dd>
              </div>
            }
            @if (forms.storeName?.show) {
              <div>
                <dt>{{ forms.storeName?.label }}</dt>
                <dd id="store-name">{{ storeName }}</dd>
              </div>
            }
          </dl>
        </section>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    /* Of one piece with the row above it, and short: what can be done stands below. */
    .kv-ticket {
      border-radius: 0;
      box-shadow: none;
    }
    .kv-ticket > div {
      padding: var(--kv-space-1) 0;
      border: 0;
    }
  `,
})
export class ProfileComponent {
  /**
   * Handed in by the parent; the profile loaded here is not used for it.
   */
  @Input() storeName = '';

  /**
   * Profile and configuration are needed together, so if either fails the whole card offers a
   * retry, which fetches both again.
   */
  protected readonly details = new Loading(async () => {
    const [profile, config] = await Promise.all([
      this.authService.getProfile(),
      this.accountService.getConfigUserDetails(),
    ]);
    return { profile, config };
  });

  private readonly accountService = inject(AccountService);
  private readonly authService = inject(AuthService);

  /**
   * Field initialisers run before the constructor body, so the services declared below the loader
   * are in place when it first runs.
   */
  constructor() {
    void this.details.load();
  }

  /** As it is dialled here. */
  protected get phone(): string {
    // Read by the template only after loading and failure are ruled out; earlier there is no value
    // to take apart.
    const { profile, config } = this.details.value!;
    // Only the first occurrence of the prefix goes. With a prefix of 505, 50550512345 becomes
    // 50512345 before the mask is applied.
    return formatMask(profile.phone_number?.replace(environment.indicative, ''), config.phoneMask);
  }
}
