/*
 * Checks how the service order collects its parameters and what survives when a new journey
 * begins. The three stubbed dependencies can be empty objects because the test makes no request,
 * while JourneyMemory is the real one, since it holds the order under test.
 */
import { TestBed } from '@angular/core/testing';

import { DocumentsService } from '@core/config/documents.service';
import { HttpService } from '@core/http/http.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { JourneyMemory } from '@journey/journey-memory';
import { TechnicalSupportService } from './technical-support.service';

it('gathers what the steps ask beside the device, and keeps nothing but the brands for the next customer', () => {
  TestBed.configureTestingModule({
    providers: [
      { provide: ActivationPortabilityService, useValue: {} },
      { provide: DocumentsService, useValue: {} },
      { provide: HttpService, useValue: {} },
    ],
  });
  const service = TestBed.inject(TechnicalSupportService);
  const device = { imei: '356938035643809' };
  service.dataConfirmOrder.warranty[0].device = device;
  service.writeParameters([
    { name: 'comment', value: 'No enciende' },
    { name: 'tracking_code', value: 'G-1' },
  ]);
  // Writes a name that is already there: the new value takes the old one's place, and
  // tracking_code stays.
  service.writeParameters([{ name: 'comment', value: 'Se apaga' }]);
  const parameters = [
    { name: 'comment', value: 'Se apaga' },
    { name: 'tracking_code', value: 'G-1' },
  ];
  expect(service.dataConfirmOrder.warranty).toEqual([{ device, resources: [{ parameters }] }]);

  const option = { name: 'Samsung', value: '1', default: false };
  service.listBrands = [option];
  service.listFailures = [option];
  // A new journey must bring a fresh order and an empty failures list. The brands are a plain
  // field of the service, out of the memory's reach, and stay.
  TestBed.inject(JourneyMemory).begin('');
  expect(service.dataConfirmOrder.warranty).toEqual([{ offer: {}, device: {}, resources: [] }]);
  expect([service.listBrands, service.listFailures]).toEqual([[option], []]);
});
