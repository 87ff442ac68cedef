/*
 * Shows the offers as cards, with counters per status above them. offersByStatus sorts the offers
 * and gives each a status for the working date; counters, badges and cards read those same rows,
 * so they agree. While the offers are awaited the counters get null and show an ellipsis.
 */
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { EmptyState } from '@/controls/EmptyState';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { formatDay } from '@/core/formatting/dateFormats';
import type { Oferta } from '@/offers/record/oferta';
import { TONES, type Tone } from '@/supervision/reports/tones';
import { Counters } from '../controls/Counters';
import { SupervisorViewHeader } from '../controls/SupervisorViewHeader';
import styles from '../controls/supervisorControls.module.css';
import { ToneBadge } from '../controls/ToneBadge';
import { type OfferStatus, offersByStatus } from './homeLists';

const AT_REST: Tone = { background: '#e5e7eb', text: '#475569' };
/**
 * Typed as a Record over OfferStatus, so a status added later won't compile until it has a tone
 * here.
 */
const STATUS_TONES: Record<OfferStatus, Tone> = {
  VIGENTE: { background: '#fce7f3', text: '#be185d' },
  PROXIMA: TONES.blue,
  PAUSADA: AT_REST,
  FINALIZADA: AT_REST,
};

/**
 * Facts of one card. An empty etiqueta is filtered out together with its title; the other facts
 * have a fallback and so stay. A date that formats to nothing reads "--".
 */
const factsOf = (offer: Oferta) =>
  [
    ['Tipo:', offer.tipo || 'Oferta'],
    [
      'Vigencia:',
      `${formatDay(offer.fecha_inicio) || '--'} a ${formatDay(offer.fecha_fin) || '--'}`,
    ],
    ['Etiqueta:', offer.etiqueta],
    ['Combinable:', offer.combinable ? 'Sí' : 'No'],
  ].filter(([, value]) => value);

export function OffersOverview({ ofertas }: { ofertas: Oferta[] }) {
  const rows = offersByStatus(ofertas, useWorkingDate());
  const isAwaited = useIsAwaited('offers');
  // Takes several statuses so that paused and finished offers can share one figure: 1 PAUSADA and
  // 2 FINALIZADA give 3. Null keeps "not loaded yet" apart from a real 0.
  const count = (...wanted: OfferStatus[]) =>
    isAwaited ? null : rows.filter(({ status }) => wanted.includes(status)).length;
  return (
    <>
      <SupervisorViewHeader
        look="OFERTAS"
        title="Ofertas"
        subtitle="Campañas y promociones vigentes para seguimiento."
      />
      <Counters
        columns={3}
        counts={{
          Vigentes: count('VIGENTE'),
          Próximas: count('PROXIMA'),
          'Pausadas / finalizadas': count('PAUSADA', 'FINALIZADA'),
        }}
      />
      {rows.length === 0 && (
        <EmptyState list="offers" message="No hay ofertas cargadas actualmente." />
      )}
      <div className="layout-stack-md">
        {rows.map(({ offer, status }) => (
          <article key={offer.id} className="card card-content layout-stack-sm">
            <div className={styles.headline}>
              <strong>{offer.nombre}</strong>
              <ToneBadge tone={STATUS_TONES[status]}>{status}</ToneBadge>
            </div>
            <p>{offer.descripcion || 'Sin descripción'}</p>
            <dl className="facts">
              {factsOf(offer).map(([title, value]) => (
                <div key={title}>
                  <dt>{title}</dt>
                  <dd>{value}</dd>
                </div>
              ))}
            </dl>
          </article>
        ))}
      </div>
    </>
  );
}
