import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { BrazeService } from '@core/analytics/braze.service';
import { NotificationCenterService } from '@kit/title-header/notification-center.service';
import { NotificationCenterPage } from './notification-center.page';

describe('NotificationCenterPage', () => {
  // Must come before the component is created, so that the timer it sets is a simulated one.
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it('reports each tapped card and shows the empty state once all are closed', async () => {
    const track = vi.fn();
    const message = { show: true, show_label: true, label: 'No tienes notificaciones' };
    const showContentCardsWeb = async (container: Element) => {
      const card = '<div class="ab-card"><button class="ab-close-button"></button></div>';
      container.innerHTML = card + card;
      // As the SDK does: closing a card isn't a tap on it.
      container
        .querySelectorAll('button')
        .forEach((b) => b.addEventListener('click', (event) => event.stopPropagation()));
      // The page matches names to drawn cards by place: 'a' belongs to the first card, 'b' to the
      // second.
      return [{ id: 'a' }, { id: 'b' }];
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: ModalController, useValue: {} },
        { provide: AnalyticsService, useValue: { track, pageOrScreen: vi.fn() } },
        { provide: BrazeService, useValue: { showContentCardsWeb } },
        {
          provide: NotificationCenterService,
          useValue: { getConfig: async () => ({ actions: {}, form: { notificationMessage: message } }) },
        },
      ],
    });
    const fixture = TestBed.createComponent(NotificationCenterPage);
    fixture.autoDetectChanges();
    const element: HTMLElement = fixture.nativeElement;
    // The async variant also lets promises settle, which the page needs before it sets its 500 ms
    // timer.
    await vi.advanceTimersByTimeAsync(500);
    expect(element.textContent).not.toContain(message.label);

    for (const button of element.querySelectorAll<HTMLElement>('.ab-close-button')) button.click();
    await fixture.whenStable();
    expect(
      track.mock.calls.map(([event, { promotion_id, promotion_position }]) => [
        event,
        promotion_id,
        promotion_position,
      ]),
    ).toEqual([
      ['Promotion Clicked', 'a', 1],
      ['Promotion Clicked', 'b', 2],
    ]);
    expect(element.textContent).toContain(message.label);
    // The closed cards stay in the document; it is their container that gets hidden.
    expect(element.querySelector('.ab-card')?.parentElement?.hidden).toBe(true);
  });
});
