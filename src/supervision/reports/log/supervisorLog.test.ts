/*
 * Checks the log from stored records to filtered entries. The raw objects pass through the same
 * readers as stored data before buildLog sees them, so the cases also cover missing and malformed
 * fields.
 */
import { expect, test } from 'vitest';
import { readStoredAudit, readStoredSummary } from '@/core/records/storedFieldReports';
import { TONES } from '../tones';
import { buildLog } from './logEntries';
import { filterLog, NO_FILTER, supervisorOptions } from './logFilter';

const names = new Map([['s', 'Sofía']]);
/**
 * The supervisor's role comes before the spread, so a case can replace it, as the seller's record
 * does further down.
 */
const logOf = (summaries: object[], audits: object[] = []) =>
  buildLog(
    summaries.map((stored) => readStoredSummary({ rol: 'Supervisor de zona', ...stored })),
    audits.map(readStoredAudit),
    names,
  );

// In order: a result closes the entry despite its date; a commitment without a date is pending;
// the mood can make an entry critical while the priority labels it; a priority that is a built-in
// member name falls through to the mood; fields of the wrong type give way to older ones.
test.each([
  [
    { supervisionResultadoObservado: 'Hecho', supervisionFechaSeguimiento: '2026-06-12' },
    { trackingKind: 'CLOSED' },
  ],
  [{ supervisionCompromisoClave: 'Llamar' }, { trackingLabel: 'Con compromiso' }],
  [
    { supervisionPrioridad: 'MEDIA', estadoAnimo: 'ALERTA' },
    { statusLabel: 'MEDIA', isCritical: true },
  ],
  [
    { supervisionPrioridad: 'constructor', estadoAnimo: 'CONTROLADO' },
    { statusStyle: TONES.green, isCritical: false },
  ],
  [
    { fecha: {}, comentarios: [], notas: 'Vieja', sector: 'Sur' },
    { fecha: '', comentarios: 'Vieja', coverage: 'Sur' },
  ],
])('the intervention %j shows %j', (stored, shown) => {
  // Matching against an array also fixes the length, so exactly one entry must come out; fields
  // not named in the case are ignored.
  expect(logOf([stored])).toMatchObject([shown]);
});

// The first case holds the rounded label against the unrounded score. In the second, a PDV audit
// ignores fechaSeguimiento, which only coaching reads. The third has no type, so it becomes
// coaching, where an improvement plan counts as a commitment.
test.each([
  [
    { tipo: 'PDV', puntajeTotal: 69.6 },
    { statusLabel: '70/100', statusStyle: TONES.amber, isCritical: true },
  ],
  [
    { tipo: 'PDV', puntajeTotal: 71, fechaSeguimiento: '2026-06-12' },
    { statusStyle: TONES.blue, trackingKind: 'NONE' },
  ],
  [
    { checklist: 'roto', planMejora: 'Practicar' },
    { statusLabel: '0/100', checklist: [], trackingKind: 'PENDING' },
  ],
])('the audit %j shows %j', (stored, shown) => {
  expect(logOf([], [stored])).toMatchObject([shown]);
});

test('the filter finds a supervisor by id or name, and both its days count', () => {
  const entries = logOf(
    [
      { id: 'named', usuarioNombre: 'Sofía', fecha: '2026-06-09' },
      { id: 'other', vendedorId: 'm', fecha: '2026-06-09' },
      { id: 'seller', vendedorId: 's', fecha: '2026-06-09', rol: 'vendedor' },
    ],
    [{ id: 'audit', supervisorId: 's', fecha: '2026-06-10' }],
  );
  const found = (part: object) =>
    filterLog(entries, { ...NO_FILTER, ...part }, supervisorOptions(entries, names)).map(
      ({ sourceId }) => sourceId,
    );
  // The record "named" holds no id, only the name that belongs to "s", so it is found through the
  // aliases. The seller's record never enters the log.
  expect(found({ supervisor: 's' })).toEqual(['audit', 'named']);
  // With the same day as start and end, that whole day remains and the audit of the following day
  // drops out.
  expect(found({ start: '2026-06-09', end: '2026-06-09' })).toEqual(['named', 'other']);
});
