/*
 * Draws one inventory alert as a list item: name, state pill, a line of detail and the days of
 * coverage. The detail line depends on the stock first and on the reference date second.
 */
import { formatCount } from '@/core/formatting/numberFormats';
import { coverageText, type InventoryAlert } from '@/fieldwork/inventoryAlerts';
import styles from './InventoryAlertsPanel.module.css';

const REFERENCE_LABELS = {
  exacta: 'Agotado desde',
  actualizacion: 'Última actualización del stock',
  ultimaVenta: 'Última venta registrada',
};

function detailOf({ stock, agotadoReferencia, agotadoReferenciaTipo }: InventoryAlert): string {
  // Must come first: a product that still has stock may carry a reference date too, and "Agotado
  // desde" would be untrue for it.
  if (stock > 0) return `${formatCount(stock)} unidades disponibles`;
  if (!agotadoReferencia || !agotadoReferenciaTipo) return 'Sin fecha histórica disponible';
  // Kind "exacta" with the label 01/06/2026 gives "Agotado desde: 01/06/2026".
  return `${REFERENCE_LABELS[agotadoReferenciaTipo]}: ${agotadoReferencia.label}`;
}

export function InventoryAlertCard({ alert }: { alert: InventoryAlert }) {
  return (
    <li className={styles.alert}>
      <div>
        <b>{alert.nombre}</b>
        {alert.stock === 0 ? (
          <span className="pill no">AGOTADO</span>
        ) : (
          <span className={`pill waiting ${styles.runningOut}`}>DESABASTECIMIENTO</span>
        )}
        <small>{detailOf(alert)}</small>
      </div>
      <p className={styles.coverage}>
        <b>{coverageText(alert.coberturaDias).toUpperCase()}</b>
        <small>COBERTURA</small>
      </p>
    </li>
  );
}
