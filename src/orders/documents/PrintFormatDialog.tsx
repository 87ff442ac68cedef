import { FileText, ReceiptText } from 'lucide-react';
import { Modal } from '@/controls/Modal';
import type { OrderDocuments } from '@/orders/documents/useOrderDocuments';
import { orderNumber } from '@/orders/list/orderText';
import styles from './PrintFormatDialog.module.css';

export interface PrintFormatDialogProps {
  chooser: OrderDocuments['formatChooser'];
}

/** Asks whether an order prints as a receipt or as a letter. */
export function PrintFormatDialog({ chooser }: PrintFormatDialogProps) {
  const { order, choose, close } = chooser;
  return (
    <Modal
      open={order !== null}
      onClose={close}
      title="Imprimir Pedido"
      maxWidth="450px"
      useSheetMobile
    >
      <p className={styles.question}>
        Selecciona el formato para el pedido
        <br />
        <b>{order && orderNumber(order)}</b>
      </p>
      <div className={styles.formats}>
        <button className="btn" type="button" onClick={() => choose('80mm')}>
          <ReceiptText aria-hidden="true" />
          Tirilla (80mm)
        </button>
        <button className="btn" type="button" onClick={() => choose('carta')}>
          <FileText aria-hidden="true" />
          Tamaño Carta
        </button>
      </div>
    </Modal>
  );
}
