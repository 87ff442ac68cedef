import type { ReactNode } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import type { ManifestCardFigures } from '@/dispatch/history/manifestCardFigures';
import styles from './ManifestHistory.module.css';

interface ChipProps {
  label: string;
  amount: number;
  /** Stays on the card also when there is nothing to tell. */
  always?: boolean;
  children?: ReactNode;
}

function Chip({ label, amount, always = false, children }: ChipProps) {
  if (amount <= 0 && !always) return null;
  return (
    <span className={styles.chip}>
      {label} <b className={styles.strong}>{devicePesos(amount)}</b>
      {children}
    </span>
  );
}

export interface PayChipsProps {
  manifest: ManifiestoEntrega;
  figures: ManifestCardFigures;
}

/** What the deliverer's pay is made of, and the travel costs beside it. */
export function PayChips({ manifest, figures }: PayChipsProps) {
  const { isNarrow } = useControlTower();
  const { tipoDespacho, gastosPagados } = manifest;
  const isUrban = tipoDespacho === 'URBANO';
  const isTravel = tipoDespacho === 'VIAJERO';
  const bonus = toFiniteNumber(manifest.bonoDispersionAplicado);
  const distancePay = toFiniteNumber(manifest.tarifaKm);
  return (
    <div className={styles.pay}>
      {isNarrow ? null : <span>DESGLOSE:</span>}
      {isUrban ? <Chip label="Base:" amount={toFiniteNumber(manifest.pagoBase)} /> : null}
      <Chip label="Recaudo:" amount={toFiniteNumber(manifest.tarifaCantidad)} always={!isNarrow} />
      <Chip
        label={isUrban ? 'Puntos:' : 'Km:'}
        amount={isUrban ? Math.max(0, distancePay - bonus) : distancePay}
        always={!isNarrow}
      >
        <ManifestMark manifestId={manifest.id} />
      </Chip>
      {isUrban ? <Chip label="Dispersión:" amount={bonus} /> : null}
      {isTravel ? <Chip label="Gasolina:" amount={figures.gasolina} /> : null}
      {isTravel ? <Chip label="Peajes:" amount={figures.peajes} /> : null}
      {gastosPagados === undefined ? null : (
        <span className={`badge ${gastosPagados ? 'tag-base' : ''}`}>
          {gastosPagados ? 'Gastos Registrados' : 'Pendiente Cierre'}
        </span>
      )}
    </div>
  );
}

/** Lets whoever looks after the costs keep an eye on a manifest. */
function ManifestMark({ manifestId }: { manifestId: string }) {
  const { markedManifestIds, toggleManifestMark } = useControlTower();
  const { hasAny } = usePermissions();
  if (!hasAny(['costos:ver', 'utilidad:ver', 'rentabilidad:ver'])) return null;
  return (
    <button
      type="button"
      className={`reach ${styles.mark}`}
      aria-label="Marcar manifiesto"
      aria-pressed={markedManifestIds.has(manifestId)}
      onClick={() => toggleManifestMark(manifestId)}
    >
      <DispatchIcon name="eye" />
    </button>
  );
}
