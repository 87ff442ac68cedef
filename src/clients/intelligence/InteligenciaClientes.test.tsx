/*
 * Drives the client intelligence screen in a simulated page and checks what a user would see:
 * which client opens, how the chips follow a change of client, how the search picks and clears,
 * and how the history lists collapse. The tests render the real component tree with small lists of
 * records and look elements up by role, text or placeholder.
 */
import { cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CLIENT_INTELLIGENCE_KEY } from '@/clients/intelligence/clientHandover';
import { AwaitedListsContext, NOTHING_AWAITED } from '@/controls/app/awaitedLists';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { readScopedItem, writeScopedItem } from '@/core/storage/scopedStorage';
import { aClient } from '@/testing/sampleRecords';
import { InteligenciaClientes } from './InteligenciaClientes';

// The remembered client outlives a render, so one test's choice could otherwise open in the next.
beforeEach(() => localStorage.clear());
afterEach(cleanup);

/**
 * Id, code and name are the same word, so a test can pass a code and look for it as the heading.
 */
const clientes = ['Ana', 'Luis', 'Rosa'].map(
  (nombre) => ({ id: nombre, codigo: nombre, nombre }) as Cliente,
);
/**
 * The pattern names the three clients because the screen has other headings too. With no client
 * open the query gives null, and the helper returns undefined instead of throwing.
 */
const shown = () => screen.queryByRole('heading', { name: /^(Ana|Luis|Rosa)$/ })?.textContent;

const NOTHING = { clientes: [], allPedidos: [], catalogo: [] };

test('another screen or the host hands a client over, and the last one is remembered', () => {
  // Stored before the first render, as another screen would leave it. The client list is still
  // empty then, so the code matches nobody and the search hint shows.
  writeScopedItem(CLIENT_INTELLIGENCE_KEY, 'Luis');
  const { rerender } = render(<InteligenciaClientes {...NOTHING} />);
  expect(screen.getByText('Busca un cliente')).toBeTruthy();
  // The clients have arrived here but the orders are still awaited, so the loading card stands
  // where Luis would be.
  rerender(
    <AwaitedListsContext value={{ ...NOTHING_AWAITED, orders: true }}>
      <InteligenciaClientes {...NOTHING} clientes={clientes} />
    </AwaitedListsContext>,
  );
  expect(shown()).toBeUndefined();
  rerender(<InteligenciaClientes {...NOTHING} clientes={clientes} />);
  expect(shown()).toBe('Luis');
  // A client given by the host replaces the remembered one and is itself written to storage.
  rerender(<InteligenciaClientes {...NOTHING} clientes={clientes} initialClientId="Rosa" />);
  expect(shown()).toBe('Rosa');
  expect(readScopedItem(CLIENT_INTELLIGENCE_KEY)).toBe('Rosa');
});

test('no chip stays behind of a client whose channel and segment are the same word', () => {
  const shops = [
    aClient({ codigo: 'C-1', canal: 'TAT', segmento: 'TAT' }),
    aClient({ codigo: 'C-2', canal: 'MAYORISTA', segmento: 'ORO' }),
  ];
  const { rerender } = render(
    <InteligenciaClientes {...NOTHING} clientes={shops} initialClientId="C-1" />,
  );
  // One "TAT" comes from the channel and one from the segment. Keyed by text, the two chips would
  // share a key, and React could leave one behind after the switch to the second client.
  expect(screen.getAllByText('TAT')).toHaveLength(2);
  rerender(<InteligenciaClientes {...NOTHING} clientes={shops} initialClientId="C-2" />);
  expect(screen.getByText('ORO')).toBeTruthy();
  expect(screen.queryByText('TAT')).toBeNull();
});

test('a search emptied by hand leaves no client, a pick shows one that can be edited', async () => {
  const user = userEvent.setup();
  const edit = vi.fn();
  render(<InteligenciaClientes {...NOTHING} clientes={clientes} onEditCliente={edit} />);
  const search = screen.getByPlaceholderText('Buscar');
  await user.type(search, 'l');
  await user.clear(search);
  expect(screen.getByText('Busca un cliente')).toBeTruthy();
  // Capitals and only part of the name still find Luis, and Enter takes the match.
  await user.type(search, 'LUI{Enter}');
  expect(shown()).toBe('Luis');
  await user.click(screen.getByRole('button', { name: 'Editar' }));
  expect(edit).toHaveBeenCalledWith('Luis');
});

test('both lists of orders share the switch for their length', async () => {
  const user = userEvent.setup();
  // Twelve lies between the collapsed lengths, 10 for the timeline and 15 for the table, so the
  // same orders need a switch in one tab and none in the other.
  const orders = Array.from(
    { length: 12 },
    (_, day) => ({ id: `o-${day}`, clienteId: 'Ana', fecha: '2026-06-01', total: 1 }) as Pedido,
  );
  render(<InteligenciaClientes {...NOTHING} clientes={clientes} allPedidos={orders} />);
  // The selector limits the count to timeline entries, since the same date also appears as the
  // last purchase.
  const entries = () => screen.getAllByText('1 de jun de 2026', { selector: 'li small' });
  expect(entries()).toHaveLength(12);
  await user.click(screen.getByRole('button', { name: 'Ver menos' }));
  expect(entries()).toHaveLength(10);
  expect(screen.getByRole('button', { name: 'Ver todo - 12' })).toBeTruthy();
  await user.click(screen.getByRole('button', { name: 'Kardex Detallado' }));
  // Twelve orders plus the header row, although the list was left collapsed in the other tab.
  expect(screen.getAllByRole('row')).toHaveLength(13);
  expect(screen.queryByRole('button', { name: /^Ver/ })).toBeNull();
});
