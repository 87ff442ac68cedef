/*
 * Shows the sales list under preparation in a modal, where it can be named, looked through and
 * emptied. It holds no state: entries and name come from the list object, and edits go back
 * through its methods. Totals are worked out on each render, while the entries are grouped by
 * client for display, with one tile per client and one block per product inside it.
 */
import { EmptyState } from '@/controls/EmptyState';
import { Modal } from '@/controls/Modal';
import { formatCOP } from '@/core/formatting/money';
import { normalizeSkuKey } from '@/core/records/skuKey';
import type { RotationSalesListEntry } from '@/core/storage/rotationSalesList';
import { totalOf } from '@/intelligence/shared/figures';
import { ClientHeading } from '../ClientHeading';
import { Facts } from '../Facts';
import styles from '../RotationAssistant.module.css';
import { formatLastPurchase, formatPresentation, formatUnits } from '../rotationFormats';
import { groupSalesList } from './salesListGroups';
import type { RotationSalesList } from './useRotationSalesList';

/**
 * The caller owns both the list and the visibility.
 */
export interface SalesListDialogProps {
  /**
   * Must be the same list that the assistant adds to, or new entries won't show up here.
   */
  list: RotationSalesList;
  /**
   * Called when the modal asks to close; the list is left as it is.
   */
  onClose(): void;
}

/**
 * The modal is open for as long as this is rendered, so closing means that the parent stops
 * rendering it.
 */
export function SalesListDialog({ list, onClose }: SalesListDialogProps) {
  const { entries, distinctClients: clients } = list;
  // Counted by normalized key, so spellings of a SKU that share a key are one product, even when
  // several clients have it.
  const products = new Set(entries.map(({ sku }) => normalizeSkuKey(sku))).size;
  // Formatted once, because the footer and the facts show the same sum.
  const revenue = formatCOP(totalOf(entries, (entry) => entry.estimatedRevenue30d));
  // Clearing an empty list would still announce success, hence the disabled button. The name
  // survives a clear.
  const footer = (
    <>
      <p className={styles.sum}>{`${clients} clientes | ${products} productos | ${revenue}`}</p>
      <button className="btn" type="button" disabled={!entries.length} onClick={() => list.clear()}>
        Limpiar lista
      </button>
    </>
  );
  // A blank name falls back to a general title, while the input keeps the text exactly as typed,
  // spaces included.
  return (
    <Modal
      open
      onClose={onClose}
      title={list.name.trim() || 'Lista comercial sugerida'}
      subtitle="Aqui vas reuniendo clientes y productos para preparar la salida real cuando llegue la mercancia."
      maxWidth="920px"
      useSheetMobile
      footer={footer}
    >
      <div className="layout-stack-lg">
        <label className="field">
          <span>Nombre de la lista</span>
          <input
            className="input"
            placeholder="Ej: Salida Ambala abril"
            value={list.name}
            onChange={({ target }) => list.setName(target.value)}
          />
        </label>
        <Facts
          facts={{ Clientes: clients, Productos: products, 'Potencial 30d': revenue }}
          isLarge
        />
        {entries.length ? (
          <Groups entries={entries} />
        ) : (
          <EmptyState
            list={null}
            message="Todavia no has agregado clientes a la lista desde este asistente."
          />
        )}
      </div>
    </Modal>
  );
}

/**
 * The groups arrive sorted and are shown in that order. Within a tile the SKU serves as the key,
 * which relies on a client being listed once per product.
 */
function Groups({ entries }: Pick<RotationSalesList, 'entries'>) {
  return (
    <ul className="layout-stack-md">
      {groupSalesList(entries).map((group) => (
        <li key={group.clientId} className={styles.tile}>
          <ClientHeading client={group} />
          <Facts
            facts={{
              'Productos:': group.entries.length,
              'Venta 30d:': formatUnits(group.units),
              'Potencial:': formatCOP(group.revenue),
            }}
          />
          {group.entries.map((entry) => (
            <ListedProduct key={entry.sku} entry={entry} />
          ))}
        </li>
      ))}
    </ul>
  );
}

/**
 * Shows the figures as they were stored when the client was added, so a later change to the plan
 * or the catalogue doesn't alter them.
 */
function ListedProduct({ entry }: { entry: RotationSalesListEntry }) {
  return (
    <div className={`layout-stack-md ${styles.note}`}>
      <div>
        <strong>{entry.productName}</strong>
        <small>{`${entry.sku} | ${formatPresentation(entry.presentation)} | Precio sugerido ${formatCOP(entry.suggestedUnitPrice)}`}</small>
        <small>{`Ha comprado ${formatUnits(entry.purchasedUnits)} | Ultima compra ${formatLastPurchase(entry.lastPurchaseDate)}`}</small>
      </div>
      <Facts
        facts={{
          'Compra:': formatUnits(entry.sourceQuantity),
          'Meta:': `${entry.targetSellWindowDays} dias`,
          'Venta 30d:': formatUnits(entry.estimatedUnits30d),
          'Ingreso:': formatCOP(entry.estimatedRevenue30d),
        }}
      />
    </div>
  );
}
