import { Calculator } from 'lucide-react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { NumberField } from '@/controls/NumberField';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { type BudgetRow, useMonthlyBudget } from '@/finance/planning/useMonthlyBudget';
import shared from '@/finance/shared/finance.module.css';
import { formatPesos, percentOf, sumOf } from '@/finance/shared/pesos';
import styles from './planning.module.css';

export interface MonthlyBudgetViewProps {
  nit: string;
}

export function MonthlyBudgetView({ nit }: MonthlyBudgetViewProps) {
  const plan = useMonthlyBudget(nit);
  const { rows, isLoaded, isEditing, isBusy } = plan;

  const drawRow = ({ codigo, nombre, budget, spent }: BudgetRow) => {
    const used = percentOf(spent ?? 0, budget);
    const look = used >= 100 ? styles.exhausted : styles.spent;
    return (
      <tr key={codigo}>
        <td className="cell-name">
          {nombre}
          <div className={`kpi-progress-track ${styles.bar} ${look}`}>
            <div className="kpi-progress-fill" style={{ width: `${Math.min(100, used)}%` }} />
          </div>
        </td>
        <td className="num" data-label="Gastado">
          {spent === undefined ? '…' : formatPesos(spent)}
        </td>
        <td className="num" data-label="Disponible">
          {spent === undefined ? '…' : formatPesos(Math.max(0, budget - spent))}
        </td>
        <td className="num" data-label="Presupuesto">
          <NumberField
            placeholder="0"
            className={`input ${styles.budget}`}
            aria-label={`Presupuesto de ${nombre}`}
            value={budget || ''}
            disabled={!isEditing}
            readOnly={isBusy}
            onChange={(pesos) => plan.type(codigo, Number(pesos))}
          />
        </td>
        <td className="cell-amount num">
          <span className={look}>{spent === undefined ? '…' : `${Math.round(used)}%`}</span>
        </td>
      </tr>
    );
  };

  return (
    <form
      className="view-container layout-page"
      onSubmit={(event) => {
        event.preventDefault();
        plan.save();
      }}
    >
      <ScreenHeader
        icon={<Calculator />}
        color="#d97706"
        title="Presupuesto"
        subtitle="Control mensual por cuenta contable"
      >
        <div className={`on-ground ${styles.total}`}>
          Presupuesto real <b>{formatPesos(sumOf(rows, (row) => row.budget))}</b>
        </div>
      </ScreenHeader>
      <div className={shared.tools}>
        <DatePickerButton
          buttonLabel="Mes"
          value={`${plan.month}-01`}
          disabled={isBusy}
          onChange={plan.showMonthOf}
        />
        <button className="btn" type="button" disabled={isBusy || isEditing} onClick={plan.edit}>
          Editar
        </button>
        <button className="btn primary" type="submit" disabled={!plan.canSave}>
          {isBusy ? 'Guardando...' : 'Guardar'}
        </button>
      </div>
      {rows.length === 0 ? (
        isLoaded ? (
          <EmptyState list={null} message="No hay cuentas contables para este presupuesto." />
        ) : (
          <LoadingRows />
        )
      ) : (
        <div className="table-frame scrolls">
          <table className="record-table">
            <thead>
              <tr>
                <th>Cuenta contable</th>
                <th className="num">Gastado</th>
                <th className="num">Disponible</th>
                <th className="num">Presupuesto</th>
                <th className="num">%</th>
              </tr>
            </thead>
            <tbody>{rows.map(drawRow)}</tbody>
          </table>
        </div>
      )}
    </form>
  );
}
