/*
 * Edits the levels of a volume discount, each a quantity and a percentage. Until a list is stored
 * it shows SHOWN_TIERS, and the first change of any kind stores the complete list with that change
 * in it. The modal imports the same constant to store the levels when the user saves without an
 * edit, so what is shown and what is saved agree.
 */
import styles from '@/offers/sections/PlanDialogs.module.css';
import { FigureField, RemoveButton } from '@/offers/sections/PlanFields';
import type { BenefitFormProps } from './BenefitFields';
import type { VolumeTier } from './beneficioOferta';

/** Stored with the first edit, or with "Guardar". */
export const SHOWN_TIERS: VolumeTier[] = [
  { cantidad: 6, descuento: 5 },
  { cantidad: 12, descuento: 10 },
  { cantidad: 24, descuento: 15 },
];

export function LadderForm({ parametros, onUpdate }: BenefitFormProps) {
  // Only a missing list brings up the suggested levels; a stored one is shown as it is, even if
  // empty.
  const tiers = parametros.tiers ?? SHOWN_TIERS;
  // Setting level 2 to 18 on an untouched ladder stores 6, 18 and 24 with their discounts. Levels
  // keep the order in which they were added, a new one entering last as 0 and 0, and a sole level
  // has no remove button.
  const setTiers = (changed: VolumeTier[]) => onUpdate('tiers', changed);
  return (
    <>
      <p className="muted">Define los niveles de descuento según la cantidad comprada</p>
      {tiers.map((tier, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: levels have no identity but their place
        <div key={place} className={styles.fields}>
          <FigureField
            kind="units"
            label={`Nivel ${place + 1}`}
            suffix="unidades ="
            placeholder="Cant."
            value={tier.cantidad}
            onChange={(units) => setTiers(tiers.with(place, { ...tier, cantidad: Number(units) }))}
          />
          <FigureField
            label="Descuento"
            suffix="% dcto"
            placeholder="%"
            kind="percent"
            value={tier.descuento}
            onChange={(percent) =>
              setTiers(tiers.with(place, { ...tier, descuento: Number(percent) }))
            }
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
