/*
 * Shows one team member's daily reports, for a single day or for all days, as pages of cards. The
 * person and the day are the screen's own state; from them dayCards picks among the summaries in
 * the props and the live figures of useRouteDays, and usePages cuts the result into pages. The
 * cards wait for both the lists and the figures, because a card can rest on figures alone. Route
 * names may come later: until then each card shows a loading text in their place.
 */
import { NotebookPen } from 'lucide-react';
import { useState } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { EmptyState } from '@/controls/EmptyState';
import { Pager } from '@/controls/Pager';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { SectionPlaceholderCard } from '@/controls/SectionPlaceholderCard';
import { usePages } from '@/controls/usePages';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { addDays } from '@/core/calendar/calendarDates';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import type { AdminUser } from '@/core/users/adminUsers';
import { commercialTeamOf, personName } from '@/supervision/supervisor/fieldForce';
import styles from './daily/DailyReports.module.css';
import { DayReportCard } from './daily/DayReportCard';
import { dayCards, dayKey, routeNameOf } from './daily/dayCards';
import { useRouteDays } from './daily/useRouteDays';
import { ListsPending, type ListsState } from './ListsPending';

export interface DailyActivityReportsViewProps {
  allResumenesDiarios: ResumenDiario[];
  listsState: ListsState;
  adminUsers: AdminUser[];
}

const PAGE_SIZE = 20;

/**
 * A plain function that returns an element, not a component, so the key has to be set here for the
 * lists built with it.
 */
const chip = (key: string, label: string, isChosen: boolean, onChoose: () => void) => (
  <button
    key={key}
    type="button"
    className={isChosen ? 'btn small secondary' : 'btn small'}
    aria-pressed={isChosen}
    onClick={onChoose}
  >
    {label}
  </button>
);

export function DailyActivityReportsView({
  allResumenesDiarios,
  listsState,
  adminUsers,
}: DailyActivityReportsViewProps) {
  const today = useWorkingDate();
  /** Null is today; "" every day. */
  const [chosenDay, setDay] = useState<string | null>(null);
  // Uses ?? and not ||, because "" is a real choice, every day, and must not turn back into today.
  const day = chosenDay ?? today;
  const [chosenId, setChosenId] = useState('');
  const { figures, hasFigures, routeNames, hasRouteNames } = useRouteDays();
  // map makes a new array, so the sort doesn't reorder the list that commercialTeamOf gave.
  const team = commercialTeamOf(adminUsers)
    .map((user) => ({ id: user.id, nombre: personName(user) }))
    .sort((a, b) => a.nombre.localeCompare(b.nombre));
  // The first by name stands in before anybody is chosen, or when the chosen id is no longer in
  // the team. An empty team leaves no person and so no cards.
  const person = team.find(({ id }) => id === chosenId) ?? team[0];
  const cards = person ? dayCards(allResumenesDiarios, person, day, figures) : [];
  const pages = usePages(cards, PAGE_SIZE, [person?.id, day]);
  // A chip is marked by comparing its date with the day shown, not by remembering which one was
  // pressed: picking yesterday in the calendar marks "Ayer" as well.
  const quickDays = Object.entries({ Hoy: today, Ayer: addDays(today, -1), Todas: '' });

  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<NotebookPen aria-hidden="true" />}
        color="#2563eb"
        title="Reportes Diarios de Actividad"
        subtitle="Seguimiento diario de resultados"
      />
      <div className="layout-toolbar">
        <div className={`fades-sideways ${styles.team}`}>
          <span>Colaborador:</span>
          {team.map(({ id, nombre }) => chip(id, nombre, id === person?.id, () => setChosenId(id)))}
        </div>
        <DatePickerButton value={day} onChange={setDay} active={day !== ''} showCalendarIcon />
        {quickDays.map(([label, value]) => chip(label, label, value === day, () => setDay(value)))}
      </div>
      {listsState !== 'ready' || !hasFigures ? (
        <ListsPending state={listsState} />
      ) : (
        <div className="layout-stack-md">
          {pages.rows.map((card) => (
            <DayReportCard
              key={card.id}
              card={card}
              collaboratorName={person?.nombre ?? ''}
              routeName={hasRouteNames ? routeNameOf(card, routeNames) : 'Cargando...'}
              figures={figures.get(dayKey(card.vendedorId, card.fecha))}
            />
          ))}
          {cards.length === 0 && (
            <SectionPlaceholderCard viewName="Reportes Diarios">
              <EmptyState list="users" message="Sin ruta asignada para este día." />
            </SectionPlaceholderCard>
          )}
          {cards.length > PAGE_SIZE && <Pager {...pages} />}
        </div>
      )}
    </div>
  );
}
