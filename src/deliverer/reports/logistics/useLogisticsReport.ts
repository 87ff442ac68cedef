import { useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useAction } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { addDays } from '@/core/calendar/calendarDates';
import type { DateRange } from '@/core/calendar/periods';
import { formatDay } from '@/core/formatting/dateFormats';
import type { ManifiestoEntrega, RegistroRastreo } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import {
  collectOrderCollectionInfo,
  computeDeliveryKpis,
} from '@/deliverer/reports/logistics/deliveryKpis';
import {
  DATE_PRESETS,
  type DatePreset,
  eventsInRange,
  groupEventsByDay,
  manifestsInRange,
  presetRange,
  type TrackingDay,
} from '@/deliverer/reports/logistics/trackingEvents';
import { deleteTrackingDay } from '@/deliverer/reports/logistics/trackingLogServices';
import { listRastreo } from '@/dispatch/manifests/deliveryTracking';
import { listManifestsCached } from '@/dispatch/manifests/manifestServices';

interface TrackingLog {
  events: readonly RegistroRastreo[];
  manifests: readonly ManifiestoEntrega[];
}

const NOTHING: TrackingLog = { events: [], manifests: [] };

/** An order is delivered within so many days of its assignment. */
const DAYS_ON_THE_ROAD = 31;

/**
 * The day from which events are read; '' for all. The log grows by thousands a month, and what the presets show is at
 * hand at once.
 */
function firstDayOf({ start, end }: DateRange, today: string): string {
  if (!start || !end) return '';
  const starts = [start, ...DATE_PRESETS.map(({ period }) => presetRange(period, today).start)];
  return addDays(starts.toSorted()[0] ?? start, -DAYS_ON_THE_ROAD);
}

async function readTrackingLog(firstDay: string): Promise<TrackingLog> {
  const [events, manifests] = await Promise.all([
    listRastreo(firstDay ? new Date(`${firstDay}T00:00`) : null),
    listManifestsCached(),
  ]);
  return { events, manifests };
}

/** Apart from the screen's state: another tab or an opened day computes nothing. */
function useRangeFigures(
  { events, manifests }: TrackingLog,
  range: DateRange,
  orders: readonly Pedido[],
) {
  'use memo';
  const rangeEvents = eventsInRange(events, range);
  const rangeManifests = manifestsInRange(manifests, range);
  const orderInfo = collectOrderCollectionInfo(orders, rangeManifests, rangeEvents);
  return {
    manifests,
    rangeEvents,
    rangeManifests,
    orderInfo,
    kpis: computeDeliveryKpis(rangeEvents, events, rangeManifests, orderInfo),
    days: groupEventsByDay(rangeEvents),
  };
}

function tellDeleteFailure(error: unknown): void {
  console.error(error);
  window.alert('Error al eliminar los registros de la base de datos. Verifique sus permisos.');
}

export function useLogisticsReport(allPedidos: readonly Pedido[]) {
  const deleting = useAction();
  const today = useWorkingDate();
  const [chosen, setChosen] = useState<DatePreset | DateRange>('TODAY');
  const rangeOf = (choice: DatePreset | DateRange) =>
    typeof choice === 'string' ? presetRange(choice, today) : choice;
  const range = rangeOf(chosen);
  const firstDay = firstDayOf(range, today);
  const log = useRead(firstDay, () => readTrackingLog(firstDay), { onFailure: console.error });
  const [openDays, setOpenDays] = useState(() => [formatDay(new Date(), 'plain')]);
  const isAwaited = useIsAwaited('orders');
  const figures = useRangeFigures(log.data ?? NOTHING, range, allPedidos);
  const closeDay = (day: string) => setOpenDays((days) => days.filter((open) => open !== day));

  return {
    ...figures,
    isLoading: log.isLoading || deleting.isBusy || isAwaited,
    failure: log.failure,
    retry: log.retry,
    preset: typeof chosen === 'string' ? chosen : null,
    range,
    openDays,
    applyDatePreset: (preset: DatePreset) => setChosen(preset),
    changeRange(bound: Partial<DateRange>) {
      setChosen((before) => ({ ...rangeOf(before), ...bound }));
    },
    toggleDay: (day: string) =>
      openDays.includes(day) ? closeDay(day) : setOpenDays([...openDays, day]),
    deleteDay({ day, events }: TrackingDay) {
      const question = `ATENCION: Esta accion eliminara PERMANENTEMENTE ${events.length} registros de la base de datos correspondientes al dia ${day}. ¿Desea continuar?`;
      if (!window.confirm(question)) return;
      deleting.run(async () => {
        await deleteTrackingDay(events);
        const gone = new Set(events.map(({ id }) => id));
        log.change((held) => ({ ...held, events: held.events.filter(({ id }) => !gone.has(id)) }));
        closeDay(day);
      }, tellDeleteFailure);
    },
  };
}

export type LogisticsReport = ReturnType<typeof useLogisticsReport>;
