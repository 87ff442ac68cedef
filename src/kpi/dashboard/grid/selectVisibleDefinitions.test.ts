/*
 * Pins down which indicators a viewer gets and in what order, and how the signed-in user is found.
 * One set of sample definitions runs through a table of viewers, each row overriding a few inputs
 * of the same base case. A separate test looks up users by account id and by login address.
 */
import { expect, test } from 'vitest';
import { toAuthEmail } from '@/core/cloud/loginAddress';
import { findSignedInUser } from '@/kpi/dashboard/grid/currentUser';
import {
  selectVisibleDefinitions,
  type VisibleDefinitionInputs,
} from '@/kpi/dashboard/grid/selectVisibleDefinitions';
import { aDefinition, aSeller } from '@/testing/sampleIndicators';

const global = { showInDashboard: true };
/**
 * The list is not in display order, so the sort is tested too. `late` stands last of the company's
 * at a desk with order 5 and first on a phone with mobileOrder -1. The '1' of `late` counts as a
 * set flag, while the 'yes' of `client` does not, which keeps it out of the company view.
 */
const kpis = [
  { id: 'late', showInDashboard: '1', order: 5, mobileOrder: -1 },
  { id: 'rate', ...global, fieldKey: 'op_tasa_efectividad', order: 1 },
  { id: 'desk', ...global, hideOnMobile: true, order: 2 },
  { id: 'office', ...global, targetRole: 'ADMIN', order: 3 },
  { id: 'field', ...global, targetRole: 'VENDEDOR', order: 4 },
  { id: 'reserved', ...global, specificUserIds: ['ana'], hideOnDesktop: true, order: 6 },
  { id: 'nowhere', ...global, hideOnMobile: true, hideOnDesktop: true, order: 7 },
  { id: 'own', showInVendedorProfile: true, targetRole: 'vendedor' },
  { id: 'client', showInClientView: true, showInDashboard: 'yes' },
].map(aDefinition);

test.each<[string, Partial<VisibleDefinitionInputs>, string]>([
  ['the company at a desk', {}, 'rate desk office late'],
  ['on a phone', { isPhone: true }, 'late rate office'],
  [
    'on the phone of the one named',
    { isPhone: true, currentUserId: 'ana' },
    'late rate office reserved',
  ],
  ["a seller's own results", { context: 'USER', scope: 'PERSONAL' }, 'own rate'],
  ['a seller looks at the company', { context: 'USER' }, 'rate desk field late'],
  ['a client', { context: 'CLIENT' }, 'client'],
  ['whoever arranges sees what is reserved', { editable: true }, 'rate desk office late reserved'],
  ['and goes by the chosen view', { editable: true, effectiveFilter: 'vendedor' }, 'own'],
  [
    'editing reaches what no administrator would see',
    { editable: true, editing: true, editOrder: 'mobile' },
    'late rate desk office field nowhere',
  ],
  [
    "the home's own selection, on any device",
    { acceptProvidedKpis: true, isPhone: true },
    'late own client rate desk office nowhere',
  ],
])('%s', (_, input, ids) => {
  // The row's own input is spread last, so it overrides the base: a company dashboard that luis
  // sees at a desk and cannot arrange.
  const shown = selectVisibleDefinitions({
    kpis,
    editable: false,
    context: 'GLOBAL',
    effectiveFilter: 'GLOBAL',
    scope: 'GLOBAL',
    editing: false,
    editOrder: 'desktop',
    currentUserId: 'luis',
    isPhone: false,
    acceptProvidedKpis: false,
    ...input,
  });
  // Joining the ids checks the selection and the order in one comparison.
  expect(shown.map(({ id }) => id).join(' ')).toBe(ids);
});

test('the viewer is who is signed in, not who stands first', () => {
  const users = [aSeller('Ana'), aSeller('Luis Peña'), aSeller('Marta', { authUid: 'u-3' })];
  const viewer = (uid: string, email: string | null) => findSignedInUser(users, { uid, email });
  // Found by account id without any address; the next one is found by the address made from the
  // name.
  expect(viewer('u-3', null)).toBe(users[2]);
  expect(viewer('u-2', toAuthEmail('Luis Peña'))).toBe(users[1]);
});
