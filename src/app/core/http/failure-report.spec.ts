/*
 * Feeds describeFailure a 502 without a body and checks that no customer value from the query
 * survives in any field of the report.
 */
import { HttpErrorResponse } from '@angular/common/http';

import { describeFailure } from './failure-report';

it('tells analytics which call failed, and nothing of whom it was about', () => {
  // The lone K is what would remain of the document number if only its digits were stripped.
  const secrets = ['771204', "O'Neil", '0011503900012K', 'K'];
  const [code, name, document] = secrets;
  const url = `https://api.example/ni/check?customer_otpcode=${code}&name=${name}&identification=${document}&type=sim`;
  const report = describeFailure(url, new HttpErrorResponse({ status: 502, url, error: null }), 'GET');
  expect(report['endpoint']).toBe('/ni/check?customer_otpcode=***&name=***&identification=***&type=sim');
  for (const secret of secrets) expect(JSON.stringify(report)).not.toContain(secret);
});
