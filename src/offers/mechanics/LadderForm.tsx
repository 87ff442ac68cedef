import styles from '@/offers/sections/PlanDialogs.module.css';
import { NumberField, RemoveButton, readWhole } from '@/offers/sections/PlanFields';
import type { BenefitFormProps } from './BenefitFields';
import type { VolumeTier } from './beneficioOferta';

/** Stored with the first edit, or with "Guardar". */
export const SHOWN_TIERS: VolumeTier[] = [
  { cantidad: 6, descuento: 5 },
  { cantidad: 12, descuento: 10 },
  { cantidad: 24, descuento: 15 },
];

export function LadderForm({ parametros, onUpdate }: BenefitFormProps) {
  const tiers = parametros.tiers ?? SHOWN_TIERS;
  const setTiers = (changed: VolumeTier[]) => onUpdate('tiers', changed);
  return (
    <>
      <p className="muted">Define los niveles de descuento según la cantidad comprada</p>
      {tiers.map((tier, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: levels have no identity but their place
        <div key={place} className={styles.fields}>
          <NumberField
            label={`Nivel ${place + 1}`}
            suffix="unidades ="
            placeholder="Cant."
            min={1}
            read={readWhole}
            value={tier.cantidad}
            onChange={(cantidad) => setTiers(tiers.with(place, { ...tier, cantidad }))}
          />
          <NumberField
            label="Descuento"
            suffix="% dcto"
            placeholder="%"
            min={0}
            max={100}
            value={tier.descuento}
            onChange={(descuento) => setTiers(tiers.with(place, { ...tier, descuento }))}
          />
          {tiers.length > 1 && (
            <RemoveButton
              title={`Eliminar nivel ${place + 1}`}
              onClick={() => setTiers(tiers.toSpliced(place, 1))}
            />
          )}
        </div>
      ))}
      <button
        className="btn small"
        type="button"
        onClick={() => setTiers([...tiers, { cantidad: 0, descuento: 0 }])}
      >
        + Agregar nivel
      </button>
    </>
  );
}
