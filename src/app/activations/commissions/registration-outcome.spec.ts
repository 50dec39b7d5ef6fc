/*
 * Checks which message `registrationOutcome` picks for pairs of reward and coupon verdicts, and
 * that it picks none when a registered part has no known status.
 */
import { registrationOutcome } from './registration-outcome';

/**
 * `coupon_status_failed` is missing on purpose for the fifth case: an undefined status would equal
 * this undefined setting if the function didn't rule it out. Each text's message is its own key,
 * so the expected value names the entry that was found.
 */
const configured = {
  kuvo_reward_status_success: 'Success',
  kuvo_reward_status_failed: 'Failed',
  coupon_status_success: 'Redeemed',
  validate_success_response: Object.fromEntries(
    ['kuvoreward_success_coupon_success', 'kuvoreward_failed', 'kuvoreward_failed_coupon_success'].map((name) => [
      name,
      { message_general: name, kuvoreward_label: 'reward' },
    ]),
  ),
};
const judged = (value?: string) => ({ attributes: { status: { value } } });

it.each([
  ['both granted', 'Success', 'Redeemed', true, true, 'kuvoreward_success_coupon_success'],
  ['only the coupon granted', 'Failed', 'Redeemed', true, true, 'kuvoreward_failed_coupon_success'],
  ["a coupon that wasn't sent doesn't count", 'Failed', 'Redeemed', true, false, 'kuvoreward_failed'],
  ['a status that nobody knows', 'Pending', 'Redeemed', true, true, undefined],
  ['an absent status is no match for one that the document lacks', 'Success', undefined, true, true, undefined],
  ['nothing was registered', 'Success', 'Redeemed', false, false, undefined],
])('%s', (_, rewardStatus, couponStatus, reward, coupon, message) => {
  const result = { kuvo_reward: judged(rewardStatus), coupon: judged(couponStatus) };
  expect(registrationOutcome(result, configured, { reward, coupon }).message).toBe(message);
});
