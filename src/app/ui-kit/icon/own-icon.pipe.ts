import { Pipe, PipeTransform } from '@angular/core';

import account from '../../../assets/icons/account-tabs.svg' with { loader: 'text' };
import activations from '../../../assets/icons/activations-tabs.svg' with { loader: 'text' };
import bell from '../../../assets/icons/bell-white.svg' with { loader: 'text' };
import cashIn from '../../../assets/icons/cash-in.svg' with { loader: 'text' };
import eyeOff from '../../../assets/icons/eye-off-white.svg' with { loader: 'text' };
import wallet from '../../../assets/icons/kuvo-money-tabs.svg' with { loader: 'text' };
import phone from '../../../assets/icons/phone.svg' with { loader: 'text' };
import refresh from '../../../assets/icons/refresh-white.svg' with { loader: 'text' };
import reports from '../../../assets/icons/reports-tabs.svg' with { loader: 'text' };
import sales from '../../../assets/icons/sales-tabs.svg' with { loader: 'text' };

const markups: Record<string, string> = {
  'account-tabs': account,
  'activations-tabs': activations,
  'bell-white': bell,
  'cash-in': cashIn,
  'eye-off-white': eyeOff,
  'kuvo-money-tabs': wallet,
  phone,
  'refresh-white': refresh,
  'reports-tabs': reports,
  'sales-tabs': sales,
};

/**
 * The icons of the first screen come with its script: each request for one costs a slow phone as much as a third of a
 * frame. Any other address stays as it is configured.
 */
export function ownIcon(address: string | undefined): string | undefined {
  const name = /^assets\/icons\/([\w-]+)\.svg$/.exec(address ?? '')?.[1] ?? '';
  return Object.hasOwn(markups, name) ? `data:image/svg+xml,${encodeURIComponent(markups[name])}` : address;
}

@Pipe({ name: 'kvOwnIcon' })
export class OwnIconPipe implements PipeTransform {
  readonly transform = ownIcon;
}
