/*
 * Maps each path to a component that is fetched on the first visit. The menu page reads this array
 * too, so a new entry with a path also gets a link there. Those links start with /kit, so the
 * array has to be mounted under that path.
 */
import { Routes } from '@angular/router';

/** The kit's parts by themselves, for whoever works on them. Only development builds lead here. */
export default [
  { path: '', loadComponent: () => import('./kit.page').then((m) => m.KitPage) },
  { path: 'forms', loadComponent: () => import('./forms-section.component').then((m) => m.FormsSectionComponent) },
  {
    path: 'capture',
    // The promise must give the component class itself, so the named export is taken out of the
    // loaded module.
    loadComponent: () => import('./capture-section.component').then((m) => m.CaptureSectionComponent),
  },
  {
    path: 'widgets',
    loadComponent: () => import('./widgets-section.component').then((m) => m.WidgetsSectionComponent),
  },
  {
    path: 'notices',
    loadComponent: () => import('./notices-section.component').then((m) => m.NoticesSectionComponent),
  },
  { path: 'lists', loadComponent: () => import('./lists-section.component').then((m) => m.ListsSectionComponent) },
  {
    path: 'components',
    loadComponent: () => import('./components-section.component').then((m) => m.ComponentsSectionComponent),
  },
  {
    path: 'widgets',
    loadComponent: () => import('./widgets-section.component').then((m) => m.WidgetsSectionComponent),
  },
  { path: 'charts', loadComponent: () => import('./charts-section.component').then((m) => m.ChartsSectionComponent) },
  {
    path: 'documents',
    loadComponent: () => import('./documents-section.component').then((m) => m.DocumentsSectionComponent),
  },
] satisfies Routes;
