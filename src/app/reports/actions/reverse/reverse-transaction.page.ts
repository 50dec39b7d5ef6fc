import { Component, Input } from '@angular/core';
import { ReportTransaction } from '../../report-transaction';
import { ReportAction } from '../report-action';

@Component({ selector: 'kv-reverse-transaction', template: '' })
export class ReverseTransactionPage {
  @Input({ required: true }) item!: ReportTransaction;
  @Input({ required: true }) action!: ReportAction;
}
