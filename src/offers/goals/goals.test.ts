/*
 * Checks the draft arithmetic of a general goal and the totals over several plans. The first table
 * types texts into a draft one field at a time, builds the goal from it and compares the three
 * numbers that depend on each other. The second test sends loosely shaped records through
 * `readOffer` before they are summed.
 */
import { expect, test } from 'vitest';
import {
  buildGeneralGoal,
  firstGoalDraft,
  type GoalNumberField,
  typeIntoGoal,
} from '@/offers/goals/goalDraft';
import { summarizeGoals } from '@/offers/goals/goalsSummary';
import { readOffer } from '@/offers/record/oferta';

// The keys of each record are typed in the order they are written, so that order is part of the
// case. With 3 days, a quota of 10.5 makes 31.5, which becomes a goal of 32.
test.each<[string, Partial<Record<GoalNumberField, string>>, [number, number, number]]>([
  ['a quota goes to the nearest whole number', { goal: '1000' }, [1000, 24, 42]],
  ['a half goes up', { goal: '100', days: '8' }, [100, 8, 13]],
  ['a typed quota raises the goal', { days: '3', quota: '10.5' }, [32, 3, 10.5]],
  ['a whole product is not raised', { days: '25', quota: '2.2' }, [55, 25, 2.2]],
  ['emptied days leave the quota', { goal: '1000', days: '' }, [1000, 24, 42]],
  ['without days a goal has no quota', { days: '0', goal: '50' }, [50, 0, 0]],
])('%s', (_, typed, expected) => {
  // An offer without amounts starts at 24 days with goal and quota blank.
  let draft = firstGoalDraft({ id: '' });
  for (const [field, text] of Object.entries(typed))
    draft = typeIntoGoal(draft, field as GoalNumberField, text);
  const { meta, diasDuracion, metaDiariaSugerida } = buildGeneralGoal(draft);
  expect([meta, diasDuracion, metaDiariaSugerida]).toEqual(expected);
});

// The unreadable third amount counts as a goal but adds 0, hence 3 goals and 900 + 250 = 1150.
// Names are cut after 15 characters.
test('the general goals of all plans are added up, pesos and units alike', () => {
  const plan = readOffer({
    nombre: 'Gaseosa cola 10 + 1',
    activo: false,
    retosAsignados: [
      { usuarioId: 'GENERAL', meta: 900, tipoMeta: 'VALOR' },
      { esGeneral: true, meta: '250' },
      { esGeneral: true, meta: { valorTotal: 7 } },
      { usuarioId: 'carlos', esGeneral: false, meta: 130 },
      null,
    ],
  });
  expect(summarizeGoals([plan, readOffer({ retosAsignados: 3 })])).toEqual({
    count: 3,
    total: 1150,
    lines: ['GASEOSA COLA 10: 900 $', 'GASEOSA COLA 10: 250 Unds', 'GASEOSA COLA 10: — Unds'],
  });
});
