/*
 * Keeps the store's credit account with the operator: what is available, what is in use, and the
 * list of credits. Other code lends and repays through the exported functions, which change the
 * one account held by world.keep, and the route shows its current state. Amounts and texts carry
 * both a raw and a formatted value, so they are replaced as a pair.
 */
import { data, formatMoney, isoDay, type Area, type Json } from '../answers';
import type { World } from '../world';

const amount = (value: number) => ({ value, formatValue: formatMoney(value) });
const text = (value: string, formatValue = value) => ({ value, formatValue });

/** The store's credits with the operator. */
export function createLoans(): Json {
  return {
    available_credit: amount(8000),
    credit_in_use: amount(0),
    credits: {
      attributes: [
        {
          id_transaction: text('CR-20418'),
          amount: amount(3000),
          status: text('PAGADO', 'Pagado'),
          payment_date: text('12/06/2025'),
        },
      ],
    },
  };
}

export function dateIn(days: number): string {
  const date = new Date();
  // setDate carries over the end of a month: 5 days from 28 June is 3 July.
  date.setDate(date.getDate() + days);
  return isoDay(date).split('-').reverse().join('/');
}

const isPaid = ({ status }: Json) => status.value === 'PAGADO';

/** What the store may borrow now: nothing while a credit is overdue. */
export function borrowable(world: World): number {
  const { available_credit, credits } = world.keep(createLoans);
  return credits.attributes.some(({ status }: Json) => status.value === 'VENCIDO') ? 0 : available_credit.value;
}

/**
 * Moves an amount from available to in use, so their sum stays the same: lending 1000 of 8000
 * leaves 7000 and 1000. A negative value, as repay passes, moves it back.
 */
function use(loans: Json, value: number): void {
  loans.available_credit = amount(loans.available_credit.value - value);
  loans.credit_in_use = amount(loans.credit_in_use.value + value);
}

export function lend(world: World, value: number, dueDate: string, status = text('ACTIVO', 'Activo')): void {
  const loans = world.keep(createLoans);
  const { attributes } = loans.credits;
  // The id uses the length before the push: with one credit in the list the next is CR-20419. Ids
  // stay unique because paid credits are kept in the list.
  attributes.push({
    id_transaction: text(`CR-${20418 + attributes.length}`),
    amount: amount(value),
    status,
    due_date: text(dueDate),
  });
  use(loans, value);
}

/** Pays the chosen credits in their order, as far as the money goes. False when one of them has nothing to pay. */
export function repay(world: World, chosen: Json[], money: number): boolean {
  const loans = world.keep(createLoans);
  const owed = chosen.map(({ id_transaction }) =>
    loans.credits.attributes.find(
      (credit: Json) => credit.id_transaction.value === id_transaction?.value && !isPaid(credit),
    ),
  );
  // All chosen credits are looked up before the first is touched, so a false result leaves the
  // account unchanged.
  if (!owed.every(Boolean)) return false;
  for (const credit of owed) {
    // With 2500 for credits of 2000 and 1000, the first becomes PAGADO and keeps its amount, and
    // the second stays open with 500 left.
    const paid = Math.min(money, credit.amount.value);
    money -= paid;
    use(loans, -paid);
    if (paid < credit.amount.value) credit.amount = amount(credit.amount.value - paid);
    else Object.assign(credit, { status: text('PAGADO', 'Pagado'), payment_date: text(dateIn(0)) });
  }
  return true;
}

export default {
  'GET /reports/loan-history': ({ world }) => data(world.keep(createLoans)),
} satisfies Area;
