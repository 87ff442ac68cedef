/*
 * Shows a plan's benefit as captions with their values, or a hint to configure it when there is
 * nothing to list. What appears and how it is worded is decided by listBenefitBlocks; the layout
 * is done here.
 */
import { Gift } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import type { Producto } from '@/core/records/producto';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import { listBenefitBlocks } from './benefitBlocks';
import styles from './PlanEditor.module.css';

export function BenefitSummary({
  benefit,
  catalogo,
}: {
  benefit: BeneficioOferta;
  catalogo: readonly Producto[];
}) {
  const blocks = listBenefitBlocks(benefit, catalogo);
  if (blocks.length === 0) {
    return (
      <EmptyState
        list={null}
        icon={<Gift aria-hidden="true" />}
        message="Sin Configuración de Beneficio"
        hint='Haz clic en "Editar" para configurar los parámetros de esta estrategia'
      />
    );
  }
  // Titles serve as keys, so two blocks must not share one. The lines are joined with line feeds,
  // which show as breaks only where the style preserves them.
  return (
    <dl className={dialog.box}>
      {blocks.map(([title, lines]) => (
        <div key={title}>
          <dt className={styles.caption}>{title}</dt>
          <dd className={styles.written}>
            <b>{lines.join('\n')}</b>
          </dd>
        </div>
      ))}
    </dl>
  );
}
