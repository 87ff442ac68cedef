import { Tag } from 'lucide-react';
import type { ReactNode } from 'react';
import { formatCOP } from '@/core/formatting/money';
import { Section } from '@/intelligence/shared/Section';
import { Facts } from '../Facts';
import type { RotationExecutionPlan, RotationPlan } from '../plan/rotationRecords';
import styles from '../RotationAssistant.module.css';
import { formatUnits } from '../rotationFormats';

export interface OffersAndPlansProps {
  plan: RotationPlan;
  onOpenOffers?(): void;
}

export function OffersAndPlans({ plan, onOpenOffers }: OffersAndPlansProps) {
  const { existingOffers: offers, strategySuggestions: strategies } = plan;
  const tools = onOpenOffers ? (
    <button className="btn small" type="button" onClick={() => onOpenOffers()}>
      Abrir ofertas
    </button>
  ) : null;
  return (
    <Section
      title="Ofertas y planes que puedes usar"
      icon={<Tag aria-hidden="true" />}
      tools={tools}
    >
      <div className={`card-content ${styles.columns}`}>
        <div className="layout-stack-md">
          <h3>Ofertas activas ya creadas</h3>
          {offers.length ? null : (
            <p className="muted">
              No hay ofertas activas que toquen directo este SKU o sus estrategias recomendadas.
            </p>
          )}
          {offers.map((offer) => (
            <PlanCard
              key={offer.id}
              plan={offer}
              kind={offer.estrategiaId || offer.grupo || 'Oferta activa'}
              mark={
                <span className="badge tag-oferta">
                  {offer.matchType === 'SKU' ? 'Por SKU' : 'Por estrategia'}
                </span>
              }
            >
              <small>{`Vigencia: ${offer.vigencia}`}</small>
            </PlanCard>
          ))}
        </div>
        <div className="layout-stack-md">
          <h3>Planes de accion sugeridos</h3>
          {strategies.length ? null : (
            <p className="muted">
              No hay un plan claro sugerido; conviene revisar la compra con mas historial o ajustar
              cantidad.
            </p>
          )}
          {strategies.map((strategy) => (
            <PlanCard
              key={strategy.id}
              plan={strategy}
              kind={`${strategy.grupo} | ${strategy.canal}`}
              mark={
                <b className={styles.priority} title="Prioridad">
                  {strategy.priority}
                </b>
              }
            >
              <strong>{strategy.action}</strong>
            </PlanCard>
          ))}
        </div>
      </div>
    </Section>
  );
}

interface PlanCardProps {
  plan: RotationExecutionPlan & { nombre: string; reason: string };
  /** Under the name. */
  kind: string;
  /** Beside the name. */
  mark: ReactNode;
  /** The last line. */
  children: ReactNode;
}

function PlanCard({ plan, kind, mark, children }: PlanCardProps) {
  const price = plan.suggestedUnitPrice;
  return (
    <article className={styles.tile}>
      <header>
        <div>
          <h4>{plan.nombre}</h4>
          <small>{kind}</small>
        </div>
        {mark}
      </header>
      <p>{plan.reason}</p>
      <Facts
        facts={{
          'Precio sugerido:': price ? formatCOP(price) : 'Mantener',
          'Pedido:': formatUnits(plan.suggestedOrderQty),
          'Clientes meta:': plan.targetClientCount,
          'Ventana:': `${plan.executionWindowDays} dias`,
        }}
      />
      <p className={styles.note}>
        <b>Director comercial:</b> {plan.directorNote}
      </p>
      {children}
    </article>
  );
}
