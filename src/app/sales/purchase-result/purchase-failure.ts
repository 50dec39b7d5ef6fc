import { PurchaseStatus, ResultStatus } from '@core/constants/constants';
import { ResponseEnvelope, ResponseResult, resultOf } from '@core/http/response-envelope';
import { Sent } from '@core/http/send-once';

export type PurchaseFailure =
  | { kind: 'pinReset'; message: string }
  /** The backend is still at it, or gave up waiting (`showDetail`). */
  | { kind: 'inProgress'; response: ResponseEnvelope['response']; showDetail: boolean }
  /** Nobody knows whether the product was sold. */
  | { kind: 'unknown' }
  | { kind: 'failed'; result: ResponseResult };

export function purchaseFailure(sent: Exclude<Sent<unknown>, { outcome: 'done' }>): PurchaseFailure {
  // A gateway that gave up may bring the backend's word all the same.
  const result = sent.outcome === 'failed' ? sent.result : resultOf(sent.error);
  switch (result?.status) {
    case ResultStatus.pinReset:
      return { kind: 'pinReset', message: result.result_message?.value ?? '' };
    case PurchaseStatus.PURCHASE_IN_PROGRESS:
    case PurchaseStatus.PURCHASE_TIMEOUT:
      return {
        kind: 'inProgress',
        response: { result },
        showDetail: result.status === PurchaseStatus.PURCHASE_TIMEOUT,
      };
    default:
      return sent.outcome === 'failed' ? { kind: 'failed', result: sent.result } : { kind: 'unknown' };
  }
}
