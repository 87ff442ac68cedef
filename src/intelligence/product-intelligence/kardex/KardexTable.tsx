/*
 * Lists the movements of a product as a table with the stock left after each one. The balances are
 * worked out for the whole list first, and only then is the list folded, so folding hides rows
 * without changing a balance. Without movements an empty state takes the place of the table.
 */
import { Table2 } from 'lucide-react';
import { formatLongDate, formatPesos } from '@/clients/intelligence/intelligenceFormats';
import { EmptyState } from '@/controls/EmptyState';
import { formatCount } from '@/core/formatting/numberFormats';
import { Section } from '@/intelligence/shared/Section';
import { FoldedList, type Folding } from '../FoldedList';
import styles from '../HistorialProductos.module.css';
import { WideTable } from '../WideTable';
import { MOVEMENT_FOLD, MovementBadge, signedUnits } from './movementLook';
import { buildKardexBalance, type KardexMovement } from './productMovements';

export interface KardexTableProps extends Folding {
  movements: readonly KardexMovement[];
  /** On which the balance ends. */
  stock: number;
}

/**
 * `folding` is spread after `MOVEMENT_FOLD`, so a property of the same name from the caller wins.
 */
export function KardexTable({ movements, stock, ...folding }: KardexTableProps) {
  // Needs all movements, since each balance builds on the newer rows above it. With a stock of 40
  // and a sale of 6 on top, that row shows 40 and the next one 46.
  const rows = buildKardexBalance(movements, stock);
  return (
    <Section title="Kardex con Saldo" icon={<Table2 aria-hidden="true" />}>
      {rows.length ? (
        <FoldedList list={rows} {...MOVEMENT_FOLD} {...folding}>
          {(shown) => (
            <WideTable
              words={['Fecha', 'Tipo', 'Tercero', 'Doc']}
              figures={['Ent', 'Sal', 'Saldo', 'P.Unit']}
            >
              {shown.map((row) => (
                <tr key={row.id}>
                  <td className={styles.day}>{formatLongDate(row.fecha)}</td>
                  <td>
                    <MovementBadge movement={row} />
                  </td>
                  <td>{row.entidad}</td>
                  <td>{row.ref}</td>
                  <td className={`num ${styles.entry}`}>
                    {row.tipo === 'ENTRADA' ? signedUnits(row) : null}
                  </td>
                  <td className={`num ${styles.exit}`}>
                    {row.tipo === 'SALIDA' ? signedUnits(row) : null}
                  </td>
                  <td className="num">
                    <b>{formatCount(row.saldo)}</b>
                  </td>
                  <td className="num">{formatPesos(row.precio)}</td>
                </tr>
              ))}
            </WideTable>
          )}
        </FoldedList>
      ) : (
        <EmptyState list={['orders', 'purchases']} message="Sin movimientos" />
      )}
    </Section>
  );
}
