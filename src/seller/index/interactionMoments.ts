import { readTimestampDate } from '@/core/time/timestamps';
import { presentValues } from '@/seller/identity/clientIdentity';
import { firstCalendarDate } from '@/seller/identity/recordDates';
import type { InteraccionCliente, ProjectedRecord } from '@/seller/index/vendorDataIndex';

/** Where a kind of record tells its day and its time of day. */
export interface MomentFields {
  date: readonly string[];
  time: readonly string[];
}

export const ORDER_MOMENT: MomentFields = {
  date: [
    ...['fecha', 'fechaPedido', 'fecha_factura', 'fechaFactura', 'fechaCreacion'],
    ...['fecha_creacion', 'fecha_emision', 'createdAt', 'created_at', 'timestamp'],
  ],
  time: ['hora', 'horaPedido', 'hora_factura', 'horaCreacion', 'hora_creacion'],
};

export const VISIT_MOMENT: MomentFields = {
  date: [
    ...['fecha', 'fechaVisita', 'fecha_visita', 'fechaCreacion', 'fecha_creacion'],
    ...['createdAt', 'created_at'],
  ],
  time: ['hora', 'horaVisita', 'hora_visita', 'horaCreacion', 'hora_creacion'],
};

export const STAMP_FIELDS = ['createdAt', 'created_at', 'timestamp', 'updatedAt', 'updated_at'];

const TIME_OF_DAY = /^\s*(\d{1,2}):(\d{2})(?::(\d{2}))?/;

const twoDigits = (part: string | number = 0) => String(part).padStart(2, '0');

/** The record's local day and time; without a written time that of its stamp. Null when there is no such moment. */
export function readInteractionMoment(
  record: ProjectedRecord,
  fields: MomentFields,
): Pick<InteraccionCliente, 'timestamp' | 'date' | 'time'> | null {
  const [stamp] = presentValues(record, STAMP_FIELDS);
  const date = firstCalendarDate([presentValues(record, fields.date)[0], stamp]);
  if (!date) return null;

  const written = TIME_OF_DAY.exec(String(presentValues(record, fields.time)[0]));
  const stamped = written ? null : readTimestampDate(stamp);
  const [hours, minutes, seconds] = written?.slice(1) ?? [
    stamped?.getHours(),
    stamped?.getMinutes(),
  ];
  const time = `${twoDigits(hours)}:${twoDigits(minutes)}`;
  const timestamp = new Date(`${date}T${time}:${twoDigits(seconds)}`).getTime();
  return Number.isNaN(timestamp) ? null : { timestamp, date, time };
}
