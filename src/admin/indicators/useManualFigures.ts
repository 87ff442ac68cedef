import { useEffect, useState } from 'react';
import {
  type ManualKpiFigures,
  NO_FIGURES,
  readManualFigures,
  saveManualFigures,
} from '@/admin/indicators/manualKpiFigures';
import { useLiveForm } from '@/controls/useLiveForm';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';

interface Month {
  /** YYYY-MM; "" while none is chosen. */
  period: string;
  /** As they were read. */
  figures: ManualKpiFigures;
  /** "unread": what the month holds isn't known. */
  phase: 'reading' | 'unread' | 'ready' | 'saving';
}

const openMonth = (period: string): Month => ({
  period,
  figures: NO_FIGURES,
  phase: period ? 'reading' : 'unread',
});

/** The figures of one month, read from the record and typed over. */
export function useManualFigures() {
  const [month, setMonth] = useState(() => openMonth(todayLocalISODate().slice(0, 7)));
  const { period, phase } = month;
  const { form, edits, edit } = useLiveForm(month.figures, period);

  useEffect(() => {
    if (!period) return;
    let isShown = true;
    const show = (part: Partial<Month>) => {
      if (isShown) setMonth((shown) => ({ ...shown, ...part }));
    };
    readManualFigures(period).then(
      (stored) => show({ figures: stored, phase: 'ready' }),
      () => show({ phase: 'unread' }),
    );
    return () => {
      isShown = false;
    };
  }, [period]);

  return {
    period,
    figures: form,
    isReading: phase === 'reading',
    isBusy: phase === 'reading' || phase === 'saving',
    choosePeriod(chosen: string) {
      if (chosen !== period) setMonth(openMonth(chosen));
    },
    change: edit,
    async save() {
      /** Another month may have been chosen meanwhile. */
      const show = (part: Partial<Month>) =>
        setMonth((shown) => (shown.period === period ? { ...shown, ...part } : shown));
      show({ phase: 'saving' });
      try {
        // What an unread month holds must not be lost behind what was typed.
        const read = phase === 'unread' ? await readManualFigures(period) : month.figures;
        show({ figures: await saveManualFigures(period, edits, read), phase: 'ready' });
        showSuccessAlert('Datos Guardados');
      } catch {
        showErrorAlert('Error al guardar');
        show({ phase });
      }
    },
  };
}
