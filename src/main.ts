import { bootstrapApplication } from '@angular/platform-browser';

import { appConfig } from './app/app.config';
import { freePageAfterOverlays, passToastsOnBack } from './app/core/modals/page-release';
import { RootComponent } from './app/shell/root/root.component';

freePageAfterOverlays();
passToastsOnBack();
bootstrapApplication(RootComponent, appConfig).catch((error) => console.error(error));
