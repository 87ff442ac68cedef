/*
 * Shows the filtered clients as a table of fifty rows a page, with a pager below when there is
 * more than one page. The list, the page number, the selection and the order figures all live in
 * `creator`; this component cuts out the page and looks up by client key what each row needs.
 * Actions that the user has no permission for are passed to the row as undefined, which makes it
 * leave out their buttons.
 */
import { useDeferredValue, useRef } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { pageOf } from '@/core/lists/pageOf';
import { UNCLASSIFIED } from '@/routes/creator/channel-rules/channelRules';
import { clientKeyOf } from '@/routes/creator/data/creatorRecords';
import type { RouteCreator } from '@/routes/creator/data/useRouteCreator';
import { ClientTimelineRow } from '@/routes/creator/view/ClientTimelineRow';
import styles from './ClientList.module.css';

interface ClientListProps {
  creator: RouteCreator;
  isMobile: boolean;
  onViewKpi(key: string): void;
  onViewInvoices(key: string): void;
}

/**
 * Used both to cut the page and to number its rows, so the two can't drift apart.
 */
const PAGE_SIZE = 50;

/**
 * The order must match the cells of `ClientTimelineRow`, which are written out by hand. The texts
 * also serve as React keys and so must differ from each other.
 */
const HEADINGS = [
  'Cliente',
  'Vendedor',
  'Municipio',
  'Barrio',
  'Ticket prom.',
  'Inactividad',
  'GPS',
  'Canal',
  'Acciones',
];
/**
 * Compared by text with `HEADINGS`; a heading reworded there must be reworded here too or it loses
 * its alignment class.
 */
const ENDING_RIGHT = ['Ticket prom.', 'Acciones'];

export function ClientList(props: ClientListProps) {
  const { creator, isMobile, onViewKpi, onViewInvoices } = props;
  const { permissions, rules } = creator;
  // Fifty new rows take their time: the filter that was pressed, or the rule being typed, shows first.
  const { page, pages, total, rows } = useDeferredValue(
    pageOf(creator.listed, creator.page, PAGE_SIZE),
  );
  // The box around the table, needed to bring the list back to its top after a page turn.
  const frame = useRef<HTMLDivElement>(null);

  // Without the scrolling, the reader would land at the end of the new page, next to the pager. On
  // mobile the frame itself is brought into view; on wide screens the frame's own content is
  // scrolled to the top.
  const turnTo = (wanted: number) => {
    creator.setPage(wanted);
    if (isMobile) frame.current?.scrollIntoView();
    else frame.current?.scrollTo(0, 0);
  };

  return (
    <div>
      <div ref={frame} className={`table-frame ${styles.frame}`}>
        <table className={`record-table ${styles.table}`}>
          <thead>
            <tr>
              {HEADINGS.map((heading) => (
                <th key={heading} className={ENDING_RIGHT.includes(heading) ? 'num' : undefined}>
                  {heading}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.map((client, place) => {
              // The same key opens the selection, the figures, the GPS corrections and the
              // channels, so all of them must be filled with keys from `clientKeyOf`.
              const key = clientKeyOf(client);
              // `||` rather than `??`, so that an empty channel name also counts as unclassified.
              // The colour below comes from the first rule with this channel name and is undefined
              // if no rule has it.
              const channel = creator.channelByKey.get(key) || UNCLASSIFIED;
              // A client without a key is skipped, since it could be neither selected nor looked
              // up. The index still counts its place: on page 2 the row at place 3 gets (2 - 1) *
              // 50 + 3 = 53. The handlers are passed on as they are, because an arrow function
              // made here would be new on each render and defeat the row's `memo`.
              return key ? (
                <ClientTimelineRow
                  key={key}
                  cliente={client}
                  index={(page - 1) * PAGE_SIZE + place}
                  isSelected={creator.selection.has(key)}
                  isMobile={isMobile}
                  metrica={creator.figures.get(key)}
                  gpsOverride={creator.gpsCorrections.get(key)}
                  canalCalculado={channel}
                  isAwaited={creator.awaitsFigures}
                  colorCanal={rules.rules.rules.find((rule) => rule.channel === channel)?.color}
                  onGpsFix={creator.repairPosition}
                  onToggle={permissions.canBuild ? creator.toggleClient : undefined}
                  onViewKpi={permissions.canViewKpi ? onViewKpi : undefined}
                  onViewNoSales={
                    permissions.canViewNoSales ? creator.subview.openNoSales : undefined
                  }
                  onViewInvoices={permissions.canViewInvoices ? onViewInvoices : undefined}
                  onToggleActive={permissions.canEditClients ? creator.inactivateClient : undefined}
                />
              ) : null;
            })}
          </tbody>
        </table>
        {total === 0 ? (
          <EmptyState
            list={['clients', 'orders']}
            message="No se encontraron clientes."
            hint={
              creator.filters.hideAssigned
                ? 'Los clientes que ya tienen ruta están ocultos.'
                : undefined
            }
          />
        ) : null}
      </div>
      {pages > 1 ? (
        <footer className={`pager ${styles.pager}`}>
          <button
            className="btn small"
            type="button"
            disabled={page === 1}
            onClick={() => turnTo(page - 1)}
          >
            ← Anterior
          </button>
          <span className="page">
            {`Página ${page} de ${pages}${isMobile ? '' : ` (${total} clientes)`}`}
          </span>
          <button
            className="btn small"
            type="button"
            disabled={page === pages}
            onClick={() => turnTo(page + 1)}
          >
            Siguiente →
          </button>
        </footer>
      ) : null}
    </div>
  );
}
