import { Modal } from '@/controls/Modal';
import { strategyColors } from '@/offers/screen/strategyColors';
import type { PlanStrategy } from '@/offers/strategies/planStrategies';
import { StrategyIcon } from '@/offers/strategies/StrategyIcon';
import styles from './ActionPlansView.module.css';

interface StrategyInfoCardProps {
  strategy: PlanStrategy;
  /** Only for whoever may create plans. */
  onCreate?(): void;
  onClose(): void;
}

const GENERAL_PURPOSE =
  'Esta estrategia está diseñada para impulsar tus objetivos comerciales mediante acciones específicas sobre el inventario y clientes.';

export function StrategyInfoCard({ strategy, onCreate, onClose }: StrategyInfoCardProps) {
  const title = (
    <span className={styles.infoTitle} style={strategyColors(strategy)}>
      <StrategyIcon name={strategy.icon} /> {strategy.nombre}
    </span>
  );
  const create = onCreate && (
    <button type="button" className="btn primary whole" onClick={onCreate}>
      Crear Plan
    </button>
  );
  return (
    <Modal open onClose={onClose} title={title} footer={create} maxWidth="400px" useSheetMobile>
      <p>{strategy.definicion_tecnica || strategy.descripcion}</p>
      <section className={styles.logic}>
        <h3>Lógica del Sistema</h3>
        <p>{strategy.objetivo || GENERAL_PURPOSE}</p>
      </section>
    </Modal>
  );
}
