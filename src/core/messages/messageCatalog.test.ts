import { afterEach, expect, test } from 'vitest';
import { getErrorText } from '@/core/messages/errorText';
import { applyMessageOverrides, resolveMessage } from '@/core/messages/messageCatalog';

afterEach(() => applyMessageOverrides({}));

test.each([
  ['PEDIDO_NUEVO_EXITO', ['FV-1'], 'Pedido FV-1 creado con éxito.'],
  [
    'ADD_PRODUCT_STOCK_INSUFICIENTE',
    ['Café $&', 5],
    'Stock insuficiente para "Café $&".\n\nSolicitadas: 5\nDisponibles: {2}',
  ],
  ['ERROR_GENERICO', ['x'], 'ERROR GENERICO'],
  ['CONFIRMAR_ELIMINACIÓN', [], 'CONFIRMAR ELIMINACIÓN'],
  ['Rol jefe_de_bodega creado.', [], 'Rol jefe_de_bodega creado.'],
  ['constructor', [], 'constructor'],
])('%s %j', (key, args, expected) => {
  expect(resolveMessage(key, args)).toBe(expected);
});

test("the company's texts win, and go with the next set of texts", () => {
  applyMessageOverrides({
    CLIENTE_CREADO_EXITO: 'Quedó creado',
    CLIENTE_SIN_GPS: '',
    PROPIA: '{0}',
  });
  expect(resolveMessage('CLIENTE_CREADO_EXITO')).toBe('Quedó creado');
  expect(resolveMessage('CLIENTE_SIN_GPS')).toBe('CLIENTE SIN GPS');
  expect(resolveMessage('PROPIA', ['hola'])).toBe('hola');
  applyMessageOverrides({});
  expect(resolveMessage('CLIENTE_CREADO_EXITO')).toBe('Cliente creado');
  expect(resolveMessage('PROPIA', ['hola'])).toBe('PROPIA');
});

const cloudError = (code: string, message: string) =>
  Object.assign(new Error(message), { name: 'FirebaseError', code });

test.each([
  ['own error', new Error('Falta el NIT.'), 'Falta el NIT.'],
  ['text', 'Falta el NIT.', 'Falta el NIT.'],
  ['nothing', undefined, 'Error desconocido'],
  [
    'database',
    cloudError('permission-denied', 'Missing or insufficient permissions.'),
    'No tienes permiso para hacer esta operación.',
  ],
  [
    'file storage',
    cloudError('storage/unauthorized', 'Firebase Storage: User does not have permission'),
    'No tienes permiso para hacer esta operación.',
  ],
  [
    'sentence of the server',
    cloudError('functions/failed-precondition', 'La factura ya fue anulada.'),
    'La factura ya fue anulada.',
  ],
  [
    'server without a sentence',
    cloudError('functions/deadline-exceeded', 'DEADLINE_EXCEEDED'),
    'El servidor tardó demasiado en responder. Intenta de nuevo.',
  ],
  ['unknown code', cloudError('auth/argument-error', 'Firebase: Error'), 'Error desconocido'],
  [
    'no network',
    new TypeError('Failed to fetch'),
    'No hay conexión con el servidor. Revisa tu internet e intenta de nuevo.',
  ],
])('error text of: %s', (_, error, expected) => {
  expect(getErrorText(error)).toBe(expected);
});
