import type { Locator, Page } from '@playwright/test';

/** A configured form, as a retailer finds his way in it: by the names of its fields. */
export class FormPage {
  readonly submit: Locator;

  constructor(private readonly page: Page) {
    this.submit = page.locator('#btn-submitForm').getByRole('button');
  }

  /** A text field. */
  field(label: string): Locator {
    return this.page.getByRole('textbox', { name: label });
  }

  /** A field with a list or a calendar. */
  list(label: string): Locator {
    return this.page.locator('kv-select-form, kv-select-input-form, kv-calendar-form').filter({
      has: this.page.locator(`[aria-label^="${label}"]`),
    });
  }

  async choose(label: string, option: string): Promise<void> {
    await this.list(label).locator('.field').click();
    await this.page.getByRole('option', { name: option, exact: true }).click();
  }

  /** The current month's days in the open calendar, which holds the months around it too. */
  async days(): Promise<Locator> {
    const month = await this.page.evaluate(() => new Date().getMonth() + 1);
    return this.page.locator(`ion-datetime .calendar-day[data-month="${month}"]:not(.calendar-day-adjacent-day)`);
  }

  /** Takes the room of the phone's keyboard until the field is left, as on a real one. */
  async openKeyboard(): Promise<void> {
    const { width, height } = this.page.viewportSize()!;
    await this.page.setViewportSize({ width, height: height - 300 });
    await this.page.exposeFunction('closeKeyboard', () => this.page.setViewportSize({ width, height }));
    await this.page.evaluate('addEventListener("focusout", () => closeKeyboard(), { once: true })');
  }

  /** A finger's tap, which lasts a moment: the button may come alive under it. */
  async tapSubmit(): Promise<void> {
    const box = await this.submit.boundingBox();
    if (!box) throw new Error('The form has no button');
    const finger = await this.page.context().newCDPSession(this.page);
    const touchPoints = [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }];
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
    await this.page.waitForTimeout(100);
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  }

  /** What the page shows of the last submission. */
  async submitted(times = 1): Promise<Record<string, unknown> & { dataForm: Record<string, unknown> }> {
    await this.page.getByText(`Envíos: ${times}`, { exact: true }).waitFor();
    return JSON.parse(await this.page.locator('pre').innerText());
  }
}
