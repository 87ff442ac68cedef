/*
 * Builds the lists behind the home views: the latest activity, merged from interventions and
 * audits, and the offers with a status worked out for a given day. Both are sorted by
 * laterDayFirst and leave their inputs unchanged, since slice and map make new arrays to sort.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { firstFilledText } from '@/core/text/trimmedText';
import type { Oferta } from '@/offers/record/oferta';
import { auditScoreColor } from '../auditScore';
import { interventionTypeLabel } from '../interventionTypes';
import { priorityColor } from '../priorityLevels';
import { laterDayFirst } from '../supervisorDates';
import type { OwnRecords } from './useOwnRecords';

const MOST_RECENT = 6;

/** Within a day, interventions come before audits. */
export function recentActivity({ interventions, audits }: OwnRecords) {
  // Cutting each list to six before the merge loses nothing, as both arrive newest first and six
  // at most survive the final cut. sort is stable, so the order of the two spreads settles equal
  // days.
  return [
    ...interventions.slice(0, MOST_RECENT).map((record) => ({
      key: `intervention ${record.id}`,
      fecha: record.fecha,
      title: interventionTypeLabel(record.supervisionTipoIntervencion),
      detail: firstFilledText(
        record.supervisionColaboradorNombre,
        record.supervisionClienteNombre,
        record.supervisionHallazgoClave,
        record.comentarios,
        'Intervención guardada',
      ),
      badge: firstFilledText(record.supervisionPrioridad, record.estadoAnimo, 'INTERVENCIÓN'),
      color: priorityColor(record.supervisionPrioridad),
    })),
    ...audits.slice(0, MOST_RECENT).map((audit) => {
      const score = toFiniteNumber(audit.puntajeTotal);
      const isShop = audit.tipo === 'PDV';
      return {
        key: `audit ${audit.id}`,
        fecha: audit.fecha,
        title: isShop ? 'Auditoría PDV' : 'Coaching',
        detail: isShop
          ? audit.clienteNombre || 'Cliente auditado'
          : audit.vendedorNombre || 'Vendedor auditado',
        badge: `${score}/100`,
        color: auditScoreColor(score),
      };
    }),
  ]
    .sort((a, b) => laterDayFirst(a.fecha, b.fecha))
    .slice(0, MOST_RECENT);
}

/**
 * The position here is the sort rank, so reordering these changes the list on screen.
 */
const STATUS_ORDER = ['VIGENTE', 'PROXIMA', 'PAUSADA', 'FINALIZADA'] as const;
export type OfferStatus = (typeof STATUS_ORDER)[number];

function offerStatus(
  { activo, estado, fecha_inicio, fecha_fin }: Oferta,
  today: string,
): OfferStatus {
  // A pause outweighs the dates, so a paused offer past its end is still PAUSADA. Dates are
  // compared as text, which needs year, month and day in that order. Both ends are inclusive: an
  // offer that starts or ends today is VIGENTE. A missing date sets no limit.
  if (activo === false || estado === 'PAUSADO') return 'PAUSADA';
  if (fecha_inicio && fecha_inicio > today) return 'PROXIMA';
  return fecha_fin && fecha_fin < today ? 'FINALIZADA' : 'VIGENTE';
}

export const offersByStatus = (offers: readonly Oferta[], today: string) =>
  offers
    .map((offer) => ({ offer, status: offerStatus(offer, today) }))
    .sort(
      (a, b) =>
        STATUS_ORDER.indexOf(a.status) - STATUS_ORDER.indexOf(b.status) ||
        laterDayFirst(a.offer.fecha_inicio ?? '', b.offer.fecha_inicio ?? ''),
    );
