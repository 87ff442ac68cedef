import { expect, test, vi } from 'vitest';
import { alertAndLog } from '@/controls/useAction';
import { callFunction } from '@/core/documents/callables';
import { showErrorAlert } from '@/core/messages/alertService';
import { goAway } from '../../local-cloud/testing/testProject';

vi.mock('@/core/messages/alertService');

test.each([
  ['with signal', true, /^El servidor no respondió\./],
  ['without signal', false, /^No hay conexión con el servidor\./],
])(
  'an operation that gives no answer %s is told so, whatever failed',
  async (_, isOnline, text) => {
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline);
    vi.spyOn(console, 'error').mockImplementation(() => {});
    await goAway();
    await callFunction('crearPedidoSeguro').catch(alertAndLog('Error al guardar.', 'Prueba:'));
    expect(showErrorAlert).toHaveBeenLastCalledWith(expect.stringMatching(text));
  },
);
