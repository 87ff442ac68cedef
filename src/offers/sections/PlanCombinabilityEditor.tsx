import { Combine } from 'lucide-react';
import { useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import type { Oferta } from '@/offers/record/oferta';
import styles from './PlanDialogs.module.css';
import { toggled } from './PlanFields';
import { PlanSectionModal, SectionButtons } from './PlanSectionModal';
import type { PlanSectionEditorProps } from './sectionEditorProps';

export interface PlanCombinabilityEditorProps extends PlanSectionEditorProps {
  /** Every plan; the one being edited is left out of the choice. */
  ofertas: Oferta[];
}

/** Whether the plan combines with others, and with which it does not. */
export function PlanCombinabilityEditor({
  currentOferta: plan,
  setCurrentOferta,
  onClose,
  ofertas,
}: PlanCombinabilityEditorProps) {
  const isAwaited = useIsAwaited('offers');
  const [combinable, setCombinable] = useState(plan.combinable ?? true);
  const [marked, setMarked] = useState(plan.ofertasIncompatibles ?? []);
  const others = ofertas.filter(({ id }) => id !== plan.id);
  const save = () =>
    setCurrentOferta({ ...plan, combinable, ofertasIncompatibles: combinable ? marked : [] });
  return (
    <PlanSectionModal
      title="Combinacion"
      subtitle="Reglas de compatibilidad con otras promociones"
      icon={<Combine aria-hidden="true" />}
      onClose={onClose}
      footer={<SectionButtons onClose={onClose} onSave={save} />}
    >
      <div>
        <label className="tick">
          <input type="checkbox" checked={combinable} onChange={() => setCombinable(!combinable)} />
          <b>Permitir combinar con otras ofertas</b>
        </label>
        <p className="muted">
          Si desmarcas esto, la oferta sera exclusiva y no se aplicaran otras promociones.
        </p>
      </div>
      {combinable && (
        <fieldset className="field">
          <legend>Ofertas incompatibles</legend>
          <ul className={`${styles.ticks} ${styles.rows}`}>
            {others.length === 0 && (
              <li className="muted">
                {isAwaited ? 'Cargando...' : 'No hay otras ofertas creadas.'}
              </li>
            )}
            {others.map(({ id, nombre, tipo }) => (
              <li key={id}>
                <label className="tick">
                  <input
                    type="checkbox"
                    checked={marked.includes(id)}
                    onChange={() => setMarked(toggled(marked, id))}
                  />
                  <span>
                    {nombre}
                    <small className="muted">{tipo}</small>
                  </span>
                </label>
              </li>
            ))}
          </ul>
          <small className="num">{marked.length} oferta(s) marcada(s) como incompatible(s)</small>
        </fieldset>
      )}
    </PlanSectionModal>
  );
}
