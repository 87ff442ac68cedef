import { Modal } from '@/controls/Modal';
import type { ProductClass } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { PRODUCT_CLASSES } from '@/intelligence/inventory-health/matrix/productClasses';
import styles from './matrix.module.css';

interface ClassInfoDialogProps {
  productClass: ProductClass;
  count: number;
  onClose(): void;
}

export function ClassInfoDialog({ productClass, count, onClose }: ClassInfoDialogProps) {
  const { icon: Icon, color, headline, description, strategy } = PRODUCT_CLASSES[productClass];
  return (
    <Modal
      open
      onClose={onClose}
      title={productClass}
      subtitle={`${count} productos clasificados`}
      maxWidth="450px"
      footer={
        <button className="btn primary" type="button" onClick={onClose}>
          Entendido
        </button>
      }
    >
      <div className={styles.explanation} style={{ '--class': color }}>
        <Icon aria-hidden="true" />
        <h3>{headline}</h3>
        <p>{description}</p>
        <p>
          <b>Estrategia:</b> {strategy}
        </p>
      </div>
    </Modal>
  );
}
