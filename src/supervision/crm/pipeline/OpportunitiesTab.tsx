import type { CrmOportunidad } from '@/core/records/crmRecords';
import { CardWindow } from '@/supervision/crm/controls/CardWindow';
import { CreateButton } from '@/supervision/crm/controls/CreateButton';
import cards from '@/supervision/crm/controls/crmCards.module.css';
import { NothingVisible } from '@/supervision/crm/controls/NothingVisible';
import { formatCrmDate, formatCrmMoney } from '@/supervision/crm/crmFormats';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { deleteOpportunity } from '@/supervision/crm/opportunityService';
import { useOpportunityDialogs } from '@/supervision/crm/pipeline/useOpportunityDialogs';
import { findStage } from '@/supervision/crm/pipelineStages';
import styles from './pipeline.module.css';

/** The open opportunities as a list; only inside `CrmView`. */
export function OpportunitiesTab() {
  const { write, opportunities, loading } = useCrmScreen();
  const { openDetail, openOpportunityEditor, dialogs } = useOpportunityDialogs();
  const open = opportunities.filter(({ status }) => status === 'ABIERTA');
  return (
    <div className="layout-section">
      {write.has('crm:oportunidades_crear') && (
        <CreateButton label="Crear oportunidad" onClick={() => openOpportunityEditor(null)} />
      )}
      {open.length === 0 && (
        <NothingVisible what="oportunidades" isLoading={loading.opportunities} />
      )}
      <CardWindow records={open} height={140}>
        {(opportunity) => (
          <OpportunityRow
            opportunity={opportunity}
            onOpen={openDetail}
            onEdit={openOpportunityEditor}
          />
        )}
      </CardWindow>
      <p className={cards.hint}>
        Crea una oportunidad para iniciar y seguir una negociación comercial.
      </p>
      {dialogs}
    </div>
  );
}

interface OpportunityRowProps {
  opportunity: CrmOportunidad;
  onOpen(opportunity: CrmOportunidad): void;
  onEdit(opportunity: CrmOportunidad): void;
}

function OpportunityRow({ opportunity, onOpen, onEdit }: OpportunityRowProps) {
  const { write } = useCrmScreen();
  const { id, titulo, cliente_nombre, descripcion, etapa } = opportunity;
  const stage = findStage(etapa);
  return (
    <article className={`${cards.card} ${styles.row}`} aria-label={titulo}>
      <div className="layout-stack-sm">
        <div className={cards.line}>
          <h3>
            <button className={styles.opener} type="button" onClick={() => onOpen(opportunity)}>
              {titulo}
            </button>
          </h3>
          <span className={`badge ${cards.toned}`} style={{ '--tone': stage?.color }}>
            {stage?.label ?? etapa}
          </span>
          {opportunity.origen === 'CAMPAIGN' && <span className="badge tag-oferta">CAMPAÑA</span>}
        </div>
        <p>{cliente_nombre}</p>
        {descripcion && <p className={`${cards.description} ${styles.excerpt}`}>{descripcion}</p>}
      </div>
      <dl className={`figures ${styles.rowFigures}`}>
        <div>
          <dt>Valor</dt>
          <dd>{formatCrmMoney(opportunity.valor)}</dd>
        </div>
        <div>
          <dt>Probabilidad</dt>
          <dd>{opportunity.probabilidad}%</dd>
        </div>
        <div>
          <dt>Cierre Estimado</dt>
          <dd>{formatCrmDate(opportunity.fecha_cierre_estimada)}</dd>
        </div>
      </dl>
      <div className={cards.actions}>
        {write.has('crm:oportunidades_editar') && (
          <button className="btn small" type="button" onClick={() => onEdit(opportunity)}>
            Editar
          </button>
        )}
        {write.has('crm:oportunidades_eliminar') && (
          <button
            className={`btn small ${cards.destroying}`}
            type="button"
            onClick={() => deleteOpportunity(write, id)}
          >
            Eliminar
          </button>
        )}
      </div>
    </article>
  );
}
