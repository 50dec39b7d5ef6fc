/*
 * Declares the lazily loaded screens of this section, each fetched when its route is first opened,
 * and keeps the invitation form closed once the invitation has been sent.
 */
import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router, Routes } from '@angular/router';

import { InviteAssistantService } from './invite-assistant.service';

/**
 * Redirects to the account tab, replacing the history entry, so going back after sending can't
 * reopen the form.
 */
const unlessSent: CanActivateFn = () =>
  !inject(InviteAssistantService).isSent ||
  new RedirectCommand(inject(Router).parseUrl('/tabs/account'), { replaceUrl: true });

export default [
  { path: '', loadComponent: () => import('./users-roles.page').then((m) => m.UsersRolesPage) },
  { path: 'assistant', loadComponent: () => import('./assistant.page').then((m) => m.AssistantPage) },
  {
    path: 'invite-assistant',
    canActivate: [unlessSent],
    loadComponent: () => import('./invite-assistant.page').then((m) => m.InviteAssistantPage),
  },
  { path: 'access-type', loadComponent: () => import('./access-type.page').then((m) => m.AccessTypePage) },
  { path: 'share-qr', loadComponent: () => import('./share-qr.page').then((m) => m.ShareQrPage) },
] satisfies Routes;
