/*
 * Joins the phases of an answer to the forms that show them, and makes one card of each match. The
 * forms lead: their order is the order of the cards, and a phase that no form names yields none.
 * Texts come from the form, money and dates from the phase, and the signs from the module's
 * formatting.
 */
import { FormattingEntry } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { fillWhole } from '@core/format/template';
import { CommissionPhase } from '../report';

/** The form that shows the phase whose money is sure. */
const SUCCESS_FORM = 'phase_1';

export interface CommissionPhaseCard {
  subtitle: { show?: boolean; value?: string };
  comision: CommissionPhase;
  currency?: FormattingEntry;
  /** The sign before what is counted in. */
  plus?: FormattingEntry;
  labelData: { labelChips?: string; labelPhone?: string };
  success: boolean;
  caption: string;
}

/** For each form of a phase, in the document's order, the phases that it names, in the answer's order. */
export function sortData({ forms, formatting }: MappedModule, phases: CommissionPhase[]): CommissionPhaseCard[] {
  return Object.values(forms).flatMap(({ name, label, show, parameters, characteristics }) => {
    // Just the first parameter is read, whatever its key. The comparison below is strict, so the
    // number 1 doesn't match the text "1", and a form with an empty or missing id gets no cards.
    const id: unknown = parameters?.[0]?.value;
    const characteristic = (key: string) => characteristics?.find((entry) => entry.key === key)?.value;
    return phases
      .filter(({ phase_id }) => id && phase_id?.value === id)
      .map((phase) => ({
        subtitle: { show, value: label },
        comision: phase,
        currency: formatting['display_currency'],
        plus: formatting['display_plus'],
        labelData: { labelChips: characteristic('label_chips'), labelPhone: characteristic('label_phone') },
        success: name === SUCCESS_FORM,
        caption: replaceDate(characteristic('message_caption'), phase),
      }));
  });
}

/**
 * Offers the phase's dates for the marks in the caption. As the spec shows, a mark is filled once,
 * and a caption that uses a date the phase lacks comes back empty rather than with a gap.
 */
function replaceDate(caption: string | undefined, phase: CommissionPhase): string {
  return fillWhole(caption, {
    '{start}': phase.start_date?.formattedValue,
    '{payment_start_date}': phase.payment_start_date?.formattedValue,
    '{payment_end_date}': phase.payment_end_date?.formattedValue,
    '{current_month}': phase.activations_month?.formattedValue,
    '{next_month}': phase.next_activations_month?.formattedValue,
  });
}
