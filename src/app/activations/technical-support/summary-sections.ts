import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { dateText, documentTypeName, hiddenName, identificationText, maskedText } from '@journey/summary-texts';
import { TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { namesOf } from './technical-support-order';
import { TechnicalSupportConfirmationConfig, TechnicalSupportService } from './technical-support.service';

/** What belongs together on the summary, and the link that leads back to where it was asked. */
export interface SummarySection {
  title?: FormObject;
  edit?: ConfigAction;
  rows: TicketRow[];
}

const text = (value: unknown): string => String(value ?? '');

/** What the retailer checks with the customer before the device is left for repair. */
export function summarySections(
  { forms, actions, dataObjects }: TechnicalSupportConfirmationConfig,
  { dataConfirmOrder, listBrands, listFailures, listAccesories }: TechnicalSupportService,
  transactionType: string | undefined,
): SummarySection[] {
  const { customer } = dataConfirmOrder;
  const [{ device, resources }] = dataConfirmOrder.warranty;
  const parameter = (name: string) => text(resources[0]?.parameters.find((entry) => entry.name === name)?.value);
  const { nationality, identification_type } = customer;
  const phone = text(customer['contact_phone_number']);
  return [
    {
      title: forms.clientInfo,
      edit: actions.editClientInfo,
      rows: shownRows([
        { object: forms.transactionType, value: transactionType },
        { object: forms.newLine, value: maskedText(forms.newLine, phone) },
        {
          object: forms.customerName,
          value: hiddenName(forms.customerName, customer.first_name, customer.second_name),
        },
        {
          object: forms.customerSurname,
          value: hiddenName(forms.customerSurname, customer.surname, customer.second_surname),
        },
        {
          object: forms.customerIdentificationType,
          value: documentTypeName(dataObjects, nationality, identification_type),
        },
        {
          object: forms.customerIdentification,
          value: identificationText(forms.customerIdentification, customer.identification),
        },
        { object: forms.guideReference, value: maskedText(forms.guideReference, parameter('tracking_code')) },
      ]),
    },
    {
      title: forms.phoneInfo,
      edit: actions.editPhoneInfo,
      rows: shownRows([
        { object: forms.brand, value: namesOf(listBrands, device['brand_id']) },
        { object: forms.imei, value: maskedText(forms.imei, text(device['imei'])) },
        { object: forms.activationDate, value: dateText(forms.activationDate, text(device['activation_date'])) },
      ]),
    },
    {
      title: forms.failedInfo,
      edit: actions.editFailedInfo,
      rows: shownRows([
        { object: forms.failedType, value: namesOf(listFailures, device['failure_id']) },
        { object: forms.failedPhoneAccessories, value: namesOf(listAccesories, device['phone_accessories']) },
        { object: forms.failedDescription, value: parameter('comment') },
      ]),
    },
  ];
}
