import { FormObject } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { ActivationOrderResult } from '@journey/activation-order';
import { DateFormats } from '@journey/journey-record';
import { CustomerOptions, dateText, documentTypeName, identificationText } from '@journey/summary-texts';
import { priceText } from '@kit/result/amounts';

const utils = new UtilsService();

/** Works out the values of a step card, whose form objects say where in the order's answer each of them stands. */
export class CardTexts {
  constructor(
    private readonly result: ActivationOrderResult | undefined,
    private readonly options: CustomerOptions | undefined,
    private readonly currency: string | undefined,
    private readonly dateFormats: DateFormats = {},
  ) {}

  /** By the rule that the object's characteristic "action" names; empty without one. */
  formObjectInfo(object: FormObject | undefined): string {
    const characteristic = (key: string) => utils.findCharacteristics(object, key);
    const paths = (characteristic('object_property') ?? '').split(',');
    const masked = identificationText(object, this.at(characteristic('object_property')));
    switch (characteristic('action')) {
      case 'names': {
        const names = paths.map((path) => ` ${this.at(path)}`).join('');
        if (!names.trim()) return '';
        const shown = Number(characteristic('hidden_letters_show') || 99);
        return names.slice(0, shown) + (characteristic('hidden_charset') ?? '');
      }
      case 'default':
        return masked;
      case 'type-document':
        return this.document(object);
      case 'date': {
        // The answer may repeat a date of the customer as the order had it.
        const [, member = ''] = /^customer\.attributes\.(\w+)\./.exec(paths[0].trim()) ?? [];
        return dateText(object, this.at(paths[0]), this.dateFormats[member]);
      }
      case 'type-transaction':
        return characteristic('text') ?? '';
      case 'phone':
        return masked || (characteristic('text') ?? '');
      case 'postpaid-plan':
        return `ID ${this.at(paths[0])} - ${this.at(paths[1])}`;
      case 'money':
        return priceText(
          this.currency,
          masked || identificationText(object, this.at(characteristic('object_property_alt'))),
        );
      default:
        return '';
    }
  }

  /** The label with the value in the place of its first "line". */
  descriptionValue(object: FormObject | undefined): string {
    return (object?.label ?? '').replace('line', () => this.formObjectInfo(object));
  }

  private document(object: FormObject | undefined): string {
    const { nationality, identification_type, identification } = this.result?.customer?.attributes ?? {};
    const type = documentTypeName(this.options, nationality?.value, identification_type?.value);
    return `${type} ${identificationText(object, identification?.value)}`.trim();
  }

  private at(path = ''): string {
    const found: unknown = path && utils.getObjectProperty(this.result, path);
    // In a number the point is the decimal point; in a text three digits behind it would be thousands.
    return String((typeof found === 'number' ? Number(found.toFixed(2)) : found) ?? '');
  }
}
