import { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./activations-tab/activations.page').then((m) => m.ActivationsPage) },
] satisfies Routes;
