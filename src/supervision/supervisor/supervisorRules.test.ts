/*
 * Checks the supervision rules as plain functions, without drawing a screen: audit scores,
 * refusals of drafts, the records built from drafts, client suggestions and the order of offers.
 * Small builders give a filled base, and a test then changes the fields it is about. A refusal is
 * a text for the user, and an empty text means the draft is accepted.
 */
import { expect, test } from 'vitest';
import { readOffer } from '@/offers/record/oferta';
import { aClient } from '@/testing/sampleRecords';
import {
  auditRefusal,
  blankAudit,
  MEGABYTE,
  photoRefusal,
  toAuditRecord,
} from './audit/auditDraft';
import { computeAuditScore } from './auditScore';
import { offersByStatus } from './home/homeLists';
import {
  BLANK_INTERVENTION,
  findTargets,
  type InterventionDraft,
  interventionRefusal,
  suggestClients,
  toInterventionFields,
} from './intervention/interventionDraft';

/**
 * Answers are matched to the checklist by place, and a place without an answer becomes null:
 * [false, false, 3] leaves the fourth item and those after it unanswered.
 */
const answered = (answers: (boolean | number)[]) =>
  blankAudit('PDV').checklist.map((item, place) => ({ ...item, valor: answers[place] ?? null }));

test.each([
  [100, [true, true, 5, 5, true, 5, 5]],
  [13, [false, false, 1, 1, false, 1, 1]],
  [12, [false, false, 3]],
])('an audit scores %i for %j', (score, answers) => {
  expect(computeAuditScore(answered(answers))).toBe(score);
});

// The draft deliberately carries a shop's checklist over the coaching blank, because later spreads
// win. A text of spaces counts as missing, ' Cierre ' is stored trimmed under comentarios, and the
// shop's keys must be absent from the record.
test('a coaching needs its own texts and stores none of a shop', () => {
  const draft = {
    ...blankAudit('COACHING'),
    checklist: answered([false, false, 1, 1, false, 1, 1]),
    ...{
      fortalezaObservada: 'a',
      brechaPrincipal: ' Cierre ',
      planMejora: 'c',
      compromisoClave: 'd',
    },
    ...{ fechaSeguimiento: '2026-06-12', resultadoEsperado: 'e' },
  };
  expect(auditRefusal('COACHING', draft)).toBe('');
  expect(auditRefusal('COACHING', { ...draft, planMejora: ' ' })).toMatch(/^Completa fortaleza/);
  const record = toAuditRecord(
    draft,
    { id: 'u-1', name: 'Carlos' },
    { tipo: 'COACHING', supervisorId: 's', fecha: '2026-06-10' },
  );
  expect(record).toMatchObject({ vendedorId: 'u-1', comentarios: 'Cierre' });
  expect(record).not.toHaveProperty('criticidad');
  expect(record).not.toHaveProperty('clienteId');
});

test('evidence is an image of 10 MB at most', () => {
  // The blob holds real bytes because its size follows from its content. The limit is inclusive:
  // exactly 10 * MEGABYTE passes and one byte more is refused.
  const refusal = (size: number, type: string) =>
    photoRefusal(new Blob([new Uint8Array(size)], { type }));
  expect(refusal(10 * MEGABYTE, 'image/png')).toBe('');
  expect(refusal(10 * MEGABYTE + 1, 'image/png')).toMatch(/supera/);
  expect(refusal(1, 'application/pdf')).toMatch(/imagen valida/);
});

/**
 * Codes run from C-0 to C-400 and names from Tienda 1000 to Tienda 1400, so 'Tienda 140' is part
 * of the last name alone.
 */
const shops = Array.from({ length: 401 }, (_, place) =>
  aClient({ codigo: `C-${place}`, nombre: 'Dueña', nombre_negocio: `Tienda ${1000 + place}` }),
);
/**
 * Returns the draft with its targets as a tuple, so that a test can spread it into functions
 * taking both.
 */
const anIntervention = (part: Partial<InterventionDraft>) => {
  const draft = { ...BLANK_INTERVENTION, foco: 'f', hallazgo: 'h', observaciones: 'o', ...part };
  return [draft, findTargets(draft, [], shops)] as const;
};

// The CLIENTE_CRITICO rows fill one more field each time, which fixes the order of the refusals:
// client, then plan, then follow-up date. The client text 'x' names no shop and is still accepted.
test.each<[Partial<InterventionDraft>, string]>([
  [{ foco: ' ' }, 'Completa el foco, el hallazgo clave y las observaciones.'],
  [{ collaboratorId: 'gone' }, 'Selecciona colaborador acompañado.'],
  [{ type: 'CLIENTE_CRITICO' }, 'Selecciona cliente crítico.'],
  [{ type: 'CLIENTE_CRITICO', clientText: 'x' }, 'Completa plan de contención.'],
  [
    { type: 'CLIENTE_CRITICO', clientText: 'x', accion: 'a' },
    'Define la fecha de seguimiento de esta gestión.',
  ],
  [{ type: 'AUDITORIA_PDV', clientText: 'x', accion: 'a' }, ''],
])('an intervention with %j: "%s"', (part, refusal) => {
  expect(interventionRefusal(...anIntervention(part))).toBe(refusal);
});

test('an exact code links a client beyond the suggestions, unless the type asks for no client', () => {
  expect(suggestClients(shops, 'Tienda 140')).toEqual([]);
  expect(toInterventionFields(...anIntervention({ clientText: ' c-400 ' }))).toMatchObject({
    supervisionClienteId: 'C-400',
    obstaculos: 'Prioridad:\nMEDIA\n\nCliente visitado:\nTienda 1400',
  });
  expect(
    toInterventionFields(...anIntervention({ type: 'REVISION_CRM', clientText: 'C-400' })),
  ).toMatchObject({
    supervisionClienteId: undefined,
    zona: undefined,
    obstaculos: 'Prioridad:\nMEDIA',
  });
});

// The offers are listed in the reverse of the expected order, so an unsorted result fails. An
// offer that ends on 2026-06-10 is still VIGENTE on that day.
test('offers are ordered by their status of the day', () => {
  const offers = [
    { fecha_fin: '2026-06-09' },
    { activo: false },
    { fecha_inicio: '2026-06-11' },
    { fecha_fin: '2026-06-10' },
  ];
  const rows = offersByStatus(
    offers.map((offer) => readOffer({ activo: true, ...offer })),
    '2026-06-10',
  );
  expect(rows.map(({ status }) => status)).toEqual(['VIGENTE', 'PROXIMA', 'PAUSADA', 'FINALIZADA']);
});
