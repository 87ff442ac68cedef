/*
 * Runs the list helpers on three invented manifests and on bare page counts. The expected ids are
 * compared in order, so the search cases check sorting together with filtering. The day cases hold
 * only where the local day of an instant is Colombia's.
 */
import { expect, test } from 'vitest';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import {
  listPageButtons,
  selectManifests,
  summarizeManifests,
} from '@/dispatch/history/manifestList';

/**
 * Without a number the first manifest sorts as 0 and comes last, although its date is the latest.
 */
const manifests = [
  { id: 'x-abcdef', numeroManifiesto: null, fecha: new Date('2026-06-03T15:00:00Z') },
  {
    id: 'm-9',
    numeroManifiesto: 'MAN-9',
    fecha: new Date('2026-06-02T15:00:00Z'),
    estado: 'FINALIZADO',
    recaudoTotal: 700,
  },
  {
    id: 'm-10',
    numeroManifiesto: 'MAN-10',
    // The evening before, in Colombia.
    fecha: new Date('2026-06-03T02:00:00Z'),
    estado: 'EN_CURSO',
    entregadorNombre: 'Jorge Peña',
  },
] as unknown as ManifiestoEntrega[];

test.each([
  ['', '', ['m-10', 'm-9', 'x-abcdef']],
  [' PEÑA ', '', ['m-10']],
  ['en curso', '', ['m-10']],
  ['abcdef', '', ['x-abcdef']],
  ['', '2026-06-02', ['m-10', 'm-9']],
  ['man-9', '2026-06-03', []],
])('searching "%s" on "%s"', (search, day, ids) => {
  expect(selectManifests(manifests, { search, day }).map(({ id }) => id)).toEqual(ids);
});

test('the figures of a selection', () => {
  const summary = { total: 3, finalizados: 1, enCurso: 1, recaudo: 700 };
  expect(summarizeManifests(manifests)).toEqual(summary);
});

// On page 3 of 10, pages 2 to 4 join the first one without a gap, so only the stretch before 10
// gives a null.
test.each([
  [7, 1, [1, 2, 3, 4, 5, 6, 7]],
  [10, 5, [1, null, 4, 5, 6, null, 10]],
  [10, 3, [1, 2, 3, 4, null, 10]],
  [34, 34, [1, null, 33, 34]],
])('buttons of %d pages on page %d', (pages, current, buttons) => {
  expect(listPageButtons(pages, current)).toEqual(buttons);
});
