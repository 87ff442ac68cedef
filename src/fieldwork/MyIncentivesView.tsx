/*
 * Lists the incentives of the signed-in user in one section per category. The user's own are
 * picked and sorted once, then each section filters them and hands every card its status for today
 * and the name of its linked offer. A user without incentives gets a single message instead of the
 * sections.
 */
import { Star } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useWorkingDate } from '@/controls/useWorkingDate';
import type { Incentivo } from '@/core/records/incentivo';
import { IncentiveCard } from '@/fieldwork/IncentiveCard';
import { incentiveStatus, ownIncentives } from '@/fieldwork/ownIncentives';
import type { Oferta } from '@/offers/record/oferta';
import styles from './MyIncentivesView.module.css';

export interface MyIncentivesViewProps {
  sessionUserId: string;
  /** All incentives; the view picks the user's own. */
  achievements: Incentivo[];
  /** All offers, also inactive ones: they name the linked offer. */
  ofertas: Oferta[];
}

/**
 * The order here is the order on the screen. Categories must be in upper case, since records are
 * converted to upper case before they are compared.
 */
const GROUPS = [
  { category: 'RETO', label: 'Retos', pill: 'pill moving' },
  { category: 'BONO', label: 'Bonos', pill: 'pill ok' },
  { category: 'CONCURSO', label: 'Concursos', pill: 'pill urgent' },
];

/** Screen INCENTIVOS_VIEW of the field homes. */
export function MyIncentivesView({ sessionUserId, achievements, ofertas }: MyIncentivesViewProps) {
  // Comes sorted by latest start, and the filter below keeps that order, so every section is
  // sorted as well.
  const own = ownIncentives(achievements, sessionUserId);
  // `incentiveStatus` compares this with the start and end dates as text, so it has to be a
  // YYYY-MM-DD string.
  const today = useWorkingDate();

  return (
    <div className="layout-page">
      <ScreenHeader
        icon={<Star aria-hidden="true" />}
        color="var(--offer-highlight)"
        title="Mis Incentivos"
        subtitle="Retos, bonos y concursos asignados"
      />
      {own.length === 0 ? (
        <EmptyState
          list="incentives"
          icon={<Star aria-hidden="true" />}
          message="No tienes incentivos asignados en este momento."
        />
      ) : (
        GROUPS.map(({ category, label, pill }) => {
          // "reto" and "RETO" land in the same section. `String` turns a missing category into
          // "undefined", which matches no section, where calling `toUpperCase` on it directly
          // would throw.
          const incentives = own.filter(
            (entry) => String(entry.category).toUpperCase() === category,
          );
          // A section without entries is still drawn, with "(0)" in its heading and a note below
          // it.
          return (
            <section key={category} className={styles.group}>
              <h2 className={pill}>{`${label} (${incentives.length})`}</h2>
              {incentives.map((incentive) => (
                <IncentiveCard
                  key={incentive.id}
                  incentive={incentive}
                  status={incentiveStatus(incentive, today)}
                  linkedOfferName={ofertas.find(({ id }) => id === incentive.linkedOfferId)?.nombre}
                />
              ))}
              {incentives.length === 0 && <p className="muted">Sin elementos en esta categoría.</p>}
            </section>
          );
        })
      )}
    </div>
  );
}
