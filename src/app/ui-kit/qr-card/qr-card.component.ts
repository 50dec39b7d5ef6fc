/*
 * Shows a QR code, given as a finished picture or drawn here from a text, and exports it as a PNG.
 * A change of either input sets the base64 picture, from which the template chooses between the
 * image, a failure text and a skeleton. The export buttons stay disabled until that picture
 * exists. A tap announces the export first, then hands the picture to sharing or saving.
 */
import {
  Component,
  EventEmitter,
  Input,
  OnChanges,
  Output,
  SimpleChanges,
  booleanAttribute,
  inject,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { ConfigAction } from '@core/config/configuration-document';
import { savePng, sharePng } from '@core/device/file-export';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { OneAtATime } from '@core/one-at-a-time';
import { script } from '@core/scripts';
import { IconComponent } from '@kit/icon/icon.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';

export type QrExport = 'share' | 'download';

/**
 * A QR code that somebody else scans, or gets as a picture: a phone shares it, a browser downloads it.
 *
 *     <kv-qr-card [text]="invitation" message="…" [share]="actions.share" [download]="actions.download" />
 *
 * Its content stands above the code.
 */
@Component({
  selector: 'kv-qr-card',
  imports: [IconComponent, IonButton, SkeletonComponent],
  template: `
    <ng-content />
    @if (message) {
      <p class="body">{{ message }}</p>
    }
    <div class="code">
      @if (picture) {
        <img class="kv-fade-in" [alt]="name" [src]="'data:image/png;base64,' + picture" />
      } @else if (problem || failed) {
        <p class="body-2" role="alert">{{ problem || 'No pudimos mostrar el código. Vuelve e intenta de nuevo.' }}</p>
      } @else {
        <kv-skeleton height="240px" width="240px" />
      }
    </div>
    <div class="exports">
      @for (way of ways; track way.name) {
        <ion-button fill="clear" [disabled]="!picture" (click)="hand(way.name)">
          @if (way.action.icon?.show) {
            <kv-icon slot="start" [src]="way.action.icon?.url" />
          }
          {{ way.action.label }}
        </ion-button>
      }
    </div>
  `,
  styleUrl: './qr-card.component.scss',
  host: { class: 'kv-card' },
})
export class QrCardComponent implements OnChanges {
  /** What the code says. */
  @Input() text?: string;
  /** In place of the text: the base64 text of a PNG picture that somebody else has drawn. */
  @Input() image?: string;
  @Input() message?: string;
  /** Why there is no code. */
  @Input() problem?: string;
  @Input() name = 'Código QR';
  @Input() share?: ConfigAction;
  @Input() download?: ConfigAction;
  /** A phone keeps the picture too, not only a browser. */
  @Input({ transform: booleanAttribute }) downloadOnDevices = false;
  /** Names the file of each export. */
  @Input() fileName = (way: QrExport) => (way === 'share' ? 'qr.png' : `qr_${Date.now()}.png`);
  /**
   * Emits before the file is made, so it tells of an attempt that may still fail.
   */
  @Output() readonly kvExport = new EventEmitter<QrExport>();
  /**
   * Emits only after a download that savePng confirmed; a share never triggers it.
   */
  @Output() readonly kvSaved = new EventEmitter<void>();

  /**
   * Base64 without the data URL prefix, which the template adds.
   */
  protected picture?: string;
  protected failed = false;

  private readonly sharedService = inject(SharedService);
  private readonly taps = new OneAtATime();

  async ngOnChanges({ text, image }: SimpleChanges): Promise<void> {
    // A change of the message or the actions alone must not draw the code again.
    if (!text && !image) return;
    this.picture = this.image;
    const { text: said } = this;
    // A given picture wins over the text, and without both there is nothing to draw.
    if (this.image || !said) return;
    // A failed drawing becomes undefined here, which leads to the failure text below instead of a
    // rejected promise.
    const picture = await this.draw(said).catch((error) => console.warn(error));
    // The text may have changed during the wait: if "A" is still being drawn when "B" arrives, the
    // late result for "A" is dropped and the run for "B" sets the picture.
    if (said !== this.text) return;
    this.picture = picture || undefined;
    this.failed = !picture;
  }

  /** Who only shows a ready picture never loads the code for it. */
  private async draw(text: string): Promise<string> {
    const { drawQrCode } = await script(import('@core/images/qr-code'));
    return drawQrCode(text);
  }

  protected get ways(): { name: QrExport; action: ConfigAction }[] {
    const { share, download } = this;
    const ways: { name: QrExport; action: ConfigAction }[] = [];
    // With both actions shown, a browser offers only the download, a phone only the share, and a
    // phone with downloadOnDevices the download followed by the share.
    if (download?.show && (!environment.native || this.downloadOnDevices)) {
      ways.push({ name: 'download', action: download });
    }
    if (share?.show && environment.native) ways.push({ name: 'share', action: share });
    return ways;
  }

  protected async hand(way: QrExport): Promise<void> {
    // Taken once, so that new inputs during the export can't swap the picture being written.
    const { picture } = this;
    if (!picture) return;
    await this.taps.run(async () => {
      this.kvExport.emit(way);
      const name = this.fileName(way);
      try {
        const isSaved = way === 'share' ? await sharePng(name, picture, 'Compartir QR') : await savePng(name, picture);
        // A false result asks for the permission to store files, while a thrown error, caught
        // below, points to the storage space.
        if (!isSaved)
          await this.sharedService.presentFailure(
            'Permite que Kalvora guarde archivos en tu teléfono e intenta de nuevo.',
          );
        else if (way === 'download') this.kvSaved.emit();
      } catch (error) {
        console.warn(error);
        await this.sharedService.presentFailure(
          'No pudimos guardar el código QR. Revisa el espacio de tu teléfono e intenta de nuevo.',
        );
      }
    });
  }
}
