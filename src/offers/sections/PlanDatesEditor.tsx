import { CalendarDays } from 'lucide-react';
import { useState } from 'react';
import { readCalendarDate } from '@/core/calendar/calendarDates';
import { formatDay } from '@/core/formatting/dateFormats';
import styles from './PlanDialogs.module.css';
import { PeriodField } from './PlanFields';
import { PlanSectionModal, SectionButtons } from './PlanSectionModal';
import type { PlanSectionEditorProps } from './sectionEditorProps';

const DAY_MS = 86_400_000;

const shownDay = (day: string) => formatDay(readCalendarDate(day)) || day;

function durationText(start: string, end: string): string {
  const days = (Date.parse(readCalendarDate(end)) - Date.parse(readCalendarDate(start))) / DAY_MS;
  if (days === 0) return 'Un solo dia';
  return days > 0 ? `${days} dia(s)` : 'Fechas invalida';
}

function refusePeriod(start: string, end: string): string | null {
  if (!start) return 'La fecha de inicio es requerida';
  return end && end < start ? 'La fecha de fin no puede ser anterior a la fecha de inicio' : null;
}

/** The days in force. */
export function PlanDatesEditor({
  currentOferta: plan,
  setCurrentOferta,
  onClose,
}: PlanSectionEditorProps) {
  const [start, setStart] = useState(plan.fecha_inicio ?? '');
  const [end, setEnd] = useState(plan.fecha_fin ?? '');
  const save = () => {
    const refusal = refusePeriod(start, end);
    if (refusal) window.alert(refusal);
    else setCurrentOferta({ ...plan, fecha_inicio: start, fecha_fin: end });
    return !refusal;
  };
  return (
    <PlanSectionModal
      title="Programacion de fechas"
      subtitle={plan.nombre || 'Nueva Oferta'}
      icon={<CalendarDays aria-hidden="true" />}
      onClose={onClose}
      footer={<SectionButtons onClose={onClose} onSave={save} />}
    >
      <p className="muted">
        Define el periodo de vigencia. Si no estableces fin, la oferta quedara activa de forma
        permanente.
      </p>
      <PeriodField
        label="Rango de Fechas"
        helpText="Fin opcional"
        start={start}
        end={end}
        onChangeStart={setStart}
        onChangeEnd={setEnd}
      />
      {start && (
        <div className={styles.box}>
          <p>
            <b>Inicio:</b> {shownDay(start)}
          </p>
          {end && (
            <p>
              <b>Fin:</b> {shownDay(end)}
            </p>
          )}
          <p>{end ? `Duracion: ${durationText(start, end)}` : 'Oferta permanente'}</p>
        </div>
      )}
    </PlanSectionModal>
  );
}
