import { MappedModule } from '@core/config/mapper-config.service';
import { ManualRegistrationResult } from './register-commissions-detail.service';

/** What a registration was for. */
export interface Registered {
  reward: boolean;
  coupon: boolean;
}

interface OutcomeTexts {
  message_general?: string;
  kuvoreward_label?: string;
  coupon_label_error?: string;
  icon?: string;
}

export interface RegistrationOutcome {
  message?: string;
  icon?: string;
  /** What the reward's row says, and whether the reward was granted. */
  reward?: { text?: string; isGranted: boolean };
  /** The coupon was refused. The document may have no words for it. */
  coupon?: { error?: string };
}

type Verdict = 'success' | 'failed' | undefined;

/** The words for how the backend judged the reward and the coupon. Empty when it said nothing that they know. */
export function registrationOutcome(
  result: ManualRegistrationResult | undefined,
  dataObject: MappedModule['dataObject'] | undefined,
  { reward, coupon }: Registered,
): RegistrationOutcome {
  const configured = (dataObject ?? {}) as Record<string, unknown>;
  const verdict = (of: 'kuvo_reward' | 'coupon'): Verdict => {
    const status = result?.[of]?.attributes?.status?.value;
    const isStatus = (name: string) => status !== undefined && status === configured[`${of}_status_${name}`];
    return isStatus('success') ? 'success' : isStatus('failed') ? 'failed' : undefined;
  };
  const rewarded = reward ? verdict('kuvo_reward') : undefined;
  const redeemed = coupon ? verdict('coupon') : undefined;
  if ((reward && !rewarded) || (coupon && !redeemed)) return {};

  const name = [rewarded && `kuvoreward_${rewarded}`, redeemed && `coupon_${redeemed}`].filter(Boolean).join('_');
  const texts = (configured['validate_success_response'] as Record<string, OutcomeTexts> | undefined)?.[name];
  if (!texts) return {};
  return {
    message: texts.message_general,
    icon: texts.icon,
    reward: rewarded && { text: texts.kuvoreward_label, isGranted: rewarded === 'success' },
    coupon: redeemed === 'failed' ? { error: texts.coupon_label_error } : undefined,
  };
}
