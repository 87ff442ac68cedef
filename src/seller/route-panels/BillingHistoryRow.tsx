/*
 * Shows one product of the purchase history with its rotation, stock and a line ready to add.
 * Quantity and packaging start from the suggestion and can be changed until the add button passes
 * them up. On a phone the quantity is entered in a dialog, elsewhere directly in the field, and
 * both ways end in the same setter.
 */
import { useState } from 'react';
import { NumberField } from '@/controls/NumberField';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { QuantityDialog } from '@/orders/card/QuantityDialog';
import type { SugerenciaHistorial } from '@/seller/indicators/purchaseSuggestion';
import styles from '@/seller/route-panels/BillingHistoryPanel.module.css';
import { type Rotation, rotationOf, stockLevelOf } from '@/seller/route-panels/billingHistory';

export interface BillingHistoryRowProps {
  row: SugerenciaHistorial;
  /** A row that the search leaves out keeps what was typed into it. */
  isShown: boolean;
  usualPackaging: string;
  empaques: readonly string[];
  frequencyDays: number;
  /**
   * Disables the controls and also hides a quantity dialog that is already open.
   */
  isLocked: boolean;
  /**
   * Gets the values at the time of the click; the row keeps them afterwards.
   */
  onAdd(row: SugerenciaHistorial, units: number, packaging: string): void;
}

const ROTATION_PILLS: Record<Rotation, string> = { ALTA: 'ok', MEDIA: 'scheduled', BAJA: 'urgent' };

/** What the seller has chosen; it starts over when the row suggests something else. */
function useChosenLine(suggestedUnits: number, usualPackaging: string) {
  // Identifies the suggestion that the choice was based on. Going from 3 to 4 units turns
  // "3|UNIDAD" into "4|UNIDAD", which no longer matches the stored origin and discards the choice.
  // A change in stock or price alone leaves it as it is.
  const origin = `${suggestedUnits}|${usualPackaging}`;
  const start = { origin, units: suggestedUnits, packaging: usualPackaging };
  const [line, setLine] = useState(start);
  // Setting state during render makes React render again at once, before the outdated choice is
  // painted. The origins match in that second pass, so it does not loop.
  if (line.origin !== origin) setLine(start);
  return {
    units: line.units,
    packaging: line.packaging,
    // Negative input becomes 0, and so does a cleared field, since Number('') is 0; the add button
    // is then disabled. Spreading the line keeps its origin, without which the edit would be reset
    // in the next render.
    setUnits: (units: number) => setLine({ ...line, units: Math.max(units, 0) }),
    setPackaging: (packaging: string) => setLine({ ...line, packaging }),
  };
}

export function BillingHistoryRow(props: BillingHistoryRowProps) {
  const { row, usualPackaging, empaques, isLocked } = props;
  const { nombre } = row;
  const isPhone = useIsMobile();
  const today = useWorkingDate();
  const { units, packaging, setUnits, setPackaging } = useChosenLine(
    row.unidadesSugeridas,
    usualPackaging,
  );
  // Kept as text so that an untouched field shows its placeholder. It is a note for the seller:
  // onAdd does not receive it, and a new suggestion does not clear it.
  const [clientStock, setClientStock] = useState('');
  const [isDialogOpen, setIsDialogOpen] = useState(false);
  // This has to come after the hooks, which React needs in the same order in every render. The row
  // stays mounted while it returns null, and so keeps its state.
  if (!props.isShown) return null;

  const rotation = rotationOf(row, props.frequencyDays, today);
  // The select needs an option for its starting value. With CAJA offered and UNIDAD as the usual
  // packaging, the list becomes UNIDAD, CAJA.
  const packagings = empaques.includes(usualPackaging) ? empaques : [usualPackaging, ...empaques];
  return (
    <li className={`card ${styles.row}`}>
      <h2 className={styles.name}>{[nombre, row.presentacion].filter(Boolean).join(' ')}</h2>
      {rotation && (
        <span className={`pill ${ROTATION_PILLS[rotation]} ${styles.rotation}`}>
          {rotation} ROTACIÓN
        </span>
      )}
      <div className={styles.controls}>
        <select
          aria-label={`Empaque de ${nombre}`}
          disabled={isLocked}
          value={packaging}
          onChange={(event) => setPackaging(event.target.value)}
        >
          {packagings.map((name) => (
            <option key={name}>{name}</option>
          ))}
        </select>
        <NumberField
          kind="units"
          className={`input ${styles.units}`}
          aria-label={`Cantidad de ${nombre}`}
          disabled={isLocked}
          readOnly={isPhone}
          value={units}
          onClick={() => setIsDialogOpen(isPhone)}
          onKeyDown={(event) => event.key === 'Enter' && setIsDialogOpen(isPhone)}
          onChange={(typed) => setUnits(Number(typed))}
        />
        <NumberField
          kind="units"
          aria-label={`Inventario del cliente de ${nombre}`}
          placeholder={isPhone ? 'Inv.' : 'Inv. Cliente'}
          disabled={isLocked}
          value={clientStock}
          onChange={setClientStock}
        />
        <button
          className="btn small primary"
          type="button"
          disabled={isLocked || row.stockDisponible <= 0 || units <= 0}
          onClick={() => props.onAdd(row, units, packaging)}
        >
          Añadir
        </button>
      </div>
      <p className={styles.origin}>
        <span>SKU: {row.sku}</span>
        <span>
          Últ. Compra: <time>{row.fechaUltimaCompra}</time>
        </span>
      </p>
      <div className={styles.counts}>
        <p>
          <b>{row.unidadesHistorial}</b> Historial
        </p>
        <p>
          <b>{row.unidadesSugeridas}</b> Sugerido
        </p>
        <p className={styles[stockLevelOf(row)]}>
          <b>{row.stockDisponible}</b> Stock
        </p>
      </div>
      {isDialogOpen && !isLocked && (
        <QuantityDialog
          productName={nombre}
          units={units}
          onCancel={() => setIsDialogOpen(false)}
          onConfirm={(typed) => {
            // Goes through the same floor at 0 as direct typing.
            setUnits(typed);
            setIsDialogOpen(false);
          }}
        />
      )}
    </li>
  );
}
