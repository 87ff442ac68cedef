/*
 * Checks how a NIT becomes a company id, how a form becomes an activation, and where the monthly
 * periods begin and end. One valid form serves as the base, and the refusal cases override a field
 * or two of it. The builders work on plain values, so nothing is mocked or awaited.
 */
import { expect, test } from 'vitest';
import { buildAccountingSetup } from '@/accounting/services/accountingSetup';
import {
  type ActivationForm,
  buildAccountingActivation,
  companyIdFromNit,
} from '@/accounting/services/companyActivation';

const WRONG_LENGTH = /^El NIT debe contener entre 6 y 11 dígitos/;
const SAMPLE_NIT = 'Reemplaza el NIT de ejemplo por el NIT real de la empresa.';

test('company id of a NIT', () => {
  expect(companyIdFromNit('900.123.456-7')).toBe('co-9001234567');
  expect(companyIdFromNit(800123)).toBe('co-800123');
});

// Five and twelve digits lie just outside the limits of 6 and 11, and undefined counts as no
// digits. The last case shows that the sample is recognised after its spaces are removed.
test.each([
  [12345, WRONG_LENGTH],
  ['123456789012', WRONG_LENGTH],
  [undefined, WRONG_LENGTH],
  ['900 000 000 0', SAMPLE_NIT],
])('NIT %j is refused', (nit, message) => {
  expect(() => companyIdFromNit(nit)).toThrow(message);
});

/**
 * The spaces around the name, the NIT and the owner must be gone from the result. The start in
 * mid-month makes the first period a partial one.
 */
const form: ActivationForm = {
  nombreEmpresa: ' Distribuidora del Tolima ',
  nit: ' 900.123.456-7 ',
  marco: 'GRUPO_3',
  fechaInicio: '2026-03-15',
  propietarioId: ' u-1 ',
  revisionContadorConfirmada: true,
};

test('the activation holds the company, the base chart and twelve months', () => {
  const { empresa, configuracion } = buildAccountingActivation(form);
  expect(empresa).toEqual({
    id: 'co-9001234567',
    name: 'Distribuidora del Tolima',
    nit: '900.123.456-7',
    currency: 'COP',
    framework: 'GRUPO_3',
    ownerUserId: 'u-1',
    active: true,
  });

  const { cuentas, periodos } = configuracion;
  const accounts = new Map(cuentas.map((account) => [account.code, account]));
  // Counts distinct codes, since the map keeps one account per code. Adding an account to the base
  // chart changes this number.
  expect(accounts.size).toBe(93);
  expect(accounts.get('1')).not.toHaveProperty('parentId');
  expect(accounts.get('1105')).toMatchObject({ level: 3, allowsPosting: true });
  expect(accounts.get('51355001')).toMatchObject({ level: 5, parentId: '513550' });
  expect(accounts.get('5105')).toMatchObject({ allowsPosting: false, requiresThirdParty: true });
  // A parent code without an account of its own would leave a branch of the chart hanging.
  const orphans = cuentas.filter(({ parentId }) => parentId && !accounts.has(parentId));
  expect(orphans).toEqual([]);

  expect(periodos).toHaveLength(12);
  const common = { companyId: 'co-9001234567', status: 'ABIERTO' };
  expect(periodos[0]).toEqual({
    ...common,
    id: '2026-03',
    startDate: '2026-03-15',
    endDate: '2026-03-31',
  });
  expect(periodos[11]).toEqual({
    ...common,
    id: '2027-02',
    startDate: '2027-02-01',
    endDate: '2027-02-28',
  });
});

// Rows with two faults fix the order of the checks: name before owner, and owner and framework
// before NIT. " AB " is long enough only while its spaces count.
test.each<[Partial<ActivationForm>, string | RegExp]>([
  [{ nombreEmpresa: ' AB ', propietarioId: '' }, /nombre legal real/],
  [{ nombreEmpresa: 'QUORVEL APP' }, /nombre legal real/],
  [{ propietarioId: ' ', nit: '1' }, /propietario/],
  [{ marco: 'GRUPO_2', nit: '1' }, 'La plantilla del Grupo 2 todavía no está disponible.'],
  [{ revisionContadorConfirmada: false }, /contador debe confirmar/],
  [{ nit: '9000000000' }, SAMPLE_NIT],
  [{ fechaInicio: '2026-3-15' }, 'La fecha inicial debe usar el formato AAAA-MM-DD.'],
  [{ fechaInicio: '2026-02-30' }, 'La fecha inicial no es válida.'],
  [{ fechaInicio: '2026-13-01' }, 'La fecha inicial no es válida.'],
])('an activation with %j is refused', (change, message) => {
  expect(() => buildAccountingActivation({ ...form, ...change })).toThrow(message);
});

test('the first months of a setup', () => {
  const { periodos } = buildAccountingSetup('vista-previa', '2024-01-31', 2);
  // Starting on the 31st must not skip February, so months are counted from their first day; 2024
  // is a leap year.
  expect(periodos.map(({ endDate }) => endDate)).toEqual(['2024-01-31', '2024-02-29']);
  // 0 and 25 lie just outside the range; 1.5 lies within it but isn't whole.
  for (const count of [0, 25, 1.5]) {
    expect(() => buildAccountingSetup('vista-previa', '2024-01-31', count)).toThrow(/entre 1 y 24/);
  }
});
