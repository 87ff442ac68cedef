import { ChevronDown, ChevronUp, TriangleAlert } from 'lucide-react';
import { useState } from 'react';
import { formatDay } from '@/core/formatting/dateFormats';
import type { Cliente } from '@/core/records/cliente';
import { firstFilledText } from '@/core/text/trimmedText';
import type { PendingRouteVisit } from '@/seller/route-edits/pendingRouteVisits';
import styles from './RouteClientList.module.css';
import { findListClient } from './routeListRows';

interface PendingVisitsPanelProps {
  visits: readonly PendingRouteVisit[];
  clientes: readonly Cliente[];
  onMoveToToday?(items: PendingRouteVisit[]): void;
}

/** Visits of earlier days that were never made. A mark holds for every visit of its client. */
export function PendingVisitsPanel({ visits, clientes, onMoveToToday }: PendingVisitsPanelProps) {
  const [isOpen, setIsOpen] = useState(false);
  const [marks, setMarks] = useState<readonly string[]>([]);
  const marked = marks.filter((id) => visits.some((visit) => visit.cliente_id === id));
  const Chevron = isOpen ? ChevronUp : ChevronDown;

  const toggle = (id: string) =>
    setMarks(marked.includes(id) ? marked.filter((other) => other !== id) : [...marked, id]);

  const move = () => {
    if (!onMoveToToday) return;
    onMoveToToday(visits.filter((visit) => marked.includes(visit.cliente_id)));
    setMarks([]);
    setIsOpen(false);
  };

  return (
    <div className={styles.pending}>
      <button
        className="notice"
        type="button"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        <TriangleAlert aria-hidden="true" />
        <span>Tienes {visits.length} pendientes anteriores</span>
        <Chevron aria-hidden="true" />
      </button>
      {isOpen && (
        <>
          <div className={styles.pendingLines}>
            {visits.map((visit, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a client may stand twice on one route
              <label key={place} className={styles.choice}>
                <input
                  type="checkbox"
                  checked={marked.includes(visit.cliente_id)}
                  onChange={() => toggle(visit.cliente_id)}
                />
                <span className="cut">
                  {firstFilledText(
                    findListClient(clientes, visit.cliente_id)?.nombre_negocio,
                    visit.cliente,
                    'Cliente Desconocido',
                  )}
                  <small>Fecha: {formatDay(visit.originalDate)}</small>
                </span>
              </label>
            ))}
          </div>
          <button
            className="btn primary whole"
            type="button"
            disabled={marked.length === 0}
            onClick={move}
          >
            Mover {marked.length} a Hoy
          </button>
        </>
      )}
    </div>
  );
}
