import { ArrowLeftRight } from 'lucide-react';
import { type ReactNode, useId } from 'react';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { ReturnProductPicker } from '@/orders/returns/ReturnProductPicker';
import { KIND_NAMES, type ReturnKind, type ReturnLimits } from '@/orders/returns/returnLines';
import { StagedReturnLines } from '@/orders/returns/StagedReturnLines';
import { useReturnsPanel } from '@/orders/returns/useReturnsPanel';
import styles from './CambiosDevoluciones.module.css';

export interface CambiosDevolucionesProps {
  catalogo: Producto[];
  /** Name of the order's price list, and its id where the host knows it. */
  currentListaPrecios: string;
  currentListaPreciosId?: string;
  /** Called with a function that adds the exchange or return lines to the present ones. */
  setOrdenActual(update: (lines: ItemPedido[] | undefined) => ItemPedido[]): void;
  /** Sum of the subtotals of the present lines, pesos. */
  totalFactura: number;
  isOrdenLocked?: boolean;
  /** Called after every successful processing. */
  onBack?(): void;
  /** The administrators' layout. */
  isAdmin?: boolean;
  /** Wide screens, with `isAdmin` only. */
  placeProcessButtonInHeader?: boolean;
  sinRestriccionesCambioDevolucion?: boolean;
  /** 20 when not given. */
  porcentajeMaximoCambioDevolucion?: number;
  /** 3 when not given. */
  unidadesMaximasCambioDevolucion?: number;
}

/** Adds exchange lines (0 pesos) and return lines (negative) to the order being built. */
export function CambiosDevoluciones(props: CambiosDevolucionesProps): ReactNode {
  const { isAdmin = false, isOrdenLocked = false } = props;
  const panel = useReturnsPanel(props);
  const isNarrow = useIsMobile();
  const titleId = useId();
  const kindName = KIND_NAMES[panel.kind];
  const isProcessedInHeader = Boolean(props.placeProcessButtonInHeader) && !isNarrow;

  const kindSwitch = <KindSwitch kind={panel.kind} onSelect={panel.setKind} />;
  const processButton = (
    <button
      className={`btn primary ${styles.process}`}
      type="button"
      disabled={!panel.canProcess}
      onClick={panel.process}
    >
      Procesar {kindName}
    </button>
  );

  return (
    <section className="card" aria-labelledby={titleId}>
      <div className="card-header">
        <ArrowLeftRight aria-hidden="true" />
        <div className={styles.heading}>
          <h2 className="card-title" id={titleId}>
            Cambios y Devoluciones
          </h2>
          <p className={styles.subtitle}>Gestiona cambios y devoluciones del pedido actual</p>
        </div>
        {isAdmin && kindSwitch}
        {isProcessedInHeader && processButton}
      </div>

      <div className={`card-content ${styles.body}`}>
        {!isAdmin && kindSwitch}
        <label className="field">
          <span>Motivo</span>
          <input
            className="input"
            placeholder="Ej: Productos vencidos, averiados..."
            value={panel.reason}
            onChange={({ target }) => panel.setReason(target.value)}
          />
        </label>
        <div className={`notice info ${styles.action}`}>
          <strong>Acción de {kindName}</strong>
          <span>{actionText(panel.kind, panel.limits)}</span>
        </div>
        <ReturnProductPicker kindName={kindName} picker={panel.picker} />
        {panel.staged.length > 0 && (
          <StagedReturnLines
            kind={panel.kind}
            lines={panel.staged}
            onRemove={panel.remove}
            onToggleRestock={panel.toggleRestock}
          />
        )}
        {!isProcessedInHeader && (
          <div className={styles.end}>
            {processButton}
            {isOrdenLocked && (
              <p className="muted">
                solo puedes procesar cuando estes facturando o editando el pedido.
              </p>
            )}
          </div>
        )}
      </div>
    </section>
  );
}

function actionText(kind: ReturnKind, { unlimited, units, percent }: ReturnLimits): string {
  if (unlimited) {
    const action =
      kind === 'Cambio' ? 'Se registrará el cambio' : 'Se descontará el valor de los productos';
    return `${action} sin límites de unidades ni porcentaje para este usuario.`;
  }
  const action =
    kind === 'Cambio'
      ? 'Se registrará el cambio cuando sea por el mismo producto'
      : 'Se descontará el valor de los productos en esta factura';
  return `${action}. Máximo ${units} unidades y ${percent}% del valor del pedido.`;
}

function KindSwitch({ kind, onSelect }: { kind: ReturnKind; onSelect(kind: ReturnKind): void }) {
  return (
    <fieldset className={`seg-nav ${styles.kinds}`} aria-label="Tipo de operación">
      {(['Cambio', 'Devolucion'] as const).map((choice) => (
        <button
          key={choice}
          className={choice === kind ? 'seg-nav-btn active' : 'seg-nav-btn'}
          type="button"
          aria-pressed={choice === kind}
          onClick={() => onSelect(choice)}
        >
          {KIND_NAMES[choice]}
        </button>
      ))}
    </fieldset>
  );
}
