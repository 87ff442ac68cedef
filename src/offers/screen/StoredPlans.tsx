import { Plus } from 'lucide-react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { usePermissions } from '@/core/permissions/usePermissions';
import { OfertasList } from '@/offers/list/OfertasList';
import type { ActionPlansActions } from '@/offers/plan/actionPlansState';
import type { PlanModalKey } from '@/offers/plan/planModalKeys';
import type { Oferta } from '@/offers/record/oferta';
import { planStrategies } from '@/offers/strategies/planStrategies';
import styles from './ActionPlansView.module.css';

interface StoredPlansProps {
  ofertas: Oferta[];
  selectedOfferId: string | null;
  actions: ActionPlansActions;
}

export function StoredPlans({ ofertas, selectedOfferId, actions }: StoredPlansProps) {
  const { prepareEdit, setActiveModal, openModal, handleToggleActive, handleDelete } = actions;
  const { has } = usePermissions();
  const isAwaited = useIsAwaited('offers');
  const open = (plan: Oferta, modal: PlanModalKey) => {
    prepareEdit(plan);
    setActiveModal(modal);
  };

  return (
    <section className="layout-stack-md">
      <header className={`${styles.heading} ${styles.withButton}`}>
        <h2>{`PLANES ACTIVOS (${isAwaited ? '…' : ofertas.length})`}</h2>
        {has('ofertas:crear') && (
          <button
            type="button"
            className="btn small primary"
            onClick={() => openModal('ofertaform_new')}
          >
            <Plus aria-hidden="true" /> OFERTA
          </button>
        )}
      </header>
      <OfertasList
        ofertas={ofertas}
        tiposOfertas={planStrategies}
        selectedOfferId={selectedOfferId}
        onRowSelect={prepareEdit}
        onView={(plan) => open(plan, 'ver_oferta')}
        onEdit={(plan) => open(plan, 'ofertaform')}
        onToggleActive={handleToggleActive}
        onDelete={handleDelete}
        canEdit={has('ofertas:editar')}
        canToggle={has('ofertas:activar_desactivar')}
        canDelete={has('ofertas:eliminar')}
      />
    </section>
  );
}
