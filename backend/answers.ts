import type { World } from './world';
import type { ShopUser } from './state';

/** JSON as it came over the wire; every handler knows the body that it expects. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Json = any;

export interface OutsideCall {
  world: World;
  method: string;
  path: string;
  query: URLSearchParams;
  headers: Record<string, string | string[] | undefined>;
  body: Json;
}

export interface Call extends OutsideCall {
  /** Whose bearer token the call carries. */
  user: ShopUser;
}

export interface Answer {
  status?: number;
  headers?: Record<string, string>;
  /** A text is sent as it is, anything else as JSON. */
  body?: Json;
}

export interface Result {
  status?: string;
  code?: string;
  message?: string;
}

type Handler<C> = (call: C) => Answer | Promise<Answer>;

/** Handlers by method and path, such as "GET /sales/balance". */
export type Area = Record<string, Handler<Call>>;
export type OutsidePages = Record<string, Handler<OutsideCall>>;

function result({ status = 'SUCCESS', code = '000', message = '' }: Result) {
  return { status, code, result_message: { value: message, formattedValue: message } };
}

export function data(value: Json, outcome: Result = {}): Answer {
  return { status: 200, body: { response: { data: value, result: result(outcome) } } };
}

const figures = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** A server value: what to compute with and what to show. */
export const wrapped = (value: Json, formattedValue: Json = String(value ?? ''), more: Json = {}) => ({
  value,
  formattedValue,
  show: true,
  ...more,
});

/** An amount as the backend writes it: "1,500.00". */
export const formatMoney = (amount: number) => figures.format(amount);
export const money = (amount: number, more: Json = {}) => wrapped(amount, formatMoney(amount), more);

// The shop lies where the machine is: every day and hour is that of the machine's own zone, as in the browser.
const dayText = new Intl.DateTimeFormat('en-GB', { day: '2-digit', month: '2-digit', year: 'numeric' });
const timeText = new Intl.DateTimeFormat('en-US', { hour: '2-digit', minute: '2-digit' });

/** A moment's date as the app asks for it: "2026-03-05". */
export const isoDay = (time: Date | string = new Date()) => new Date(time).toLocaleDateString('sv');

/** A moment as the app writes it too: "05/03/2026 - 09:41 AM". */
export function dateAndTime(time: Date | string): string {
  const date = new Date(time);
  return `${dayText.format(date)} - ${timeText.format(date).replace(/\s/, ' ')}`;
}

export function config(value: Json): Answer {
  return { status: 200, body: { response: { config: value, result: result({}) } } };
}

export function refuse(
  httpStatus: number,
  { status = 'ERROR', code = String(httpStatus), message = 'No pudimos completar la operación' }: Result = {},
): Answer {
  return { status: httpStatus, body: { response: { result: result({ status, code, message }) } } };
}

export function redirect(address: string): Answer {
  return { status: 302, headers: { location: address } };
}

/** A page outside the app: the sign-in, a payment, a contract. `body` is markup; escape what came from a request. */
export function page(title: string, body: string): Answer {
  return {
    status: 200,
    headers: { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' },
    body: `<!doctype html>
<html lang="es"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)}</title><style>
*{box-sizing:border-box}body{margin:0;min-height:100vh;display:grid;place-items:center;padding:24px 16px;font:16px/1.5 Inter,system-ui,sans-serif;color:#10243e;background:linear-gradient(#00377d 0 38vh,#eef2f8 38vh)}
main{width:100%;max-width:400px;background:#fff;border-radius:20px;padding:32px 24px;box-shadow:0 12px 40px #00377d2e}
h1{margin:0 0 4px;font-size:24px;line-height:1.25;letter-spacing:-.01em}p{margin:0 0 24px;color:#51637c}form{margin:0}
button,a.button{display:block;width:100%;margin:0 0 12px;padding:14px 20px;border:1px solid #cfd9e6;border-radius:14px;background:#fff;color:inherit;font:inherit;text-align:left;text-decoration:none;cursor:pointer}
button strong{display:block;font-size:17px;color:#00377d}button small{color:#51637c;font-size:14px}
button:hover,button:focus-visible{border-color:#00377d;outline:2px solid #00377d33}button:active{background:#eef4ff}
:is(a,button).main{background:#00377d;border-color:#00377d;color:#fff;text-align:center;font-weight:600}:is(a,button).quiet{text-align:center;border-color:transparent;color:#00377d}
.note{margin:12px 0 0;font-size:13px;text-align:center}
</style></head><body><main>${body}</main></body></html>`,
  };
}

export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
}
