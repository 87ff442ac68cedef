import { ClipboardList, Rocket, Save, Target, Zap } from 'lucide-react';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import styles from './goal.module.css';

const VIEWS = [
  { view: 'EXECUTION', label: 'Centro Ejecución', icon: Target },
  { view: 'ALERTS', label: 'Alerta Comercial', icon: Zap },
] as const;

export function GoalButtons() {
  const { goalView, setGoalView, setActiveTab, gapEditing, startGapEditing, saveGapUnits } =
    useInventoryHealthState();
  const editGap = () => {
    // The fields stand in the execution table.
    setGoalView('EXECUTION');
    startGapEditing();
  };
  return (
    <div className={`${styles.buttons} ${styles.whole}`}>
      {VIEWS.map(({ view, label, icon: Icon }) => (
        <button
          key={view}
          className={view === goalView ? 'btn small secondary' : 'btn small'}
          type="button"
          aria-pressed={view === goalView}
          onClick={() => setGoalView(view)}
        >
          <Icon aria-hidden="true" />
          {label}
        </button>
      ))}
      <button className="btn small" type="button" onClick={() => setActiveTab('OFERTAS')}>
        <ClipboardList aria-hidden="true" />
        Plan Acción
      </button>
      <button
        className={gapEditing ? 'btn small primary' : 'btn small'}
        type="button"
        onClick={gapEditing ? saveGapUnits : editGap}
      >
        {gapEditing ? <Save aria-hidden="true" /> : <Rocket aria-hidden="true" />}
        {gapEditing ? 'Guardar GAP' : 'Editar GAP'}
      </button>
    </div>
  );
}
