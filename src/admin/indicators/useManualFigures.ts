import { useEffect, useState } from 'react';
import {
  fillGaps,
  type ManualKpiFigures,
  NO_FIGURES,
  readManualFigures,
  saveManualFigures,
} from '@/admin/indicators/manualKpiFigures';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';

interface Month {
  /** YYYY-MM; "" while none is chosen. */
  period: string;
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
  const { period, figures, phase } = month;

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
    figures,
    isReading: phase === 'reading',
    isBusy: phase === 'reading' || phase === 'saving',
    choosePeriod(chosen: string) {
      if (chosen !== period) setMonth(openMonth(chosen));
    },
    change: (part: Partial<ManualKpiFigures>) =>
      setMonth((shown) => ({ ...shown, figures: { ...shown.figures, ...part } })),
    async save() {
      /** Another month may have been chosen meanwhile. */
      const show = (part: Partial<Month>) =>
        setMonth((shown) => (shown.period === period ? { ...shown, ...part } : shown));
      show({ phase: 'saving' });
      let phaseAfter = phase;
      try {
        let complete = figures;
        if (phase === 'unread') {
          // All figures are written each time: the empty ones would erase what is stored.
          complete = fillGaps(figures, await readManualFigures(period));
          phaseAfter = 'ready';
          show({ figures: complete });
        }
        await saveManualFigures(period, complete);
        showSuccessAlert('Datos Guardados');
      } catch {
        showErrorAlert('Error al guardar');
      }
      show({ phase: phaseAfter });
    },
  };
}
