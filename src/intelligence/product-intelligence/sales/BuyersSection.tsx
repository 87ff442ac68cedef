/*
 * Ranks the buyers of a product in a paged table with their units, amount and last purchase. The
 * list has to arrive sorted, because the rank is simply the position in it. It is cut to the limit
 * first and split into pages afterwards, while the total in the header counts all buyers. The
 * limit belongs to the parent, which learns of a change through the callback.
 */
import { Users } from 'lucide-react';
import look from '@/clients/intelligence/InteligenciaClientes.module.css';
import { formatShortDate } from '@/clients/intelligence/intelligenceFormats';
import { formatCOP } from '@/core/formatting/money';
import { formatCount } from '@/core/formatting/numberFormats';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { CountField } from '@/intelligence/shared/CountField';
import { InPages } from '@/intelligence/shared/InPages';
import { Section } from '@/intelligence/shared/Section';
import { Chips } from '../Chips';
import styles from '../HistorialProductos.module.css';
import { FigureCell, Rank, WideTable } from '../WideTable';
import type { ProductBuyer } from './productBuyers';

export interface BuyersSectionProps {
  buyers: readonly ProductBuyer[];
  /** Number of buyers shown. */
  limit: number;
  onLimitChange(limit: number): void;
  /**
   * Without it the table has neither the buttons nor the empty heading above them.
   */
  onViewClienteFacturas?(clientId: string): void;
}

const LONGEST_NAME = 28;

/**
 * A name of 28 characters stays whole; one of 29 keeps its first 28 and gets three dots. The full
 * name remains in the cell's `title`.
 */
const shorten = (name: string) =>
  name.length > LONGEST_NAME ? `${name.slice(0, LONGEST_NAME)}...` : name;

export function BuyersSection(props: BuyersSectionProps) {
  const { buyers, limit, onLimitChange, onViewClienteFacturas: onView } = props;
  const isNarrow = useIsMobile();
  const count = (
    <div className={look.count}>
      <CountField label="Mostrar:" value={limit} onChange={onLimitChange} />
      {`Total: ${buyers.length}`}
    </div>
  );
  // `first` is added to the place within the page so that ranks, and with them the medals, run on
  // from page to page. The heading for the button is added under the same condition as its cell,
  // which keeps the columns aligned.
  return (
    <Section
      title={isNarrow ? 'Top Cliente' : 'Top Clientes Fan'}
      icon={<Users aria-hidden="true" />}
      tools={count}
    >
      <InPages list={buyers.slice(0, limit)}>
        {(shown, first) => (
          <WideTable
            words={['Cliente']}
            figures={['Uds', 'Monto', 'Últ. Fecha', ...(onView ? [''] : [])]}
          >
            {shown.map(({ key, id, name, zona, canal, seg, qty, total, ultima }, place) => (
              <tr key={key}>
                <td>
                  <div className={styles.ranked}>
                    <Rank place={first + place} />
                    <div>
                      <strong title={name}>{shorten(name)}</strong>
                      <Chips texts={{ zona, canal, seg }} />
                    </div>
                  </div>
                </td>
                <FigureCell value={formatCount(qty)} note="uds" />
                <FigureCell value={formatCOP(total)} note="total" />
                <FigureCell value={formatShortDate(ultima)} note="ultima" />
                {onView ? (
                  <td className="num">
                    <button className="btn small" type="button" onClick={() => onView(id)}>
                      Ver
                    </button>
                  </td>
                ) : null}
              </tr>
            ))}
          </WideTable>
        )}
      </InPages>
    </Section>
  );
}
