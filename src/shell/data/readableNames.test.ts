import { expect, test } from 'vitest';
import { enrichVisitNames } from '@/shell/data/readableNames';
import { aVisit } from '@/testing/sampleRecords';

test.each([
  ['booked', { estado: 'Programada' }, null],
  ['made, by whoever noted it', { estado: 'Finalizada' }, 'Carlos Ruiz'],
  ['made by somebody else', { estado: 'Finalizada', completedById: 'u-2' }, 'Diana Salas'],
])('a visit that was %s names who made it', (_, fields, completedByNombre) => {
  const users = [
    { id: 'u-1', name: 'Carlos Ruiz' },
    { id: 'u-2', name: 'Diana Salas' },
  ];
  const visit = aVisit({ tipo: 'Mercaderista', usuarioId: 'u-1', ...fields });
  expect(enrichVisitNames([visit], users)).toMatchObject([{ completedByNombre }]);
});
