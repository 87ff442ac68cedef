/*
 * Draws the summary card of one manifest: its heading, main amounts, outcomes, progress bar and
 * financial lines. The figures arrive ready in the movement, so the card calculates nothing and
 * formats amounts as pesos at the last step. The heading also reads the control tower, which gives
 * it the orders and clients for the Excel download and the action that closes the panel. Small row
 * components below keep the markup of the definition lists the same from figure to figure.
 */
import { FileSpreadsheet } from 'lucide-react';
import type { ComponentProps } from 'react';
import { useAction } from '@/controls/useAction';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { DeliveryMetricIcon } from '@/dispatch/control-tower/DeliveryMetricIcon';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import type { IncidentFigure } from '@/dispatch/history/manifestCardFigures';
import { getManifestLabel, showManifestDate } from '@/dispatch/history/manifestLabel';
import { exportManifestExcel } from '@/dispatch/movement/exportManifestExcel';
import type { ManifestMovement } from '@/dispatch/movement/manifestMovement';
import styles from './ManifestMovement.module.css';

/**
 * Taken from the icon component's own props, so an icon name it doesn't accept fails to compile
 * here.
 */
type MetricIcon = ComponentProps<typeof DeliveryMetricIcon>['type'];

interface ManifestGuideProps {
  manifest: ManifiestoEntrega;
  movement: ManifestMovement;
}

/** The manifest's figures at a glance. */
export function ManifestGuide({ manifest, movement }: ManifestGuideProps) {
  // Completed and delivered are different counts. Completed looks at every order found for the
  // manifest, even one that now belongs to another run, while the delivered figure looks at the
  // manifest's own orders. The progress is a whole number from 0 to 100, so it can serve as the
  // CSS width as it is.
  const { listed, completed, progress } = movement;
  return (
    <section className={`card ${styles.guide}`}>
      <GuideHead manifest={manifest} movement={movement} />
      <dl className={`figures ${styles.main}`}>
        <Figure icon="cash" label="Recaudo total" value={devicePesos(movement.recaudo)} />
        <Figure icon="orders" label="Pedidos" value={listed} />
        <Figure icon="driver" label="Pago entregador" value={devicePesos(movement.pago)} />
      </dl>
      <h3>
        <DeliveryMetricIcon type="news" size={16} />
        Novedades
      </h3>
      <dl className={styles.incidents}>
        <Outcome icon="delivered" label="Entregados" figure={movement.delivered} />
        <Outcome icon="resend" label="Reenvíos" figure={movement.resent} />
        <Outcome icon="cancelled" label="Anulados" figure={movement.annulled} />
        <Outcome icon="orders" label="Parciales" figure={movement.partial} />
      </dl>
      <p>{`${completed} completados de ${listed} pedidos`}</p>
      <div className="kpi-progress-row">
        <div className="kpi-progress-track">
          <div className="kpi-progress-fill" style={{ width: `${progress}%` }} />
        </div>
        <span className="kpi-progress-value">{`${progress}%`}</span>
      </div>
      <h3>Resumen financiero</h3>
      <dl className="facts">
        <Fact label="Valor original" amount={movement.valorOriginal} />
        <Fact label="Efectivo" amount={movement.efectivo} />
        <Fact label="Transferencia" amount={movement.transferencia} />
        <Fact label="Descuentos" amount={movement.descuentos} />
      </dl>
    </section>
  );
}

function GuideHead({ manifest, movement }: ManifestGuideProps) {
  // The close button is drawn on narrow screens alone; in the wide layout this heading offers no
  // way to close the movement.
  const { isNarrow, closeMovement, ordersById, clientes } = useControlTower();
  const { isBusy: isExporting, run } = useAction();
  // Hands over the whole order map, because the export picks the manifest's own orders itself.
  // Running it through the action gives the busy flag that disables the button, so a second click
  // can't start another download meanwhile.
  const download = () => run(() => exportManifestExcel(manifest, ordersById, clientes));
  return (
    <header>
      <div>
        <h2>{`Manifiesto ${getManifestLabel(manifest)}`}</h2>
        <p>{`Creado: ${showManifestDate(manifest) || '-'}`}</p>
      </div>
      {isNarrow ? (
        <button
          type="button"
          className="icon-btn"
          title="Cerrar movimiento de manifiesto"
          aria-label="Cerrar movimiento de manifiesto"
          onClick={closeMovement}
        >
          <DispatchIcon name="close" />
        </button>
      ) : null}
      <div className={styles.chips}>
        <span className="badge">{`Total: ${movement.listed}`}</span>
        <span className="badge tag-base">{`Finalizados: ${movement.completed}`}</span>
        <button
          type="button"
          className="btn small"
          title="Descargar manifiesto en Excel"
          disabled={isExporting}
          onClick={download}
        >
          <FileSpreadsheet aria-hidden="true" />
          Excel
        </button>
      </div>
    </header>
  );
}

interface FigureProps {
  icon: MetricIcon;
  label: string;
  /**
   * Shown as given: amounts must already be formatted, while plain counts can be passed as
   * numbers.
   */
  value: string | number;
}

function Figure({ icon, label, value }: FigureProps) {
  return (
    <div>
      <DeliveryMetricIcon type={icon} />
      <dt>{label}</dt>
      <dd>{value}</dd>
    </div>
  );
}

/**
 * Shows a count with its amount below. A partial delivery counts under both Entregados and
 * Parciales, so the four counts can add up to more than the orders. The amount of Parciales is
 * what was not handed over, not what the orders are worth.
 */
function Outcome({ icon, label, figure }: Omit<FigureProps, 'value'> & { figure: IncidentFigure }) {
  return (
    <div>
      <dt>
        <DeliveryMetricIcon type={icon} size={16} />
        {label}
      </dt>
      <dd>{figure.count}</dd>
      <dd>{devicePesos(figure.value)}</dd>
    </div>
  );
}

/**
 * Takes the bare number and formats it here, unlike Figure, which expects finished text for
 * amounts.
 */
function Fact({ label, amount }: { label: string; amount: number }) {
  return (
    <div>
      <dt>{label}</dt>
      <dd>{devicePesos(amount)}</dd>
    </div>
  );
}
