/*
 * Shows the best zone's name and amount with a map of its shape. The value is split into name and
 * amount, the name finds the zone among those of the view, and its coordinates are projected into
 * the units in which ZoneMap draws. A missing zone, amount or outline has its own note.
 */
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import styles from '@/kpi/engine/card/TopZoneCard.module.css';
import { findZone, projectZonePolygon, splitTopZoneValue } from '@/kpi/engine/card/topZone';
import { ValueText } from '@/kpi/engine/card/ValueText';
import { ZoneMap } from '@/kpi/engine/card/ZoneMap';

/** Units between the outline and the edge of its drawing. */
const INSET = 6;

/** The best zone with its outline. */
export function TopZoneCard({ view }: CardViewProps) {
  const { zoneName, amountText } = splitTopZoneValue(view.val);
  // This text arrives in the place of a name when no zone is set up, so it is compared without
  // regard to case and not looked up.
  const hasZones = zoneName.toLowerCase() !== 'sin zona configurada';
  const zone = hasZones ? findZone(view.zonasDistribucion, zoneName) : undefined;
  // The projection and the map must get the same rounded size, or the outline would not fit its
  // frame. A scale of 0.6 gives 168 by 106.
  const width = Math.round(280 * view.scale);
  const height = Math.round(176 * view.scale);
  const outline = projectZonePolygon(zone?.coordenadas, width, height, INSET);
  // With an amount but no outline the map still appears, under the caption "Mejor Zona".
  return (
    <>
      <div className={styles.zone}>
        {(outline || amountText) && (
          <figure style={{ width, color: zone?.color || view.accentColor }}>
            <ZoneMap id={view.instanceId} width={width} height={height} outline={outline} />
            <figcaption className={shared.caption}>
              {outline ? 'Zona Real' : 'Mejor Zona'}
            </figcaption>
          </figure>
        )}
        <ValueText text={zoneName} size="1.15rem" />
        {amountText && <b className={shared.accentWord}>{amountText}</b>}
        {!amountText && hasZones && <small>Sin valor de ventas</small>}
        {!hasZones && <small className={styles.missing}>Configura zonas para ver resultado</small>}
        {hasZones && !outline && <small>La zona no tiene poligono en ZoneManager</small>}
      </div>
      <CardFoot view={view} withDescription />
    </>
  );
}
