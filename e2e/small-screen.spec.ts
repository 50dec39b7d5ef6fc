/*
 * Checks that amounts, fields and main buttons stay visible on a narrow phone, with enlarged text
 * and above a keyboard. Some tests ask whether an element lies in the viewport, through `inSight`;
 * others measure in the page how far a text sticks out or over how many lines it runs. Styles are
 * added after the sign-in, because loading a page would drop them. A smaller viewport height takes
 * the place of the keyboard.
 */
import type { Locator, Page } from '@playwright/test';
import { dateIn, lend } from '../backend/areas/loans';
import { expect, test } from './fixtures';
import { arrangeFlow, identify, openStep, startActivation } from './pages/journey';
import { carousel } from './pages/offers';
import { balance, bestTopUp, catalog, checkout, confirmSale, customerNumber, ticket } from './pages/sale';

test.use({ viewport: { width: 360, height: 640 } });

/** Without scrolling, and none of it cut. */
async function inSight(...parts: Locator[]): Promise<void> {
  // A ratio of 1 asks for the whole area of the element. The check does not scroll by itself,
  // though a click before it may have done so.
  for (const part of parts) await expect(part).toBeInViewport({ ratio: 1 });
}

const button = (page: Page, name: string) => page.getByRole('button', { name });

test('a small phone shows amounts and main buttons of a sale and of a cash-in', async ({ page, world, signIn }) => {
  // Set before the sign-in, so that the first balance on screen is already this long one.
  world.state.balance = 1_234_567.89;
  await signIn();
  await customerNumber(page).fill('88887777');
  await inSight(balance(page).getByText('C$1,234,567.89'), customerNumber(page), bestTopUp(page, 'C$50.00'));
  await button(page, 'Ver todas').click();
  await inSight(catalog(page).getByRole('button', { name: 'C$500.00' }));
  await catalog(page).getByRole('button', { name: 'C$50.00' }).click();
  await inSight(checkout(page).getByText('C$50.00'), confirmSale(page));
  await confirmSale(page).click();
  await inSight(ticket(page).getByText('C$50.00'), button(page, 'VOLVER A INICIO'));
  await button(page, 'VOLVER A INICIO').click();

  await button(page, 'Comprar saldo').first().click();
  await inSight(button(page, 'C$200.00'), button(page, 'C$5,000.00'));
});

test('little balance leaves the top-ups in sight', async ({ page, world, signIn }) => {
  world.state.balance = 60;
  await signIn();
  await expect(page.getByText('Tu saldo es menor')).toBeVisible();
  // The card may lose a tenth of its area at the edge, but the price on it must be seen whole.
  await expect(bestTopUp(page, 'C$50.00')).toBeInViewport({ ratio: 0.9 });
  await inSight(bestTopUp(page, 'C$50.00').getByText('C$50.00'));
});

test('amounts stay inside their cards with a font half as large again', async ({ page, world, signIn }) => {
  lend(world, 147_500, dateIn(0), { value: 'VENCE HOY', formatValue: 'Vence hoy' });
  await signIn();
  await page.addStyleTag({ content: '.kv-price { font-size: 30px !important; }' });
  await carousel(page).locator('kv-loans-banner').getByRole('button').click();
  const credits = page.locator('kv-loans-history');
  await expect(credits.getByText('C$ 147,500.00').first()).toBeVisible();
  // For each `kv-fit`, how many pixels its content reaches past its right edge: content ending at
  // 212 in a place ending at 210 gives 2 and fails, while 1 is let pass for rounding. The wait for
  // the amount comes first, since the maximum of no places at all is -Infinity, which would pass.
  // Polling leaves the content time to settle.
  const overflow = () =>
    credits.evaluate((screen) =>
      [...screen.querySelectorAll('kv-fit')].map((place) =>
        Math.round(place.firstElementChild!.getBoundingClientRect().right - place.getBoundingClientRect().right),
      ),
    );
  await expect.poll(async () => Math.max(...(await overflow()))).toBeLessThanOrEqual(1);
});

/** What a phone does whose owner has set the text half as large again. */
const enlargeText = (page: Page) =>
  page.addStyleTag({ content: 'html, html * { -webkit-text-size-adjust: 150% !important }' });

test('with text half as large again a SIM number is seen whole, and an offer can be declined', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['resource_eligibility']);
  await signIn();
  await enlargeText(page);
  await page.setViewportSize({ width: 360, height: 520 });
  await customerNumber(page).fill('88451231');
  await page.locator('kv-best-selling-packages').getByText('1.5 GB').click();
  const decline = button(page, 'Seguir con mi paquete');
  // The button may start below the edge of the 520 pixels; what counts is that scrolling can bring
  // it into view whole.
  await decline.scrollIntoViewIfNeeded();
  await inSight(decline);
  await decline.click();
  // The checkout has to be closed before the menu behind it can be used.
  await checkout(page).getByRole('button', { name: 'Volver' }).click();

  await startActivation(page);
  const digits = page.locator('#resource_code input');
  await digits.fill('12345678901234');
  // `scrollWidth` is the width of the text and `clientWidth` that of the field, so a difference
  // above 0 means that digits are cut off.
  expect(await digits.evaluate((field) => field.scrollWidth - field.clientWidth)).toBeLessThanOrEqual(0);
});

test('a step keeps its field and its button in sight above the keyboard', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['customer_identity', 'confirmation']);
  await signIn();
  await startActivation(page);
  const surname = openStep(page).getByRole('textbox', { name: 'Apellidos' });
  await surname.click();
  // Taking 260 of the 640 pixels leaves the room that remains above an open keyboard. The field is
  // clicked before, so it has the focus when the space shrinks.
  await page.setViewportSize({ width: 360, height: 380 });
  await surname.scrollIntoViewIfNeeded();
  await inSight(surname, button(page, 'Continuar'));
  await page.setViewportSize({ width: 360, height: 640 });
  await identify(page, '0011503900012K');
  await inSight(page.getByText('El cliente confirma'), button(page, 'CONFIRMAR ACTIVACIÓN'));
});

test('in a larger font the reports keep phone numbers and hours whole', async ({ page, signIn }) => {
  await signIn();
  await page.locator('ion-tab-bar').getByText('Reportes').click();
  await page.addStyleTag({ content: 'kv-hour-rows .title { font-size: 21px } kv-hour-rows h3 { font-size: 17px }' });
  // Only titles that are a whole phone number count, such as 8845-1209; other titles may wrap.
  const numbers = page.locator('kv-hour-rows .what .title').filter({ hasText: /^\d{4}-\d{4}$/ });
  await expect(numbers.first()).toBeVisible();
  const lines = (texts: Element[]) =>
    texts.map((text) => {
      // A range over the text yields a rectangle for each piece of a line. Distinct tops are then
      // lines: 100.2 and 100.4 both round to 100 and count as one, 100 and 121 as two. The
      // function runs in the browser, so it can use nothing from outside itself.
      const range = document.createRange();
      range.selectNodeContents(text);
      return new Set([...range.getClientRects()].map(({ top }) => Math.round(top))).size;
    });
  // As sets, the results say that each number takes one line and each heading two. With no element
  // found the set would be empty and the check would fail.
  expect(new Set(await numbers.evaluateAll(lines))).toEqual(new Set([1]));
  expect(new Set(await page.locator('kv-hour-rows h3').evaluateAll(lines))).toEqual(new Set([2]));
});
