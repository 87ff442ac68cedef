/*
 * Lists the active offers as plan cards and opens the dialogs for an offer's details, comments and
 * campaign. The lists all come from the CRM screen context, and each card joins achievements,
 * orders and opportunities to its offer by the offer's id. Changes leave through `offerActions`
 * and the dialogs, which work with the context's `write`; the cards follow when the context's
 * lists change.
 */
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { alertAndLog } from '@/controls/useAction';
import { useMinuteClock } from '@/controls/useMinuteClock';
import { OfferDetailModal } from '@/offers/list/OfferDetailModal';
import type { Oferta } from '@/offers/record/oferta';
import { commercialStrategyTemplates } from '@/offers/strategies/strategyTemplates';
import { ActionPlanCard } from '@/supervision/crm/action-plans/ActionPlanCard';
import { CampaignDialog } from '@/supervision/crm/action-plans/CampaignDialog';
import { OfferCommentsDialog } from '@/supervision/crm/action-plans/OfferCommentsDialog';
import { countPlanResults, type PlanResults } from '@/supervision/crm/action-plans/planFigures';
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import { useOpened } from '@/supervision/crm/controls/useOpened';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { deleteOffer, toggleOfferActive } from '@/supervision/crm/offerActions';
import styles from './actionPlans.module.css';

/** Only inside `CrmView`. */
export function ActionPlansTab() {
  const { write, ofertas, logros, pedidos, opportunities, catalogo, loading } = useCrmScreen();
  // One clock for the whole list; its value goes to every card.
  const now = useMinuteClock();
  // Three separate openers, one for each dialog, each remembering the offer whose button was
  // pressed.
  const detail = useOpened<Oferta>();
  const comments = useOpened<Oferta>();
  const campaign = useOpened<Oferta>();
  // A plan that is switched off leaves the list once `ofertas` carries it as inactive, so the
  // cards drawn here are all in the active state.
  const active = ofertas.filter(({ activo }) => activo);
  // Looks the opened offer up again, so that the comments dialog shows what has reached the list
  // since it was opened. It searches all offers, not just the active ones, and falls back to the
  // opened one, so the dialog keeps its subject when the offer is switched off or disappears.
  const latest = (opened: Oferta) => ofertas.find(({ id }) => id === opened.id) ?? opened;

  // The empty message waits for loading to end, since an empty list means nothing before that. The
  // card shows its buttons to everybody, so the comment permission is checked in the handler, and
  // without it a press does nothing. Each dialog is mounted only while its opener has a subject; a
  // new opening therefore starts with a blank text or a fresh campaign target.
  return (
    <div className="layout-section">
      <header className={`on-ground ${styles.heading}`}>
        <h2 className="card-title">Ofertas Estratégicas Activas</h2>
        <p className="muted">
          Selecciona una oferta para lanzar una campaña masiva a tu fuerza de ventas.
        </p>
      </header>
      {loading.ofertas && <LoadingRows />}
      {!loading.ofertas && active.length === 0 && (
        <EmptyState
          list={null}
          message="No hay ofertas activas. Crea una oferta primero para lanzar estrategias."
        />
      )}
      <div className={styles.plans}>
        {active.map((oferta) => (
          <ActionPlanCard
            key={oferta.id}
            oferta={oferta}
            logro={logros.find(({ oferta_id }) => oferta_id === oferta.id)}
            now={now}
            onToggleActive={() =>
              toggleOfferActive(write, oferta).catch(
                alertAndLog('Error al actualizar la oferta.', '[ofertas]'),
              )
            }
            onComment={() => write.has('ofertas:editar') && comments.open(oferta)}
            onDelete={() => deleteOffer(write, oferta.id)}
          >
            <div className={styles.results}>
              <button
                className="icon-btn"
                type="button"
                title="Ver Detalle Completo"
                onClick={() => detail.open(oferta)}
              >
                <CrmIcon name="eye" size={18} />
              </button>
              <Results {...countPlanResults(oferta.id, pedidos, opportunities)} />
            </div>
            {write.has('crm:campanas_gestionar') && (
              <button
                className={`btn small secondary ${styles.launch}`}
                type="button"
                onClick={() => campaign.open(oferta)}
              >
                <CrmIcon name="rocket" size={18} />
                LANZAR CAMPAÑA MASIVA
              </button>
            )}
          </ActionPlanCard>
        ))}
      </div>
      {detail.shown && (
        <OfferDetailModal
          oferta={detail.shown.subject}
          tiposOfertas={commercialStrategyTemplates}
          catalogo={catalogo}
          onClose={detail.close}
        />
      )}
      {comments.shown && (
        <OfferCommentsDialog oferta={latest(comments.shown.subject)} onClose={comments.close} />
      )}
      {campaign.shown && (
        <CampaignDialog oferta={campaign.shown.subject} onClose={campaign.close} />
      )}
    </div>
  );
}

/**
 * The limits belong to the better colour: 50 is success, 25 to 49 is warning, 24 is danger. An
 * offer without leads has a conversion of 0 and so shows as danger, too.
 */
function conversionColor(percent: number): string {
  if (percent >= 50) return 'var(--success)';
  return percent >= 25 ? 'var(--warning-text)' : 'var(--danger)';
}

function Results({ impacts, leads, sales, conversion }: PlanResults) {
  // Only the conversion has a colour. For the others it is undefined, which sets no style and
  // leaves the inherited colour.
  const figures = [
    { label: 'Impactos', figure: impacts },
    { label: 'Leads', figure: leads },
    { label: 'Ventas', figure: sales },
    { label: 'Conversión', figure: `${conversion}%`, color: conversionColor(conversion) },
  ];
  return (
    <dl className="figures">
      {figures.map(({ label, figure, color }) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd style={{ color }}>{figure}</dd>
        </div>
      ))}
    </dl>
  );
}
