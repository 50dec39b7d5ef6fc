/*
 * Follows offers, credit banners and marketing cards through the carousel and the checkout, and
 * checks what is sold, asked for and reported. What the world recommends depends on the customer
 * number, so changing the last digit of a number changes the expected offers. Many tests are about
 * timing: an answer is held back with world.next, the user moves on, and the late answer must do
 * no harm. Settings, roles, cards and credits are arranged before signIn, and the sales and calls
 * kept by the world show afterwards what really happened.
 */
import { refuse } from '../backend/answers';
import { createLoans } from '../backend/areas/loans';
import { analyticsEvents, analyticsSettings } from '../backend/outside/analytics';
import { card, createCards, marketing } from '../backend/outside/marketing';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { carousel, offers, offerSheet, slides } from './pages/offers';
import { tab } from './pages/tab-bar';
import {
  bestPackages,
  catalog,
  checkout,
  confirmSale,
  customerNumber,
  openScreens,
  receiver,
  ticket,
} from './pages/sale';

const RECOMMENDED = 'GET /sales/product/recommended';
const loansBanner = 'kv-loans-banner';

/** The events of one promotion kind that analytics got. */
const promotionEvents = (world: World, label: string) =>
  analyticsEvents(world)
    .filter(({ properties }) => properties['product_label'] === label)
    .map(({ event, properties }) => `${event} ${properties['promotion_position'] ?? ''}`.trim());

test('a complete number brings its offers to the front, and only its own', async ({ page, world, signIn }) => {
  await signIn();
  await expect(slides(page).first()).toBeInViewport();
  const number = customerNumber(page);
  // The ending 1 brings three offers. Further down 5 brings two, and 9 and 3 bring one each, so
  // the list shows to which number it belongs.
  await number.fill('88451231');
  await expect(offers(page)).toHaveCount(3);
  await expect(offers(page).first()).toContainText('Internet 8 GB por C$130.00');
  await expect(offers(page).first()).toBeInViewport();
  const erase = async () => {
    // A complete number leaves the keyboard.
    await expect(number).not.toBeFocused();
    await number.press('End');
    await number.press('Backspace');
  };
  await erase();
  await expect(offers(page)).toHaveCount(0);

  // The answer for one number comes when the next is already there.
  const slow = world.next(RECOMMENDED, { hold: true });
  await number.pressSequentially('5');
  await slow.arrived;
  await erase();
  await number.pressSequentially('9');
  await expect(offers(page)).toHaveText([/Internet 20 GB/]);
  // The held answer for the number ending in 5 is let go after the one for 9 has been shown.
  // Entering 5 again must then give the two offers of that number, untouched by the crossing of
  // the two answers.
  slow.release();
  await erase();
  await number.pressSequentially('5');
  await expect(offers(page)).toHaveText([/Recarga de C\$50.00/, /Redes 7 días/]);

  // A failed search is no obstacle to the next one.
  world.next(RECOMMENDED, { status: 500 });
  await erase();
  await number.pressSequentially('3');
  // The numbers ending in 1, 5, 9, 5 and 3 have been asked for, five calls in all; the second 5
  // asks anew. Waiting for the fifth call ensures that the empty list below comes after the failed
  // search was sent and not before it.
  await expect.poll(() => world.calls(RECOMMENDED).length).toBe(5);
  await expect(offers(page)).toHaveCount(0);
  await erase();
  await number.pressSequentially('3');
  await expect(offers(page)).toHaveText([/Todo en uno quincenal/]);
});

test('offers that come while another tab is open are there on the way back', async ({ page, world, signIn }) => {
  await signIn();
  await expect(slides(page)).toHaveCount(3);
  const late = world.next(RECOMMENDED, { hold: true });
  await customerNumber(page).fill('88451231');
  await late.arrived;
  // The carousel is moved to its far end before the offers arrive, so that finding the first offer
  // in view later proves that they were brought to the front.
  await slides(page).last().scrollIntoViewIfNeeded();
  await expect(slides(page).last()).toBeInViewport();
  await tab(page, 'Reportes').click();
  await expect(carousel(page)).toBeHidden();
  late.release();
  await expect(offers(page)).toHaveCount(3);
  // Leaves the carousel time to deal with the new offers while it is hidden, when it cannot be
  // measured or scrolled. Only then does the way back test what it should.
  await page.waitForTimeout(300);
  await tab(page, 'Ventas').click();
  await expect(offers(page).first()).toBeInViewport();
  await expect(carousel(page).locator('.bullets .active')).toHaveCount(1);
});

test('an offer is sold from the carousel', async ({ page, world, signIn }) => {
  await signIn();
  await customerNumber(page).fill('88451231');
  await offers(page).first().getByRole('button').click();
  await expect(checkout(page)).toContainText('Internet 8 GB');
  await confirmSale(page).click();
  await expect(ticket(page)).toBeVisible();
  expect(world.state.sales).toMatchObject([{ phone: '88451231', name: 'Internet 8 GB', price: 130 }]);
  // It was an offer already: nothing better was asked for.
  expect(world.calls(RECOMMENDED).filter(({ query }) => query['product_id'])).toEqual([]);
});

test('a better package that is accepted leads to one sale', async ({ page, world, signIn }) => {
  await signIn();
  await bestPackages(page).getByText('1.5 GB').click();
  await receiver(page).fill('88451231');
  await offerSheet(page).getByRole('button', { name: 'Vender esta oferta' }).click();
  await expect(ticket(page)).toBeVisible();
  // The sale is of the accepted 8 GB, not of the 1.5 GB package that was opened first, and the
  // list of one entry excludes a second sale.
  expect(world.state.sales).toMatchObject([{ phone: '88451231', name: 'Internet 8 GB' }]);
});

test('a double tap that declines a better package does not confirm the first one beneath', async ({
  page,
  world,
  signIn,
}) => {
  await signIn();
  await bestPackages(page).getByText('1.5 GB').click();
  await receiver(page).fill('88451231');
  const decline = offerSheet(page).getByRole('button', { name: 'Seguir con mi paquete' });
  // A trial waits until the button is visible and stands still, but does not click. The place
  // measured next would be wrong if the sheet were still moving.
  await decline.click({ trial: true });
  const { x, y, width, height } = (await decline.boundingBox())!;
  const place = { clientX: x + width / 2, clientY: y + height / 2 };
  // Taps a point on the screen, not an element. Once the sheet is gone, the same call hits
  // whatever lies beneath, which is what the last step needs.
  const tap = () => page.touchscreen.tap(place.clientX, place.clientY);
  // The second half comes from within the page, since a busy machine's would come too late for one.
  await page.evaluate((at) => {
    // Looks up the element at the moment of the click, 50 milliseconds after the sheet has gone,
    // just as a real second tap would land on whatever is on top by then. The event bubbles and
    // crosses shadow roots, so that components hear it as they hear a real one.
    const secondHalf = () => {
      const click = new MouseEvent('click', { bubbles: true, composed: true, detail: 1, ...at });
      document.elementFromPoint(at.clientX, at.clientY)?.dispatchEvent(click);
    };
    document.addEventListener('ionModalDidDismiss', () => setTimeout(secondHalf, 50), { once: true });
  }, place);
  await tap();
  await expect(offerSheet(page)).toHaveCount(0);
  // Like a retailer, who looks before the next tap.
  await page.waitForTimeout(700);
  expect(world.calls('POST /sales/product')).toHaveLength(0);
  // The same point now sells the package chosen at first. This also shows that the confirm button
  // really lies there, so the missing sale above was not a tap into nothing.
  await tap();
  await expect(ticket(page)).toBeVisible();
  expect(world.state.sales).toMatchObject([{ phone: '88451231', name: 'Todo en uno diario' }]);
});

test('after a failed sale, home leaves no checkout open, however many lay over each other', async ({
  page,
  world,
  signIn,
}) => {
  // With the sheet off, and the promotions given the roles that may see offers, the better offer
  // stands in the checkout beside the product. There it can be tapped, which lays a second
  // checkout over the first.
  const [promotions, sheet] = world.document('/sales-detail/configuration');
  sheet.enabled = false;
  const isOffers = ({ menuName }: { menuName: string }) => menuName === 'nbo_offers';
  promotions.roles = world.document('/sales/configuration').find(isOffers).roles;
  await signIn();
  await customerNumber(page).fill('88451231');
  await bestPackages(page).getByText('1.5 GB').click();
  // From the offer beside the product to another product.
  await checkout(page).locator('kv-next-best-offer').first().click();
  await expect(checkout(page)).toHaveCount(2);
  await checkout(page).last().getByRole('button', { name: 'Cambiar producto' }).click();
  // Changing the product closes the upper checkout only. Choosing another one in the catalog lays
  // a new checkout over the one that stayed, so there are two again when the sale fails.
  await expect(checkout(page)).toHaveCount(1);
  await catalog(page).locator('.package').first().click();
  await expect(checkout(page)).toHaveCount(2);
  // Prepared just before the confirmation, so that it is this sale that gets refused with 409.
  world.next('POST /sales/product', refuse(409, { message: 'No se pudo vender' }));
  // Of the upper one, which may still be loading, not of the one beneath.
  await checkout(page).last().getByRole('button', { name: 'Confirmar venta' }).click();
  await page.getByText('IR AL INICIO').click();
  // Going home has to clear both checkouts. Closing just the upper one would leave the first
  // product open.
  await expect(openScreens(page)).toHaveCount(0);
});

test("a checkout never proposes another customer's package", async ({ page, world, signIn }) => {
  await signIn();
  await bestPackages(page).getByText('1.5 GB').click();
  // The carousel beneath asks at the same moment.
  const late = world.next(RECOMMENDED, { hold: true, times: Infinity });
  // Only the checkout sends the product it wants to better, so product_id tells its requests from
  // those of the carousel.
  const forCheckout = () => world.calls(RECOMMENDED).filter(({ query }) => query['product_id']);
  await receiver(page).fill('88451231');
  await expect.poll(() => forCheckout().length).toBe(1);
  // The number changes while the answer for the first one is still held. After the release the
  // sheet must show Internet 20 GB, the offer for the ending 9, and not Internet 8 GB, which
  // belongs to the ending 1.
  await receiver(page).fill('88451239');
  late.release();
  await expect(offerSheet(page)).toContainText('Internet 20 GB');
  expect(forCheckout().at(-1)?.query['customer_msisdn']).toBe('88451239');
});

test('a sale confirmed while an offer is on its way up leaves no offer behind', async ({ page, world, signIn }) => {
  await signIn();
  await bestPackages(page).getByText('1.5 GB').click();
  await receiver(page).fill('88451231');
  // Attached means that the sheet is in the page but perhaps not yet visible, the very moment in
  // which the sale is confirmed. Waiting until it is visible would miss that moment.
  await offerSheet(page).waitFor({ state: 'attached' });
  // The sheet may lie over the button by now.
  await checkout(page).locator('.confirm').dispatchEvent('click');
  await expect(ticket(page)).toBeVisible();
  await expect(offerSheet(page)).toHaveCount(0);
  expect(world.state.sales).toMatchObject([{ name: 'Todo en uno diario' }]);
});

const credit = (state: string, value: number) => ({
  id_transaction: { value: `CR-${value}` },
  amount: { value, formatValue: value.toFixed(2) },
  status: { value: state },
});
// Each entry becomes a test of its own. The credits decide the text, the screen that a tap opens
// and the label that analytics gets: none gives the offer to borrow, one due today and overdue
// ones lead to the history.
for (const { state, credits, text, screen, label } of [
  {
    state: 'available',
    credits: [],
    text: /Pide hasta C\$8,000.00.*Disponible/,
    screen: 'kv-cash-in-credit-loan',
    label: 'Credit_available',
  },
  {
    state: 'due today',
    credits: [credit('Vence hoy', 750)],
    text: /Paga hoy C\$750.00.*Vence hoy/,
    screen: 'kv-loans-history',
    label: 'Credit_pending',
  },
  {
    state: 'overdue',
    credits: [credit('VENCIDO', 1000.1), credit('VENCIDO', 0.2)],
    text: /Debes C\$1,000\.30Vencido/,
    screen: 'kv-loans-history',
    label: 'Credit_overdue',
  },
]) {
  test(`the credit banner tells of credit that is ${state}`, async ({ page, world, signIn }) => {
    world.settings['mixpanel'] = analyticsSettings(world);
    world.keep(createLoans).credits.attributes = credits;
    await signIn();
    const banner = carousel(page).locator(loansBanner);
    await expect(banner).toHaveText(text);
    await banner.getByRole('button').click();
    await expect(page.locator(screen)).toBeVisible();
    await expect.poll(() => promotionEvents(world, label)).toContain('Promotion Clicked');
  });
}

test('an assistant sees offers, but nothing of the store credit', async ({ page, world, signIn }) => {
  await signIn('Asistente');
  await customerNumber(page).fill('88451233');
  await expect(offers(page)).toHaveCount(1);
  // The one slide is the offer, which leaves no room for a credit banner. The check below goes
  // further: the loan history is not even asked for.
  await expect(slides(page)).toHaveCount(1);
  expect(world.calls('GET /reports/loan-history')).toHaveLength(0);
});

test('marketing cards stand in their places and report view and tap', async ({ page, world, signIn }) => {
  world.settings = { braze: marketing(world), mixpanel: analyticsSettings(world) };
  // Two cards, of which only the first is meant for the sales page. The second must stay out of
  // the carousel, and the notification center, opened later, shows one card as well.
  world
    .keep(createCards)
    .push(
      card(world, 'contest', { destination_name: 'sales_page', type: 'both', campaign_name: 'Concurso' }),
      card(world, 'activations-only', { destination_name: 'activation_page', type: 'page' }),
    );
  const reported = (name: string) =>
    world
      .calls('POST /api/v3/data/')
      .flatMap(({ body }) => (body.events ?? []).filter((event: { name: string }) => event.name === name));
  await signIn();
  const cards = carousel(page).locator('kv-content-card-banner');
  await expect(cards).toHaveCount(1);
  await expect.poll(() => promotionEvents(world, 'home_content_card')).toContain('Promotion Viewed 1');

  // The wait for the new window starts together with the tap; started after it, it could miss a
  // window that opens at once.
  const [opened] = await Promise.all([page.waitForEvent('popup'), cards.getByRole('button').click()]);
  await expect(opened).toHaveURL(`${world.outside}/marketing/contest`);
  await opened.close();
  await expect.poll(() => promotionEvents(world, 'home_content_card')).toContain('Promotion Clicked 1');

  await page.getByRole('button', { name: 'Notificaciones' }).click();
  await expect(page.locator('kv-notification-center .ab-card')).toHaveCount(1);

  // The marketing service's client sends its reports every few seconds.
  await expect.poll(() => reported('cci').length, { timeout: 20_000 }).toBeGreaterThan(0);
  await expect.poll(() => reported('ccc').length, { timeout: 20_000 }).toBeGreaterThan(0);
});

test('the carousel moves on by itself, but not under a finger, nor unseen, nor where motion disturbs', async ({
  page,
  world,
  signIn,
}) => {
  // Turns of one second keep the test short. The waits of 2 and 2.5 seconds below are measured
  // against this value, so a slower rotation would make standing still prove nothing.
  for (const area of ['promotions', 'nbo']) {
    const { formatting } = world.document(`/sales/${area}/configuration`);
    formatting.find(({ key }: { key: string }) => key === 'slide_rotation_time_secs').value = '1';
  }
  await signIn();
  await expect(slides(page)).toHaveCount(3);
  const position = () =>
    carousel(page)
      .locator('.track')
      .evaluate((track) => Math.round(track.scrollLeft));
  // Compares with before, which is declared below but set by the time this first runs. It does not
  // renew that value; stays does, so a call of moves after stays starts from the place where the
  // carousel stood still.
  const moves = () => expect.poll(async () => (await position()) !== before).toBe(true);
  const stays = async () => {
    // The move that is due may still be made.
    await page.waitForTimeout(2000);
    before = await position();
    // More than two turns of one second, so a carousel that still rotates would have moved by now.
    await page.waitForTimeout(2500);
    expect(await position()).toBe(before);
  };
  let before = await position();
  await moves();

  // A finger that stays down needs the browser's own protocol, as an ordinary tap lifts it at
  // once. This works in Chromium only.
  const touches = await page.context().newCDPSession(page);
  const box = (await carousel(page).boundingBox())!;
  const point = { x: box.x + box.width / 2, y: box.y + 60 };
  await touches.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] });
  await stays();
  // Cancelling ends the touch without completing a tap, so the slide under the finger is not
  // opened and the carousel can go on.
  await touches.send('Input.dispatchTouchEvent', { type: 'touchCancel', touchPoints: [] });
  await moves();

  // The checkout covers the carousel, which has to rest while nobody sees it and go on once the
  // checkout is closed.
  await bestPackages(page).getByText('1.5 GB').click();
  await expect(confirmSale(page)).toBeVisible();
  await stays();
  await checkout(page).getByRole('button', { name: 'Volver' }).click();
  await moves();

  // Switched while the app is running, so the carousel must heed the wish for less motion without
  // a reload.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await stays();
});
