/*
 * Checks the chart's filtering and the rules for new subaccounts against the base chart of the
 * accounting setup, without drawing anything. The expected codes are those of that chart, so a
 * change to it can break these tests.
 */
import { expect, test } from 'vitest';
import {
  buildAccountTree,
  type ClassFilter,
  filterAccountTree,
  toAccountRows,
} from '@/accounting/screen/chart/accountTree';
import {
  applyChange,
  findChangeProblem,
  startChange,
} from '@/accounting/screen/chart/chartChanges';
import { buildAccountingSetup } from '@/accounting/services/accountingSetup';

const { cuentas } = buildAccountingSetup('co-1', '2026-01-01');

// Each expected entry is a code and its depth. " BANCOS " also shows that blanks around the search
// and upper case don't matter.
test.each<[string, ClassFilter, string, string[]]>([
  [
    'a match brings its ancestors',
    'TODAS',
    ' BANCOS ',
    ['1:0', '11:1', '1110:2', '2:0', '21:1', '2105:2'],
  ],
  ['a class cuts the others off', 'ACTIVO', 'bancos', ['1:0', '11:1', '1110:2']],
  ['accents count', 'TODAS', 'depreciacion acumulada', []],
  ['below a parent of another class it is a root', 'PASIVO', 'caja', ['1105:0']],
])('%s', (_, filter, search, shown) => {
  // Account 1105 moves to PASIVO while its parent stays in ACTIVO. The PASIVO filter drops the
  // parent, so 1105 stands at depth 0.
  const chart = cuentas.map((one) =>
    one.id === '1105' ? { ...one, accountClass: 'PASIVO' as const } : one,
  );
  // Everything counts as open, so only the filter decides what is missing.
  const rows = toAccountRows(
    filterAccountTree(buildAccountTree(chart), filter, search),
    () => true,
  );
  expect(rows.map(({ cuenta, profundidad }) => `${cuenta.code}:${profundidad}`)).toEqual(shown);
});

/**
 * The draft starts valid, with a name and the suggested code, so each case below fails for the one
 * field it replaces.
 */
function subaccount(fields: { code?: string; name?: string }) {
  const parent = cuentas.find(({ id }) => id === '513550');
  const change = parent && startChange('subaccount', parent, cuentas);
  // The throw also narrows the type, which gives access to `draft`.
  if (change?.kind !== 'subaccount') throw new Error('The base chart lacks the parent.');
  return { ...change, draft: { ...change.draft, name: 'Fletes', ...fields } };
}

// The parent's own code is refused with the same text as a foreign one: a subaccount's code must
// be longer than 513550, not just begin with it.
test.each([
  [{ code: '513550' }, 'debe comenzar por 513550'],
  [{ code: '61355004' }, 'debe comenzar por 513550'],
  [{ code: '51355001' }, 'Ya existe'],
  [{ name: '' }, 'Escribe el nombre'],
])('a sub-account with %o is refused', (fields, text) => {
  expect(findChangeProblem(subaccount(fields), cuentas)).toContain(text);
});

// `applyChange` puts the new account last, where `at(-1)` finds it.
test('a new account takes the first free code, and its place from the parent', () => {
  expect(applyChange(subaccount({}), cuentas, 'co-1').at(-1)).toMatchObject({
    id: '51355004',
    parentId: '513550',
    accountClass: 'GASTO',
    nature: 'DEBITO',
    level: 5,
  });
});
