import { useDeferredValue, useState } from 'react';
import { alertAndLog } from '@/controls/useAction';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import { OrderParcel } from '@/dispatch/control-tower/OrderParcel';
import { OrderParcelList } from '@/dispatch/control-tower/OrderParcelList';
import { getManifestLabel } from '@/dispatch/history/manifestLabel';
import { sumOf } from '@/dispatch/history/manifestOrders';
import { searchCandidates, selectEditCandidates } from '@/dispatch/manifest-edit/editCandidates';
import { saveManifestEdit } from '@/dispatch/manifest-edit/manifestEditSave';
import { measureRun } from '@/dispatch/manifest-edit/measureRun';
import styles from './ManifestEdit.module.css';

/** Adds orders to a manifest and takes them off. */
export function ManifestEditView() {
  const { editedManifest } = useControlTower();
  return editedManifest ? <ManifestEditor manifest={editedManifest} /> : null;
}

function ManifestEditor({ manifest }: { manifest: ManifiestoEntrega }) {
  const tower = useControlTower();
  const { editedOrderIds, ordersById, isBusy } = tower;
  const { has } = usePermissions();
  const [openedOrders] = useState(ordersById);
  // An order that isn't loaded can't be shown, but it stays on the manifest.
  const carried = editedOrderIds.flatMap((id) => ordersById.get(id) ?? []);
  const total = sumOf(carried, (order) => toFiniteNumber(order.total));

  const save = async () => {
    if (!has('entregas:asignar')) return;
    await tower.runWrite(
      async () => {
        const outcome = await saveManifestEdit(manifest, editedOrderIds, {
          ...tower,
          openedOrders,
          measureRun: (run, stops) => measureRun(tower, run, stops),
        });
        if (outcome !== 'saved') {
          showWarningAlert(outcome.warning);
          return;
        }
        showSuccessAlert('Manifiesto actualizado (pago recalculado)');
        tower.closeManifestEdit();
      },
      alertAndLog('Error actualizando manifiesto', '[Manifiesto] Error al actualizar:'),
    );
  };

  return (
    <div className={styles.editor}>
      <div className={`grid grid-2 ${styles.lists}`}>
        <section className={`card ${styles.orders}`}>
          <header className="card-header">
            <div>
              <h2 className="card-title">{`Editar manifiesto ${getManifestLabel(manifest)}`}</h2>
              <p className={styles.sum}>
                {`${carried.length} pedidos seleccionados • Total: `}
                <b>{devicePesos(total)}</b>
              </p>
            </div>
          </header>
          <ol className={styles.carried}>
            {carried.map((order, index) => (
              <OrderParcel
                key={order.id}
                order={order}
                index={index}
                isPicked
                onToggle={(id) =>
                  tower.setEditedOrderIds((ids) => ids.filter((other) => other !== id))
                }
              />
            ))}
          </ol>
        </section>
        <AddableOrders manifest={manifest} />
      </div>
      <footer className="action-bar">
        <button type="button" className="btn" disabled={isBusy} onClick={tower.closeManifestEdit}>
          Cancelar
        </button>
        <button type="button" className="btn primary" disabled={isBusy} onClick={save}>
          {isBusy ? 'Guardando...' : 'Guardar cambios'}
        </button>
      </footer>
    </div>
  );
}

function AddableOrders({ manifest }: { manifest: ManifiestoEntrega }) {
  const { editSearch, setEditSearch } = useControlTower();
  return (
    <section className={`card ${styles.orders}`}>
      <header className="card-header">
        <h2 className="card-title with-icon">
          <DispatchIcon name="plus" />
          Agregar pedidos
        </h2>
      </header>
      <div className={`layout-toolbar ${styles.find}`}>
        <input
          className="input"
          type="search"
          placeholder="Buscar"
          aria-label="Buscar pedidos"
          value={editSearch}
          onChange={(event) => setEditSearch(event.target.value)}
        />
      </div>
      <FoundOrders manifest={manifest} search={useDeferredValue(editSearch)} />
    </section>
  );
}

interface FoundOrdersProps {
  manifest: ManifiestoEntrega;
  search: string;
}

/** Apart from the search field, which mustn't wait while this looks among fifty thousand orders. */
function FoundOrders({ manifest, search }: FoundOrdersProps) {
  const { allPedidos, editedOrderIds, setEditedOrderIds, findClient } = useControlTower();
  const candidates = selectEditCandidates(allPedidos, manifest, editedOrderIds);
  return (
    <OrderParcelList
      className={styles.addable}
      orders={searchCandidates(candidates, search, findClient)}
      onToggle={(id) => setEditedOrderIds((ids) => [...ids, id])}
      none={search.trim() ? 'Sin resultados' : 'No hay más pedidos disponibles'}
    />
  );
}
