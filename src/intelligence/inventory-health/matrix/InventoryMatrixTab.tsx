import { Eye, EyeOff, Info, LayoutGrid } from 'lucide-react';
import { useDeferredValue, useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import type {
  InventoryMatrixRow,
  ProductClass,
} from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { ClassInfoDialog } from '@/intelligence/inventory-health/matrix/ClassInfoDialog';
import { ClassKpiCard } from '@/intelligence/inventory-health/matrix/ClassKpiCard';
import { MatrixTable } from '@/intelligence/inventory-health/matrix/MatrixTable';
import {
  CLASS_ORDER,
  PRODUCT_CLASSES,
} from '@/intelligence/inventory-health/matrix/productClasses';
import styles from './matrix.module.css';

const rowsOfClass = (rows: InventoryMatrixRow[], productClass: ProductClass | null) =>
  rows.filter((row) => row.tipo === productClass);

function searchRows(rows: InventoryMatrixRow[], searchText: string): InventoryMatrixRow[] {
  const wanted = searchText.toLowerCase();
  return rows.filter(
    ({ nombre, sku }) =>
      nombre.toLowerCase().includes(wanted) || sku.toLowerCase().includes(wanted),
  );
}

export function InventoryMatrixTab() {
  const {
    productsData,
    selectedClass,
    setSelectedClass,
    searchText,
    setSearchText,
    showMargin,
    setShowMargin,
    addToDraftOrder,
  } = useInventoryHealthState();
  const [classInfoOpen, setClassInfoOpen] = useState(false);
  const searched = useDeferredValue(searchText);
  const visibleClassRows = searchRows(rowsOfClass(productsData, selectedClass), searched);

  return (
    <>
      <div className={styles.cards}>
        {CLASS_ORDER.map((id) => (
          <ClassKpiCard
            key={id}
            productClass={PRODUCT_CLASSES[id]}
            value={rowsOfClass(productsData, id).length}
            isActive={id === selectedClass}
            onClick={() => setSelectedClass(id === selectedClass ? null : id)}
          />
        ))}
      </div>
      {selectedClass ? (
        <section className="layout-stack-md">
          <div className="search-bar">
            <button
              className="btn small"
              type="button"
              title={showMargin ? 'Ocultar Margen' : 'Mostrar Margen'}
              onClick={() => setShowMargin(!showMargin)}
            >
              {showMargin ? <EyeOff aria-hidden="true" /> : <Eye aria-hidden="true" />}
            </button>
            <button
              className="btn small"
              type="button"
              title="Ver criterio de clasificación"
              onClick={() => setClassInfoOpen(true)}
            >
              <Info aria-hidden="true" />
            </button>
            <input
              type="search"
              placeholder="Buscar"
              aria-label="Buscar"
              value={searchText}
              onChange={({ target }) => setSearchText(target.value)}
            />
          </div>
          <MatrixTable
            key={selectedClass}
            rows={visibleClassRows}
            searched={searched}
            showMargin={showMargin}
            onAdd={addToDraftOrder}
          />
          {classInfoOpen && (
            <ClassInfoDialog
              productClass={selectedClass}
              count={visibleClassRows.length}
              onClose={() => setClassInfoOpen(false)}
            />
          )}
        </section>
      ) : (
        <EmptyState
          list={null}
          icon={<LayoutGrid aria-hidden="true" />}
          message="Selecciona una tarjeta arriba para ver el detalle."
        />
      )}
    </>
  );
}
