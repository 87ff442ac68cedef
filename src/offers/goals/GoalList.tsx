/*
 * Lists general goals as cards or as a table, each with a button to remove it. The texts and the
 * button are prepared once per goal in `rows`, so both layouts show the same values and differ
 * only in markup. The list itself belongs to the parent, which is told the id of the goal to
 * remove.
 */
import { Trash2 } from 'lucide-react';
import type { GoalAmount, RetoAsignado } from '@/offers/goals/generalGoals';
import styles from './GeneralGoalsEditor.module.css';

interface GoalListProps {
  goals: RetoAsignado[];
  asCards: boolean;
  onRemove(id: string): void;
}

/**
 * An amount is stored as a plain value or as an object, where `valorTotal` goes before `valor`: `{
 * valorTotal: 500, valor: 20 }` gives 500. Null is an 'object' to `typeof`, hence the `?.`, and it
 * comes out as undefined.
 */
const amountOf = (stored: GoalAmount | null) =>
  typeof stored === 'object' ? (stored?.valorTotal ?? stored?.valor) : stored;

/**
 * A total of 0 is written out, because `??` replaces only null and undefined, while a daily amount
 * of 0 becomes '-' through `||`. A daily 20 over 24 days reads "20 x 24d"; without days the second
 * half is left out.
 */
function textsOf({
  meta,
  metaDiariaSugerida,
  tipoMeta,
  diasDuracion,
  impactoClientes,
}: RetoAsignado) {
  return {
    total: `${amountOf(meta) ?? ''} ${tipoMeta === 'VALOR' ? '$' : 'unid.'}`,
    daily: `${amountOf(metaDiariaSugerida) || '-'}${diasDuracion ? ` x ${diasDuracion}d` : ''}`,
    clients: impactoClientes ? `${impactoClientes} clientes` : '',
  };
}

export function GoalList({ goals, asCards, onRemove }: GoalListProps) {
  // An empty list gets a sentence in either layout, so no table head stands without rows.
  if (goals.length === 0) return <p className="muted">No hay objetivos generales definidos.</p>;

  // With the place in the key, the rows after a removed one are mounted anew. They hold no state
  // of their own, so nothing is lost.
  const rows = goals.map((goal, place) => ({
    // Older goals may share an id.
    key: `${goal.id} ${place}`,
    kind: goal.tipoMeta,
    ...textsOf(goal),
    remove: (
      <button
        type="button"
        className="icon-btn danger"
        title="Eliminar objetivo"
        aria-label="Eliminar objetivo"
        onClick={() => onRemove(goal.id)}
      >
        <Trash2 aria-hidden="true" />
      </button>
    ),
  }));

  if (asCards) {
    // A card leaves out the client entry when there is none. The table prints '-' there, since its
    // column has to be filled.
    return (
      <ul className="layout-stack-md">
        {rows.map(({ key, kind, total, daily, clients, remove }) => (
          <li key={key} className={`card ${styles.goalCard}`}>
            <span className="badge">{kind}</span>
            {remove}
            <dl className="figures">
              <div>
                <dt>META GLOBAL</dt>
                <dd>{total}</dd>
              </div>
              <div>
                <dt>META DIARIA</dt>
                <dd>{daily}</dd>
              </div>
              {clients ? (
                <div>
                  <dt>IMPACTO CLIENTES</dt>
                  <dd>{clients}</dd>
                </div>
              ) : null}
            </dl>
          </li>
        ))}
      </ul>
    );
  }
  return (
    <div className={`card table-container ${styles.rows}`}>
      <table className="inv-table">
        <thead>
          <tr>
            <th>TIPO META</th>
            <th className="num">META GLOBAL</th>
            <th className="num">META DIARIA</th>
            <th className="num">IMPACTO CLIENTES</th>
            <td />
          </tr>
        </thead>
        <tbody>
          {rows.map(({ key, kind, total, daily, clients, remove }) => (
            <tr key={key}>
              <td>
                <span className="badge">{kind}</span>
              </td>
              <td className="num">
                <b>{total}</b>
              </td>
              <td className="num">{daily}</td>
              <td className="num">{clients || '-'}</td>
              <td className="num">{remove}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
