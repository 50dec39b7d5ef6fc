/*
 * Draws the invitation's id as a QR code, with texts and buttons taken from a loaded
 * configuration. The component works both as a routed page and inside a modal, and ngOnInit
 * settles which one it is before it does anything else. That flag then decides what the code
 * contains, which description appears and how goHome leaves. The invitation's id, the role and the
 * assistant's number are read from InviteAssistantService.
 */
import { Component, ElementRef, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { fillBold } from '@core/format/template';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { QrCardComponent, QrExport } from '@kit/qr-card/qr-card.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { InviteAssistantService } from './invite-assistant.service';

/** What the code says where there is no invitation. */
const PLACEHOLDER = 'Prueba';

/**
 * Shows the invitation as a QR code, which the assistant scans. An activation whose customer pays in advance opens it
 * over its result, as "qr-digital-cash": a customer must neither join the store nor read the assistant's number.
 */
@Component({
  selector: 'kv-share-qr',
  imports: [
    IconComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadFailedComponent,
    QrCardComponent,
    SkeletonComponent,
    TitleHeaderComponent,
  ],
  template: `
    @let forms = config.value?.forms;
    @let actions = config.value?.actions;
    <kv-title-header
      showBackButton
      [titleHeader]="forms?.title?.show ? forms?.title?.label : undefined"
      (backOnPress)="goHome()"
    />
    <ion-content>
      <main class="kv-page">
        @switch (config.state) {
          @case ('loading') {
            <kv-skeleton height="400px" />
          }
          @case ('failed') {
            <kv-load-failed class="kv-card" (kvRetry)="config.load()" />
          }
          @default {
            <kv-qr-card
              class="kv-fade-in"
              [text]="qrdata"
              [share]="actions?.share"
              [download]="actions?.download"
              (kvExport)="report($event)"
            >
              @if (forms?.titleCard?.show) {
                <h2 class="subtitle-1-bold">{{ forms?.titleCard?.label }}</h2>
              }
              @if (forms?.descriptionCard?.show && descriptionCard) {
                <p class="body" [innerHTML]="descriptionCard"></p>
              }
            </kv-qr-card>
          }
        }
      </main>
    </ion-content>
    @if (actions?.goHome; as home) {
      @if (home.show) {
        <ion-footer class="kv-action-bar">
          <ion-button expand="block" (click)="goHome()">
            @if (home.icon?.show) {
              <kv-icon slot="start" [src]="home.icon?.url" />
            }
            {{ home.label }}
          </ion-button>
        </ion-footer>
      }
    }
  `,
})
export class ShareQrPage implements OnInit {
  /**
   * The function reads the service only when it is called, so it can stand above the field that
   * injects it.
   */
  protected readonly config = new Loading(() => this.inviteAssistantService.getConfigConfirmation());
  /**
   * The placeholder is also the starting value, so the modal needs no step of its own to hide the
   * invitation.
   */
  protected qrdata = PLACEHOLDER;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly inviteAssistantService = inject(InviteAssistantService);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private isForCustomer = false;

  ngOnInit(): void {
    // Looks up through the host's ancestors for a modal. This must come first, since the next line
    // would otherwise put the real invitation id in front of a customer.
    this.isForCustomer = !!this.element.closest('ion-modal');
    // An empty or absent id falls back to the placeholder, so the card still has a text to encode.
    if (!this.isForCustomer) this.qrdata = this.inviteAssistantService.getInvitationId() || PLACEHOLDER;
    this.track('User Invite QR Displayed');
    void this.config.load();
  }

  protected get descriptionCard(): string {
    const label = this.config.value?.forms.descriptionCard?.label;
    // A literal marker in the configured text, not an Angular binding. For a customer, a label
    // such as "Lo enviamos a {{phone}}" becomes an empty string, which makes the template drop the
    // paragraph, while a label without the marker is shown unchanged.
    const place = '{{phone}}';
    // What is said of the assistant's number says nothing to a customer.
    if (this.isForCustomer) return label?.includes(place) ? '' : (label ?? '');
    return fillBold(label, place, this.inviteAssistantService.getInviteAssistantFormData()?.phone_number);
  }

  protected async goHome(): Promise<void> {
    // In the modal only the modal closes, and the activation's result below it stays. As a page it
    // replaces its own history entry, so going back doesn't return to the code.
    if (this.isForCustomer) await this.modalsService.closeModal('qr-digital-cash');
    else await this.router.navigateByUrl('/tabs/account', { replaceUrl: true });
  }

  protected report(way: QrExport): void {
    // A download reaches this handler too but isn't tracked.
    if (way === 'share') this.track('User Invite Share Clicked');
  }

  private track(event: string): void {
    // Read at each event rather than kept in a field, so the event carries the role the service
    // holds at that moment.
    const user_role = this.inviteAssistantService.getRole();
    void this.analyticsService.track(event, { journey: 'rbac', user_role });
  }
}
