/*
 * Lists every kind of notice as a button and opens the chosen one through the alert, toast or
 * shared service. Each entry pairs a name with a function, so the template needs no case for each
 * kind. The modal entries go through one helper that supplies the buttons and presents the result.
 * Badges, a select and a skeleton follow as plain samples.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { SharedService } from '@core/feedback/shared.service';
import { AlertButton } from '@kit/alerts/alert-options';
import { AlertService } from '@kit/alerts/alert.service';
import { BadgeComponent } from '@kit/badge/badge.component';
import { SelectComponent } from '@kit/select/select.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { ToastService } from '@kit/toast/toast.service';

/**
 * Mixes bold text with an image whose error handler would change the page title, so the title
 * shows whether that handler ran. The alert, the sheet and the plain toast each receive it.
 */
const marked =
  'Tienes un <b>cupón</b> de C$50<img src="assets/icons/none" hidden onerror="document.title = \'unsafe\'">';

/** Alerts, toasts and overlays, and the small widgets. */
const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

@Component({
  selector: 'kv-notices-section',
  imports: [BadgeComponent, IonButton, IonContent, SelectComponent, SkeletonComponent],
  template: `
    <ion-content>
      <main class="kv-page">
        @for (notice of notices; track notice.name) {
          <ion-button fill="outline" (click)="notice.open()">{{ notice.name }}</ion-button>
        }
        <div>
          @for (color of ['success', 'warning', 'danger', 'highlight', 'tertiary']; track color) {
            <kv-badge [color]="color">{{ color }}</kv-badge>
          }
        </div>
        <kv-select [options]="stores" [value]="2" />
        <kv-skeleton height="60px" />
      </main>
    </ion-content>
  `,
})
export class NoticesSectionComponent {
  /**
   * The values are numbers, as is the 2 that the template passes to the select.
   */
  protected readonly stores = [
    { name: 'Pulpería La Esquina', value: 1, icon: 'assets/icons/store.svg' },
    { name: 'Librería Central', value: 2, icon: 'assets/icons/store.svg' },
  ];

  /**
   * Names are the track key and must stay unique. The functions use services that are declared
   * further down, which works because they run on a click, after all fields are set.
   */
  protected readonly notices: { name: string; open: () => Promise<unknown> }[] = [
    {
      name: 'Alerta',
      // The helper hands over the buttons, and the callback adds only what is particular to this
      // kind of alert.
      open: () =>
        this.alert((buttons) =>
          this.alertService.create({
            icon: 'assets/icons/store.svg',
            message: marked,
            description: 'Encontramos otro punto de venta a tu nombre.',
            descriptionItems: ['8765 4321'],
            buttons,
          }),
        ),
    },
    {
      name: 'Alerta con imagen',
      open: () =>
        this.alert((buttons) =>
          this.alertService.createWithImage({
            image: 'assets/img/association.jpg',
            message: '¿El punto de venta 8765 4321 también es tuyo?',
            description: 'Vincúlalo para vender con un solo inicio de sesión.',
            buttons,
          }),
        ),
    },
    {
      name: 'Hoja',
      // Sheets take each text as an object with a label and a show flag, unlike the plain strings
      // of the two alerts above.
      open: () =>
        this.alert((buttons) =>
          this.alertService.createSheet({
            icon: { icon: { url: 'assets/icons/gift.svg', show: true } },
            message: { show: true, label: marked },
            description: { show: true, label: 'Úsalo en la próxima activación.' },
            buttons,
          }),
        ),
    },
    {
      name: 'Error a pantalla completa',
      open: () =>
        this.alert((buttons) =>
          this.alertService.createFullscreenError({
            icon: { icon: { url: 'assets/icons/failure.svg', show: true } },
            message: { show: true, label: 'No pudimos validar la cédula' },
            description: { show: true, label: 'Revisa que la foto se lea bien.' },
            buttons,
          }),
        ),
    },
    {
      name: 'Aviso con acción',
      open: async () => {
        // The handler refers to the toast it belongs to. That works because a press comes after
        // create has resolved and the constant is set.
        const toast = await this.toastService.create({
          type: 'warning',
          message: 'Tu saldo está bajo.',
          buttons: [{ text: 'COMPRAR SALDO', handler: () => toast.dismiss() }],
        });
        await toast.present();
      },
    },
    {
      name: 'Aviso',
      open: () => this.sharedService.presentToast({ type: 'info', message: marked, showIcon: true }),
    },
    {
      name: 'Espera',
      // Passes a function rather than a running promise, so the service decides when the two
      // seconds begin.
      open: () => this.sharedService.whileLoading(() => pause(2000)),
    },
    {
      name: 'Espera con texto',
      // The same wait, with a text as the second argument.
      open: () => this.sharedService.whileLoading(() => pause(2000), 'Estamos procesando tu activación'),
    },
  ];

  private readonly alertService = inject(AlertService);
  private readonly sharedService = inject(SharedService);
  private readonly toastService = inject(ToastService);

  private async alert(create: (buttons: AlertButton[]) => Promise<HTMLIonModalElement>): Promise<void> {
    // The first button closes the modal through the constant that is still being assigned here, so
    // a handler must not run before create resolves. The second does nothing in its own handler.
    const modal = await create([
      { text: 'Aceptar', handler: () => modal.dismiss() },
      { text: 'Nada', fill: 'clear', handler: () => undefined },
    ]);
    // Creating a modal doesn't show it. The wait ends once it is presented, not when the user
    // closes it.
    await modal.present();
  }
}
