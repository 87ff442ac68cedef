/*
 * Tells a deliverer without an active run what to do next. With nothing assigned it shows only a
 * message; otherwise it also offers a button, which calls `onGoToStart` and does not start a run
 * itself.
 */
import { Package } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import shared from '@/deliverer/home/DelivererHome.module.css';

export interface NoActiveRouteCardProps {
  /**
   * Also sets the plural: 1 gives "Tienes 1 ruta de entrega", 3 gives "Tienes 3 rutas de entrega".
   */
  assignedCount: number;
  onGoToStart(): void;
}

export function NoActiveRouteCard({ assignedCount, onGoToStart }: NoActiveRouteCardProps) {
  const icon = <Package aria-hidden="true" />;
  return (
    <div className={`card ${shared.panel}`}>
      {assignedCount === 0 ? (
        <EmptyState
          list={null}
          icon={icon}
          message="Sin rutas asignadas"
          hint="Aún no tienes manifiestos de entrega"
        />
      ) : (
        <>
          <EmptyState
            list={null}
            icon={icon}
            message={`Tienes ${assignedCount} ruta${assignedCount > 1 ? 's' : ''} de entrega`}
            hint="Inicia una ruta para comenzar a entregar"
          />
          <button type="button" className={`btn whole ${shared.dark}`} onClick={onGoToStart}>
            Iniciar Ruta →
          </button>
        </>
      )}
    </div>
  );
}
