import { EmptyState } from '@/controls/EmptyState';
import { AlertKpiCard } from '@/intelligence/inventory-health/alerts/AlertKpiCard';
import { buildAlertBuckets } from '@/intelligence/inventory-health/alerts/alertBuckets';
import { ALERT_LISTS, ALERT_ORDER } from '@/intelligence/inventory-health/alerts/alertLists';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { InventoryTable } from '@/intelligence/inventory-health/shared/InventoryTable';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ListTitle } from '@/intelligence/inventory-health/shared/ListTitle';
import { totalOf } from '@/intelligence/shared/figures';
import cells from '../shared/cells.module.css';
import styles from './alerts.module.css';

const ROWS_SHOWN = 50;

export function InventoryAlertsTab() {
  const {
    productsData,
    excludedSkus,
    gapUnits,
    businessDays,
    activeAlertList,
    setActiveAlertList,
  } = useInventoryHealthState();
  const buckets = buildAlertBuckets(
    productsData,
    excludedSkus,
    gapUnits,
    businessDays.totalBusinessDays,
  );
  const { card, title, accent, columns, emptyText, Row } = ALERT_LISTS[activeAlertList];
  const rows = buckets[activeAlertList];
  return (
    <>
      <div className={styles.cards}>
        {ALERT_ORDER.map((key) => (
          <AlertKpiCard
            key={key}
            card={ALERT_LISTS[key].card}
            value={buckets[key].length}
            isActive={key === activeAlertList}
            onClick={() => setActiveAlertList(key)}
          />
        ))}
      </div>
      {rows.length ? (
        <section key={activeAlertList} className="layout-stack-md">
          <ListTitle icon={card.icon} color={card.color} title={title} accent={accent}>
            {activeAlertList === 'OUT' && (
              <p className={cells.bad}>
                Total Perdido (Ciclo): {formatPesos(totalOf(rows, (row) => row.lostMoneyInCycle))}
              </p>
            )}
          </ListTitle>
          <InventoryTable label={title} columns={columns} minWidth={540}>
            {rows.slice(0, ROWS_SHOWN).map((row) => (
              <Row key={row.sku} row={row} />
            ))}
          </InventoryTable>
        </section>
      ) : (
        <EmptyState list={null} icon={<card.icon aria-hidden="true" />} message={emptyText} />
      )}
    </>
  );
}
