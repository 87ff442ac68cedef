/*
 * Draws a card's heading and target value under a row of tool buttons, without asking for the
 * card's data. What is seen comes from the definition with the phone's fields applied, while the
 * switches and the edit button work on the stored one. Clicks go to the edit mode passed in; the
 * tile keeps no state, so a change shows once new props arrive.
 */
import { Copy, Monitor } from 'lucide-react';
import type { ReactNode } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { CardHeading } from '@/kpi/dashboard/card/CardHeading';
import { CardSurface } from '@/kpi/dashboard/card/CardSurface';
import { isKpiFlagSet } from '@/kpi/dashboard/definitions/kpiFlags';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { KpiEditMode } from '@/kpi/dashboard/edit/useKpiEditMode';
import type { TileDrag } from '@/kpi/dashboard/edit/useTileDrag';
import {
  DESK_SWITCH,
  PHONE_SWITCH,
  type VisibilitySwitch,
  viewSwitch,
} from '@/kpi/dashboard/edit/visibilitySwitches';
import { applyMobileConfig } from '@/kpi/dashboard/grid/applyMobileConfig';
import type { KpiDashboardView } from '@/kpi/dashboard/grid/dashboardViews';
import { formatFigure } from '@/kpi/engine/card/cardFigures';
import { kpiCardIcon } from '@/kpi/engine/icons/kpiCardIcons';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './editMode.module.css';

export interface KpiCardEditTileProps {
  id: string;
  /** Without the phone's fields. */
  stored: SysKpiDefinition;
  isPhone: boolean;
  /** The view being arranged. */
  view: KpiDashboardView;
  scopeLabel: string;
  /** Absent where tiles can't be moved. */
  drag?: TileDrag;
  edit: KpiEditMode;
}

/** Stands in place of a card while the dashboard is being arranged; computes nothing. */
export function KpiCardEditTile(props: KpiCardEditTileProps) {
  const { id, stored, edit } = props;
  // For display only. The edit button passes on the stored definition, because edit() applies the
  // phone's fields itself, by the order being edited and not by the device.
  const kpi = applyMobileConfig(stored, props.isPhone);

  // Just the icon is drawn, so the name has to serve as both tooltip and accessible label.
  const tool = (name: string, icon: ReactNode, onClick: () => void, mark?: 'shown' | 'hidden') => (
    <button
      type="button"
      className="icon-btn"
      title={name}
      aria-label={name}
      data-mark={mark}
      onClick={onClick}
    >
      {icon}
    </button>
  );
  // The name tells what a click will do, the mark what holds now: a set flag gives toClear.action
  // and the mark, a cleared one toSet.action and no mark.
  const toggle = (visibility: VisibilitySwitch, icon: ReactNode, mark: 'shown' | 'hidden') => {
    // Read from the stored definition because that is the field a toggle flips; mobileConfig can
    // hold a copy of the same flag, which a toggle leaves as it was.
    const isSet = isKpiFlagSet(stored[visibility.field]);
    const { action } = isSet ? visibility.toClear : visibility.toSet;
    return tool(action, icon, () => edit.toggle(id, visibility), isSet ? mark : undefined);
  };

  return (
    <CardSurface kpi={kpi} className={styles.tile} {...props.drag}>
      <div className={styles.tools}>
        <span>{kpiUiIcons.DragHandle} Reordenar</span>
        {tool('Duplicar tarjeta', <Copy />, () => edit.duplicate(id))}
        {toggle(viewSwitch(props.view), kpiUiIcons.Eye, 'shown')}
        {toggle(PHONE_SWITCH, kpiUiIcons.Smartphone, 'hidden')}
        {toggle(DESK_SWITCH, <Monitor />, 'hidden')}
        {tool('Editar tarjeta', kpiUiIcons.Edit, () => edit.edit(stored))}
        {tool('Borrar tarjeta', kpiUiIcons.Trash, () => edit.remove(id))}
      </div>
      <CardHeading
        icon={kpiCardIcon(kpi.iconKey ?? '') ?? kpiCardIcon('chart')}
        title={kpi.label}
        caption={`Edición rápida • ${props.scopeLabel}`}
      />
      <p className={styles.goal}>{formatFigure(toFiniteNumber(kpi.targetValue), kpi.type)}</p>
    </CardSurface>
  );
}
