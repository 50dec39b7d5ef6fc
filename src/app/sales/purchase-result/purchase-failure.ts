import { HttpErrorResponse } from '@angular/common/http';

import { PurchaseStatus, ResultStatus } from '@core/constants/constants';
import { ResponseEnvelope, ResponseResult, resultOf } from '@core/http/response-envelope';

export type PurchaseFailure =
  | { kind: 'pinReset'; message: string }
  /** The backend is still at it, or gave up waiting (`showDetail`). */
  | { kind: 'inProgress'; response: ResponseEnvelope['response']; showDetail: boolean }
  /** Nobody knows whether the product was sold. */
  | { kind: 'unknown' }
  | { kind: 'failed'; result: ResponseResult };

export function purchaseFailure(error: unknown): PurchaseFailure {
  const result = resultOf(error);
  switch (result?.status) {
    case ResultStatus.pinReset:
      return { kind: 'pinReset', message: result.result_message?.value ?? '' };
    case PurchaseStatus.PURCHASE_IN_PROGRESS:
    case PurchaseStatus.PURCHASE_TIMEOUT: {
      const { response } = (error as HttpErrorResponse).error;
      return { kind: 'inProgress', response, showDetail: result.status === PurchaseStatus.PURCHASE_TIMEOUT };
    }
    default:
      // A gateway's own page is no answer of the backend either.
      return result ? { kind: 'failed', result } : { kind: 'unknown' };
  }
}
