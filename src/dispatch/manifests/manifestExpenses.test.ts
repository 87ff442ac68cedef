import { expect, test } from 'vitest';
import {
  buildManifestExpenseId,
  classifyTravelExpense,
} from '@/dispatch/manifests/manifestExpenses';

test.each([
  [
    'what the close books',
    { codigoCuentaContable: '519535', cuentaContable: 'Combustibles y lubricantes' },
    'gasolina',
  ],
  ['the older toll account', { codigoCuentaContable: ' 51959502 ' }, 'peajes'],
  ['an older record with its category alone', { cuentaContable: 'combustible ' }, 'gasolina'],
  [
    'the category before the account',
    { categoriaGastoOriginal: 'Peajes', cuentaContable: 'Combustible' },
    'peajes',
  ],
  ['words of the note', { cuentaContable: 'Viajes', observacion: 'Gasolina y peajes' }, 'gasolina'],
  [
    'a booked toll that was moved to another account',
    { codigoCuentaContable: '519595', concepto: 'Peajes Ruta Melgar', origenAutomatico: true },
    null,
  ],
  ['the pay', { codigoCuentaContable: '51355002', concepto: 'Pago Entregador' }, null],
])('%s', (_, expense, kind) => {
  expect(classifyTravelExpense(expense)).toBe(kind);
});

test('expense ids follow from manifest and account', () => {
  expect(buildManifestExpenseId('m1', ' Teléfono (móvil) ')).toBe('manifiesto_m1_TELEFONO_MOVIL');
  expect(buildManifestExpenseId('m1', '¿?')).toBe('manifiesto_m1_GASTO');
});
