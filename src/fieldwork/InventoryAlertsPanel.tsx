/*
 * Shows the products that are gone or nearly gone in a list that folds, or a status message when
 * there are none. The orders are first read into a sales history through `useSlicedResult`; the
 * alerts are then derived from that history and the catalogue while rendering. Until the history
 * is there the alerts count as empty, which is why the empty branch also has to cover loading.
 * Long lists are drawn in two steps, a first batch and then the rest.
 */
import { Check, ChevronDown, ChevronUp, Info, TriangleAlert } from 'lucide-react';
import { useDeferredValue, useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { EmptyState } from '@/controls/EmptyState';
import { useSlicedResult } from '@/controls/useSlicedResult';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { InventoryAlertCard } from '@/fieldwork/InventoryAlertCard';
import {
  CRITICAL_COVERAGE_DAYS,
  findInventoryAlerts,
  readSalesHistory,
} from '@/fieldwork/inventoryAlerts';
import styles from './InventoryAlertsPanel.module.css';

export interface InventoryAlertsPanelProps {
  catalogo: Producto[];
  /** The history that gives the selling pace. */
  allPedidos: Pedido[];
  /** Says so when there is nothing to alert; otherwise the panel then shows nothing. */
  showEmptyState?: boolean;
  fullPage?: boolean;
}

/** More than a screen holds. They are drawn at once, the others when the phone has time. */
const FIRST_CARDS = 20;

const NO_ALERTS = {
  loading: {
    Icon: Info,
    tone: undefined,
    title: 'Verificando inventario',
    text: 'Estamos completando los datos antes de calcular las alertas.',
  },
  noProducts: {
    Icon: Info,
    tone: styles.warning,
    title: 'Inventario no disponible',
    text: 'No hay productos cargados para verificar el stock.',
  },
  allWell: {
    Icon: Check,
    tone: styles.allWell,
    title: 'Stock todo en orden',
    text: `No hay productos agotados ni con cobertura crítica de ${CRITICAL_COVERAGE_DAYS} días o menos.`,
  },
};

/** Screen SIN_STOCK of the field homes. */
export function InventoryAlertsPanel({
  catalogo,
  allPedidos,
  showEmptyState = false,
  fullPage = false,
}: InventoryAlertsPanelProps) {
  const isLoading = useIsAwaited('products', 'orders');
  // `fullPage` only sets the initial state; if the prop changes later, the list stays as the user
  // left it.
  const [isOpen, setIsOpen] = useState(fullPage);
  const sales = useSlicedResult((signal) => readSalesHistory(allPedidos, signal));
  const alerts = sales ? findInventoryAlerts(catalogo, sales) : [];
  // Lags behind `alerts`: it is 0 at first and catches up in a later render of low priority. Only
  // the length is used, so the cards themselves come from the current alerts.
  const drawn = useDeferredValue(alerts, []).length;

  // The hooks stand above this point because React needs them called in the same order in each
  // render, also when the panel returns early.
  if (alerts.length === 0) {
    if (!showEmptyState) return null;
    const settled = catalogo.length === 0 ? NO_ALERTS.noProducts : NO_ALERTS.allWell;
    const { Icon, tone, title, text } = isLoading || !sales ? NO_ALERTS.loading : settled;
    return (
      <div className="card" role="status">
        <EmptyState
          list={null}
          icon={<Icon className={tone} aria-hidden="true" />}
          message={title}
          hint={text}
        />
      </div>
    );
  }

  const needs = alerts.length === 1 ? 'producto requiere atención' : 'productos requieren atención';
  // With 50 alerts the first pass draws max(0, 20) = 20 cards and the deferred one max(50, 20) =
  // 50. The count in the head comes from `alerts`, so it is complete from the start.
  const cards = alerts.slice(0, Math.max(drawn, FIRST_CARDS)).map((alert, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two products may share a SKU, and a card keeps no state
    <InventoryAlertCard key={place} alert={alert} />
  ));
  return (
    <section className={`card ${styles.panel}`}>
      <button
        type="button"
        className={styles.head}
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        <TriangleAlert className={styles.warning} aria-hidden="true" />
        <span>
          <b className="card-title">Alertas de inventario</b>
          <small>{`${alerts.length} ${needs}`}</small>
        </span>
        {isOpen ? <ChevronUp aria-hidden="true" /> : <ChevronDown aria-hidden="true" />}
      </button>
      <ul className={fullPage ? undefined : styles.limited} hidden={!isOpen}>
        {cards}
      </ul>
    </section>
  );
}
