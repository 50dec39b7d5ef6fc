/*
 * Turns the list of recovery questions into one form configuration per question, so that a page
 * can show them one after another. Each step copies the shared document, narrows it to a single
 * field and puts the question's own options under that field's name. The first step starts
 * visible; whoever holds the steps moves the `show` flag afterwards.
 */
import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { DynamicFormConfig, findCharacteristic } from '@kit/form/dynamic-form-config';
import { FormOptions } from '@kit/widgets/choice-option';

export interface SecurityQuestionsConfig {
  /** Fields named after a question's id, and the one for all other questions. */
  formObjects: FormObject[];
  forms: {
    title?: FormObject;
    titleCard?: FormObject;
    alertInfo?: FormObject;
    alertError?: FormObject;
    skipValidateStatusUser?: FormObject;
  };
  actions: { confirm?: ConfigAction };
  dataObjects?: FormOptions;
}

export interface RecoveryQuestion {
  id: string;
  name: string;
  optionItems: { value: string }[];
}

export interface QuestionStep {
  id: string;
  name: string;
  /** A form with this question alone. */
  config: DynamicFormConfig;
  /** On screen. */
  show: boolean;
}

export function questionSteps(config: SecurityQuestionsConfig, questions: readonly RecoveryQuestion[]): QuestionStep[] {
  return questions.map(({ id, name, optionItems }, index) => {
    const named = (sought: string) => config.formObjects.find((object) => object.name === sought);
    // A field named after the question's id wins over the general one, which lets the document
    // give a single question its own look.
    const field = named(id) ?? named('default_radio_list');
    if (!field) throw new Error('The document has no field for the question');
    const currency = String(findCharacteristic(field, 'money_question')?.value ?? '');
    const { titleCard } = config.forms;
    // The replacement is case-sensitive and takes the first match: "question de allQuestions"
    // becomes "2 de allQuestions" and then "2 de 2" for the second of two.
    const label = titleCard?.label
      ?.replace('question', String(index + 1))
      .replace('allQuestions', String(questions.length));
    return {
      id,
      name,
      show: index === 0,
      config: {
        ...config,
        formObjects: [{ ...field, label: name }],
        forms: { ...config.forms, titleCard: titleCard && { ...titleCard, label } },
        dataObjects: {
          ...config.dataObjects,
          [field.name!]: optionItems.map(({ value }) => ({ name: value, value: answerOf(value, currency) })),
        },
      },
    };
  });
}

/** An amount is answered as a number. One that reads as none, such as "1,500", or as zero stays a text. */
function answerOf(text: string, currency: string): string | number {
  // With "C$", the text "C$ 500" is cut to "500" and answered as 500. "C$" alone leaves nothing,
  // so the whole text is the answer.
  if (!currency) return text;
  const amount = text.replace(currency, '').trim();
  return Number(amount) || amount || text;
}
