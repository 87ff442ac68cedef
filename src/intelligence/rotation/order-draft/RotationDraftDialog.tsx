import { Trash2 } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { Modal } from '@/controls/Modal';
import { formatCOP } from '@/core/formatting/money';
import {
  type DraftPurchaseOrderLine,
  draftLineCost,
  draftOrderTotal,
} from '@/intelligence/inventory-health/draft-order/draftPurchaseOrder';
import { CountField } from '@/intelligence/shared/CountField';
import { totalOf } from '@/intelligence/shared/figures';
import { Facts } from '../Facts';
import styles from '../RotationAssistant.module.css';
import { formatQuantity, formatUnits } from '../rotationFormats';
import type { RotationDraft } from './useRotationDraft';

export interface RotationDraftDialogProps {
  draft: RotationDraft;
  onClose(): void;
  onOpenOrderDraft?(): void;
}

export function RotationDraftDialog({
  draft,
  onClose,
  onOpenOrderDraft,
}: RotationDraftDialogProps) {
  const { lines } = draft;
  const units = formatQuantity(totalOf(lines, (line) => line.cantidadAPedir));
  const total = formatCOP(draftOrderTotal(lines));
  const footer = (
    <>
      <p className={styles.sum}>{`${lines.length} lineas | ${units} uds | ${total}`}</p>
      {onOpenOrderDraft ? (
        <button
          className="btn primary"
          type="button"
          disabled={!lines.length}
          onClick={() => {
            onClose();
            onOpenOrderDraft();
          }}
        >
          Abrir pedido
        </button>
      ) : null}
    </>
  );
  return (
    <Modal
      open
      onClose={onClose}
      title="Pedido en construccion"
      subtitle="Este es el mismo borrador que luego abres en Pedido de Matriz."
      maxWidth="760px"
      useSheetMobile
      footer={footer}
    >
      <div className="layout-stack-lg">
        <Facts facts={{ Lineas: lines.length, Unidades: units, Total: total }} isLarge />
        {lines.length ? (
          <ul className="layout-stack-md">
            {lines.map((line) => (
              <DraftRow key={line.sku} line={line} draft={draft} />
            ))}
          </ul>
        ) : (
          <EmptyState
            list={null}
            message="Todavia no has agregado productos al pedido desde este asistente."
          />
        )}
      </div>
    </Modal>
  );
}

function DraftRow({ line, draft }: { line: DraftPurchaseOrderLine; draft: RotationDraft }) {
  const { sku, cantidadAPedir, stock, ventasMensualesPromedio: monthly } = line;
  return (
    <li className={styles.tile}>
      <header>
        <div>
          <h3>{line.nombre || sku}</h3>
          <small>{`${sku} | ${formatUnits(cantidadAPedir)} | Stock ${formatQuantity(stock)} | Venta/Mes ${formatQuantity(monthly)}`}</small>
        </div>
        <div className="num">
          <small>{`${formatCOP(line.costo)} c/u`}</small>
          <b className={styles.lead}>{formatCOP(draftLineCost(line))}</b>
        </div>
      </header>
      <div className={styles.rowTools}>
        <CountField
          label="Cantidad"
          value={cantidadAPedir}
          onChange={(units) => draft.setQuantity(sku, units)}
        />
        <button className="btn small" type="button" onClick={() => draft.remove(line)}>
          <Trash2 aria-hidden="true" />
          Eliminar
        </button>
      </div>
    </li>
  );
}
