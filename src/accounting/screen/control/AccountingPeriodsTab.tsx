import { CalendarDays } from 'lucide-react';
import { ControlMessage } from '@/accounting/screen/control/ControlMessage';
import { ControlPager } from '@/accounting/screen/control/ControlPager';
import { CONTROL_PAGE_SIZE } from '@/accounting/screen/control/controlState';
import { periodStatusText } from '@/accounting/screen/control/usePeriodChanges';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import type { AccountingPeriodStatus } from '@/accounting/services/accountingRecords';
import { EmptyState } from '@/controls/EmptyState';
import { pageOf } from '@/core/lists/pageOf';
import styles from './Control.module.css';

const PILLS = new Map([
  ['ABIERTO', 'scheduled'],
  ['EN_CIERRE', 'waiting'],
  ['CERRADO', 'ok'],
]);

const MOVES: readonly { from: AccountingPeriodStatus; to: AccountingPeriodStatus; text: string }[] =
  [
    { from: 'ABIERTO', to: 'EN_CIERRE', text: 'Iniciar cierre' },
    { from: 'EN_CIERRE', to: 'ABIERTO', text: 'Volver a abrir' },
    { from: 'EN_CIERRE', to: 'CERRADO', text: 'Cerrar período' },
  ];

export function AccountingPeriodsTab() {
  const { periodos, capabilities, control } = useAccountingScreen();
  if (periodos.length === 0) {
    return (
      <EmptyState
        list={null}
        message="No existen períodos configurados."
        icon={<CalendarDays aria-hidden="true" />}
      />
    );
  }
  const shown = pageOf(periodos, control.page, CONTROL_PAGE_SIZE);
  const moves = capabilities.canManagePeriods ? MOVES : [];

  return (
    <>
      <div className="table-frame">
        <table className={`record-table ${styles.periods}`} aria-label="Períodos">
          <thead>
            <tr>
              <th>Período</th>
              <th>Rango</th>
              <th>Estado</th>
              <th className="num">Acción</th>
            </tr>
          </thead>
          <tbody>
            {shown.rows.map(({ id, startDate, endDate, status }) => (
              <tr key={id}>
                <td className="cell-name">
                  <b>{id}</b>
                </td>
                <td>{`${startDate} al ${endDate}`}</td>
                <td className="cell-state">
                  <span className={`pill ${PILLS.get(status) ?? ''}`}>
                    {periodStatusText(status)}
                  </span>
                </td>
                <td className="cell-actions">
                  {moves
                    .filter(({ from }) => from === status)
                    .map(({ to, text }) => (
                      <button
                        key={to}
                        className={to === 'CERRADO' ? 'btn small primary' : 'btn small'}
                        type="button"
                        disabled={control.isPeriodChanging}
                        onClick={() => control.requestPeriodStatusChange(id, to)}
                      >
                        {text}
                      </button>
                    ))}
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      <ControlMessage text={control.periodMessage} />
      <ControlPager shown={shown} countsRows={false} />
    </>
  );
}
