/*
 * Draws the cells of one account in the chart, with the button that folds it and the tools that
 * change it. It holds no state: a press goes up through `onToggle` or `onStart`, and the owner
 * answers with new props. The cells must keep the order of the headings in ChartOfAccountsTree.
 */
import { ChevronDown, ChevronRight, Palette, Pencil, Plus } from 'lucide-react';
import { type AccountRow, accountColor, natureLabel } from '@/accounting/screen/chart/accountTree';
import type { ChartChange } from '@/accounting/screen/chart/chartChanges';
import styles from './chart.module.css';

export interface AccountCellsProps extends AccountRow {
  isExpanded: boolean;
  canChange: boolean;
  /** A change is being saved. */
  isBusy: boolean;
  onToggle(): void;
  onStart(kind: ChartChange['kind']): void;
}

/**
 * `as const` keeps each `kind` a literal, which `onStart` needs to accept it.
 */
const TOOLS = [
  { kind: 'name', title: 'Editar subcuenta', label: 'Editar nombre de', Icon: Pencil },
  {
    kind: 'color',
    title: 'Cambiar color de la subcuenta',
    label: 'Cambiar color de',
    Icon: Palette,
  },
  { kind: 'subaccount', title: 'Crear subcuenta', label: 'Crear subcuenta en', Icon: Plus },
] as const;

export function AccountCells(props: AccountCellsProps) {
  const { cuenta, profundidad, tieneHijas, isExpanded, canChange, isBusy, onToggle, onStart } =
    props;
  const { code, name, accountClass, allowsPosting, parentId } = cuenta;
  // An account without a parent gets no tools at all. Below it, a summary account gets all three,
  // while one that takes postings can be renamed and recoloured but not given a subaccount.
  const tools = TOOLS.filter(
    ({ kind }) => canChange && parentId && (kind !== 'subaccount' || !allowsPosting),
  );
  // The colour and the depth reach the stylesheet as CSS variables. An account without children
  // keeps its button, under a class of its own.
  return (
    <>
      <td className={styles.code} style={{ '--account-color': accountColor(cuenta) }}>
        {code}
      </td>
      <td>
        <div className={styles.account} style={{ '--depth': profundidad }}>
          <button
            className={tieneHijas ? 'icon-btn' : `icon-btn ${styles.leaf}`}
            type="button"
            aria-label={`${isExpanded ? 'Contraer' : 'Expandir'} ${name}`}
            onClick={onToggle}
          >
            {isExpanded ? <ChevronDown aria-hidden="true" /> : <ChevronRight aria-hidden="true" />}
          </button>
          {allowsPosting ? <span>{name}</span> : <strong>{name}</strong>}
          {tools.map(({ kind, title, label, Icon }) => (
            <button
              key={kind}
              className="icon-btn"
              type="button"
              title={title}
              aria-label={`${label} ${name}`}
              disabled={isBusy}
              onClick={() => onStart(kind)}
            >
              <Icon aria-hidden="true" />
            </button>
          ))}
        </div>
      </td>
      <td>{accountClass}</td>
      <td>{natureLabel(cuenta)}</td>
      <td>{allowsPosting ? 'Movimiento' : 'Resumen'}</td>
    </>
  );
}
