/*
 * Runs setUpPage and checks two of its effects, the application's dialog in place of alert and the
 * cleaned address. Each test leaves the undo function in a shared variable, which runs afterwards
 * so that no replaced dialog reaches the next test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { alertModalRef } from '@/core/messages/alertService';
import { setUpPage } from '@/shell/app/pageSetup';

let leave = () => {};
afterEach(() => leave());

// "db test error" becomes the key DB_TEST_ERROR and gets its catalogue text as a warning; a text
// that matches no key is shown unchanged as an error.
test.each([
  ['GENERIC_ERROR_GUARDAR', 'Error al guardar: {0}', 'warning'],
  ['db test error', 'ERROR al escribir en la base de datos. Revisa la consola.', 'warning'],
  ['<b>Sin conexión</b>', '<b>Sin conexión</b>', 'error'],
  ['', 'ALERTA', 'error'],
])('alert("%s") shows the application\'s own dialog', (message, shown, type) => {
  const show = vi.fn();
  alertModalRef.current = { show, confirm: vi.fn() };
  leave = setUpPage();
  window.alert(message);
  expect(show).toHaveBeenCalledWith(shown, type);
});

test('what a reload added to the address goes, without a new history entry', () => {
  window.history.replaceState({ a: 1 }, '', '/pedidos?t=17&x=1&_swu=2#nota');
  const { length } = window.history;
  leave = setUpPage();
  expect(window.location.pathname + window.location.search).toBe('/pedidos?x=1');
  expect(window.history.length).toBe(length);
});
