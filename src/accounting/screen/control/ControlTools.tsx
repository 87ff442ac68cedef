/*
 * Writes the search text and both ends of the date range into the shared control filters, and
 * starts the two actions on many operations. A capability decides whether each button is there at
 * all, and the running state decides whether it can be pressed. The lists read the same filters,
 * so nothing is passed to them from here.
 */
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import styles from './Control.module.css';

/**
 * Keyed by `reconciliationPhase`; the empty key is the idle state, so the button always finds its
 * text.
 */
const RECONCILE_TEXTS = {
  '': 'Conciliar histórico',
  PREVISUALIZAR: 'Revisando...',
  SINCRONIZAR: 'Conciliando...',
};

/** Search, date range and the actions on many operations at once. */
export function ControlTools() {
  const { capabilities, control } = useAccountingScreen();
  const { tab, start, end, set, bulkRunning, reconciliationPhase } = control;
  // Either action locks both buttons, so a bulk reprocessing and a reconciliation can't be started
  // over one another from this bar.
  const isBusy = bulkRunning || reconciliationPhase !== '';
  return (
    <div className={`layout-toolbar ${styles.tools}`}>
      <div className="search-bar">
        <input
          type="search"
          aria-label="Buscar"
          placeholder="Buscar"
          value={control.search}
          onChange={({ target }) => set({ search: target.value })}
        />
      </div>
      <DateRangePickerButton
        ariaLabel="Rango de fechas"
        buttonLabel="Inicio - Fin"
        active={start !== '' || end !== ''}
        start={start}
        end={end}
        onChangeStart={(day) => set({ start: day })}
        onChangeEnd={(day) => set({ end: day })}
      />
      {capabilities.canReconcileHistory && (tab === 'ENTREGAS' || tab === 'COMPRAS') ? (
        <button
          className="btn small"
          type="button"
          disabled={isBusy}
          onClick={control.reconcileHistory}
        >
          {RECONCILE_TEXTS[reconciliationPhase]}
        </button>
      ) : null}
      {capabilities.canReprocessOperations ? (
        <button
          className="btn small primary"
          type="button"
          disabled={isBusy || control.selectedIds.length === 0}
          onClick={control.reprocessSelected}
        >
          {bulkRunning ? 'Reprocesando...' : 'Reprocesar'}
        </button>
      ) : null}
    </div>
  );
}
