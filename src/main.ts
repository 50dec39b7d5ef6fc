/*
 * Starts the app: the opened address and the page's overlay, toast and back handling are set up
 * before Angular bootstraps, and a failed bootstrap is logged.
 */
import { bootstrapApplication } from '@angular/platform-browser';

import { appConfig } from './app/app.config';
import './app/core/device/web-plugins';
import { takeInAddress } from './app/core/device/opened-address';
import { freePageAfterOverlays, keepPageOnBack, passToastsOnBack } from './app/core/modals/page-release';
import { RootComponent } from './app/shell/root/root.component';

takeInAddress();
freePageAfterOverlays();
passToastsOnBack();
keepPageOnBack();
bootstrapApplication(RootComponent, appConfig).catch((error) => console.error(error));
