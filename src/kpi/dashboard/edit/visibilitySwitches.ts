/*
 * Describes the buttons that turn a tile's visibility flags over: which field is written, and the
 * Spanish words for setting it, clearing it and failing. Switches for dashboard views are built on
 * demand from the view table, while the phone and desk ones are constants.
 */
import type { KpiViewFlagField } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { DASHBOARD_VIEWS, type KpiDashboardView } from '@/kpi/dashboard/grid/dashboardViews';

/** A flag that an edit tile turns over, with its words. */
export interface VisibilitySwitch {
  field: KpiViewFlagField | 'hideOnMobile' | 'hideOnDesktop';
  /** On the button, and after the write. */
  toSet: { action: string; done: string };
  toClear: { action: string; done: string };
  failure: string;
}

/**
 * A view flag shows the indicator when set, whereas the two device flags below hide it when set.
 * That is why "Mostrar" stands under `toSet` here and under `toClear` there.
 */
export function viewSwitch(view: KpiDashboardView): VisibilitySwitch {
  const { flag, name } = DASHBOARD_VIEWS[view];
  return {
    field: flag,
    toSet: { action: `Mostrar en ${name}`, done: `Mostrado en ${name}` },
    toClear: { action: `Ocultar en ${name}`, done: `Oculto en ${name}` },
    failure: 'Error actualizando visibilidad:',
  };
}

export const PHONE_SWITCH: VisibilitySwitch = {
  field: 'hideOnMobile',
  toSet: { action: 'Ocultar en móvil', done: 'Oculto en móvil' },
  toClear: { action: 'Mostrar en móvil', done: 'Visible en móvil' },
  failure: 'Error actualizando visibilidad móvil:',
};

export const DESK_SWITCH: VisibilitySwitch = {
  field: 'hideOnDesktop',
  toSet: {
    action: 'Ocultar en escritorio (solo móvil)',
    done: 'Solo móvil (oculto en escritorio)',
  },
  toClear: { action: 'Mostrar en escritorio', done: 'Visible en escritorio' },
  failure: 'Error actualizando visibilidad escritorio:',
};
