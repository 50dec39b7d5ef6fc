import { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./users-roles.page').then((m) => m.UsersRolesPage) },
  { path: 'assistant', loadComponent: () => import('./assistant.page').then((m) => m.AssistantPage) },
  {
    path: 'invite-assistant',
    loadComponent: () => import('./invite-assistant.page').then((m) => m.InviteAssistantPage),
  },
  { path: 'access-type', loadComponent: () => import('./access-type.page').then((m) => m.AccessTypePage) },
  { path: 'share-qr', loadComponent: () => import('./share-qr.page').then((m) => m.ShareQrPage) },
] satisfies Routes;
