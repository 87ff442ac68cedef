import { Plus } from 'lucide-react';
import { useRef, useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { showWarningAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Incentivo } from '@/core/records/incentivo';
import type { FieldRecords } from '@/kpi/dashboard/payroll/achievedAmount';
import { IncentiveCard } from '@/kpi/dashboard/payroll/incentives/IncentiveCard';
import { IncentiveForm } from '@/kpi/dashboard/payroll/incentives/IncentiveForm';
import {
  draftOf,
  draftProblem,
  emptyDraft,
  type IncentiveDraft,
  incentiveOf,
} from '@/kpi/dashboard/payroll/incentives/incentiveDraft';
import { payIncentiveBonus } from '@/kpi/dashboard/payroll/payIncentiveBonus';
import type { IncentivesPayroll } from '@/kpi/dashboard/payroll/useIncentivesPayroll';
import type { Oferta } from '@/offers/record/oferta';
import styles from './Incentives.module.css';

export interface IncentivesSectionProps {
  payroll: IncentivesPayroll;
  ofertas: readonly Oferta[];
  records: FieldRecords;
}

/** Form and board of the incentives. */
export function IncentivesSection({ payroll, ofertas, records }: IncentivesSectionProps) {
  const { incentives, rules, changeIncentives, changeRules } = payroll;
  const { has } = usePermissions();
  const [draft, setDraft] = useState(emptyDraft('BONO'));
  const [search, setSearch] = useState('');
  const area = useRef<HTMLDivElement>(null);
  const canCreate = has('incentivos:crear');
  const isEditing = draft.editingId !== null;
  const found = incentives.filter(({ title }) =>
    title.toLowerCase().includes(search.toLowerCase()),
  );

  const resetIncentiveForm = () => setDraft(emptyDraft(draft.category));
  const goToForm = (next: IncentiveDraft) => {
    setDraft(next);
    area.current?.scrollIntoView({ behavior: 'smooth' });
  };

  const submitIncentiveForm = () => {
    const isAllowed = isEditing ? has('incentivos:editar') : canCreate;
    const problem = isAllowed
      ? draftProblem(draft)
      : 'No tienes permiso para guardar este incentivo.';
    if (problem) {
      showWarningAlert(problem);
      return;
    }
    const made = incentiveOf(draft, ofertas, Date.now());
    changeIncentives((list) =>
      isEditing ? list.map((other) => (other.id === made.id ? made : other)) : [...list, made],
    );
    resetIncentiveForm();
  };

  const remove = ({ id }: Incentivo) => {
    changeIncentives((list) => list.filter((other) => other.id !== id));
    if (draft.editingId === id) resetIncentiveForm();
  };

  return (
    <div ref={area} className={styles.area}>
      {(canCreate || isEditing) && (
        <IncentiveForm
          draft={draft}
          users={records.users}
          ofertas={ofertas}
          onChange={(fields) => setDraft((last) => ({ ...last, ...fields }))}
          onReplace={setDraft}
          onSubmit={submitIncentiveForm}
        />
      )}
      <section className={`layout-stack-md ${styles.board}`} aria-label="Incentivos">
        <div className="search-bar">
          <input
            placeholder="Buscar"
            aria-label="Buscar"
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        </div>
        {!found.length && (
          <EmptyState list="incentives" message="No se encontraron incentivos activos." />
        )}
        <div className={styles.cards}>
          {found.map((incentive) => (
            <IncentiveCard
              key={incentive.id}
              incentive={incentive}
              rules={rules}
              records={records}
              onEdit={() => goToForm(draftOf(incentive))}
              onDelete={() => remove(incentive)}
              onPay={() => payIncentiveBonus(incentive, rules, changeRules)}
            />
          ))}
          {canCreate && (
            <button
              className={styles.newTile}
              type="button"
              onClick={() => goToForm({ ...draft, editingId: null })}
            >
              <Plus aria-hidden="true" />
              Crear Nuevo Incentivo
            </button>
          )}
        </div>
      </section>
    </div>
  );
}
