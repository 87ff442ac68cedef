/*
 * Draws one entry of a master list with its edit and remove buttons. The kind decides what is
 * added to the name: a coloured tile and colour code for a no-sale reason, a pin and trip cost for
 * a zone.
 */
import { CircleDollarSign, MapPin } from 'lucide-react';
import { resolveNoVentaButtonColor, resolveNoVentaIcon } from '@/controls/noVentaReasons';
import { formatDecimal } from '@/core/formatting/numberFormats';
import type { MaestroItem } from '@/core/records/maestroItem';
import { type MasterListKind, masterItemName } from '@/settings/lists/masterListRules';
import { NoSaleReasonTile } from '@/settings/lists/NoSaleReasonTile';
import { estimateZoneTrip } from '@/settings/lists/zoneList';
import { RowButtons } from '@/settings/RowButtons';
import styles from './MasterItemRow.module.css';

export interface MasterItemRowProps {
  item: MaestroItem;
  /** From 0; decides the colour of a no-sale reason that has none. */
  place: number;
  kind: MasterListKind;
  /**
   * True while the form holds this item; the row is then highlighted and its edit button gets
   * canEdit as false.
   */
  isEdited: boolean;
  onEdit(): void;
  onRemove(): void;
}

export function MasterItemRow({
  item,
  place,
  kind,
  isEdited,
  onEdit,
  onRemove,
}: MasterItemRowProps) {
  const name = masterItemName(item);
  const color = resolveNoVentaButtonColor(item, place);
  return (
    <li className={`config-item ${isEdited ? styles.edited : ''}`}>
      <div className={styles.what}>
        {kind === 'noSaleReason' ? (
          <NoSaleReasonTile icon={resolveNoVentaIcon(item)} color={color} />
        ) : null}
        {kind === 'zone' ? <MapPin className={styles.pin} aria-hidden="true" /> : null}
        <div className={styles.words}>
          <strong>{name}</strong>
          {kind === 'noSaleReason' ? <small>{color}</small> : null}
          {kind === 'zone' ? <ZoneCost zone={item} /> : null}
        </div>
      </div>
      <RowButtons name={name} canEdit={!isEdited} canRemove onEdit={onEdit} onRemove={onRemove} />
    </li>
  );
}

/** A trip there at today's prices, else what it cost when the zone was saved. */
function ZoneCost({ zone }: { zone: MaestroItem }) {
  // The toll count is doubled for display: 3 gives "6 peajes" and 0 gives "0 peajes", while
  // undefined leaves that part out.
  const { peajesIda, costoTotalViajeCOP } = zone;
  const estimate = estimateZoneTrip(masterItemName(zone), peajesIda);
  // With || an estimate of 0 also falls back to the saved cost, which ?? would not do.
  const total = estimate?.costoTotalViajeCOP || costoTotalViajeCOP;
  // Without a cost the whole line is left out, tolls included.
  if (!total) return null;
  return (
    <small className={styles.cost}>
      <CircleDollarSign aria-hidden="true" />
      {`$${formatDecimal(total)}`}
      {peajesIda === undefined ? '' : ` · ${2 * peajesIda} peajes`}
    </small>
  );
}
