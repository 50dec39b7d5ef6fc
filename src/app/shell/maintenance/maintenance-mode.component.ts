/*
 * Loads the texts of a maintenance notice once, on init, and picks the title that fits its use:
 * the whole app or one section. The retry is only an output, so the page around it decides what a
 * retry does.
 */
import { Component, OnInit, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { MaintenanceConfig, MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { UNEXPECTED_ERROR } from '@core/http/response-envelope';
import { IconComponent } from '@kit/icon/icon.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';

/** What is shown when the configured texts can't be had. */
const fallback: MaintenanceConfig = {
  actions: { retry: { show: true, label: 'INTENTA DE NUEVO' } },
  forms: {
    icon: { show: true, icon: { url: 'assets/icons/failure.svg' } },
    title: { show: true, label: UNEXPECTED_ERROR },
    titleApp: { show: true, label: UNEXPECTED_ERROR },
    description: undefined,
  },
};

/** The notice of the maintenance and error pages. */
@Component({
  selector: 'kv-maintenance-mode',
  imports: [IconComponent, IonButton, SkeletonComponent],
  templateUrl: './maintenance-mode.component.html',
  styleUrl: './maintenance-mode.component.scss',
})
export class MaintenanceModeComponent implements OnInit {
  readonly type = input.required<'app' | 'section'>();
  readonly kvRetry = output();

  /**
   * Undefined until getConfig has settled, and title is undefined for just as long.
   */
  protected config?: MaintenanceConfig;

  private readonly maintenanceModeService = inject(MaintenanceModeService);

  protected get title() {
    return this.type() === 'app' ? this.config?.forms.titleApp : this.config?.forms.title;
  }

  async ngOnInit(): Promise<void> {
    // A failed read ends in the built-in texts instead of a rejected ngOnInit, and both titles
    // then read the same.
    this.config = await this.maintenanceModeService.getConfig().catch(() => fallback);
  }
}
