/*
 * Shows sample sales that a search text filters, then rows with icons, arrows and a switch, and a
 * QR card. The search event stores its text in lower case, and the template compares that with
 * each label while it draws the list. The sales themselves are never changed, so clearing the
 * search brings them all back.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { QrCardComponent } from '@kit/qr-card/qr-card.component';
import { RowComponent } from '@kit/row/row.component';
import { SearchComponent } from '@kit/search/search.component';

/** Rows with all that can stand in them, the search above them, and the card of a QR code. */
@Component({
  selector: 'kv-lists-section',
  imports: [IonContent, QrCardComponent, RowComponent, SearchComponent],
  template: `
    <ion-content>
      <main class="kv-page">
        <kv-search placeholder="Busca un nombre" (kvSearch)="searched = $event.toLowerCase()" />
        <div class="kv-list">
          @for (sale of sales; track sale.label) {
            @if (sale.label.toLowerCase().includes(searched)) {
              <kv-row
                [initials]="sale.initials"
                [label]="sale.label"
                [detail]="sale.detail"
                [amount]="sale.amount"
                [badge]="sale.badge"
                [badgeColor]="sale.color"
              />
            }
          }
        </div>
        <div class="kv-list">
          <kv-row icon="assets/icons/lock.svg" label="Cambiar PIN" showArrow />
          <kv-row icon="assets/icons/users.svg" label="Ana Mora" detail="Invitación enviada" badge="Nueva" showArrow />
          <kv-row
            icon="assets/icons/fingerprint.svg"
            label="Entrar con huella"
            [switched]="isOn"
            (click)="isOn = !isOn"
          />
          <kv-row icon="assets/icons/store.svg" label="Pulpería La Esquina" detail="8765 4321" [tappable]="false" />
        </div>
        <kv-qr-card
          text="5e4c9d1a"
          message="Pídele a tu asistente que escanee este código."
          [share]="{ show: true, label: 'Compartir' }"
          [download]="{ show: true, label: 'Descargar', icon: { show: true, url: 'assets/icons/download.svg' } }"
        />
      </main>
    </ion-content>
  `,
})
export class ListsSectionComponent {
  /**
   * Must be kept in lower case, because labels are lowered before the comparison: "GUT" is stored
   * as "gut" and finds "Luis Gutiérrez Castellón". Empty text is part of every label, so all rows
   * show at first.
   */
  protected searched = '';
  /**
   * The row only receives this value; the click handler in the template is what flips it.
   */
  protected isOn = true;
  /**
   * Labels also serve as the track key, so keep them unique. Amounts are finished text, and an
   * entry without a badge passes undefined to the row.
   */
  protected readonly sales = [
    { initials: 'AM', label: 'Ana Mora', detail: 'Recarga · 10:32 AM', amount: 'C$120.00' },
    {
      initials: 'LG',
      label: 'Luis Gutiérrez Castellón',
      detail: 'Paquete · 9:05 AM',
      amount: 'C$1,250.00',
      badge: 'En proceso',
      color: 'highlight',
    },
    {
      initials: 'RP',
      label: 'Rosa Pérez',
      detail: 'Recarga · ayer',
      amount: 'C$50.00',
      badge: 'Fallida',
      color: 'danger',
    },
  ];
}
