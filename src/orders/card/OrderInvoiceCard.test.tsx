/*
 * Tests the card through `Host`, a small parent that keeps the lines in state and applies each
 * change it is sent. `show` draws it with defaults that a test can override, and `button` and
 * `press` find and click buttons by their accessible name. The cases follow typed values to the
 * handler, a save through failure and retry, the buttons of each mode, products from search to
 * order, and the electronic invoice.
 */
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { AwaitedListsContext, NOTHING_AWAITED } from '@/controls/app/awaitedLists';
import { formatCOP } from '@/core/formatting/money';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { OrderInvoiceCard } from '@/orders/card/OrderInvoiceCard';
import type { OrderInvoiceCardProps } from '@/orders/card/orderCardProps';
import { aProduct } from '@/testing/sampleRecords';

// Runs after a failed test too, so fake timers or a silenced console don't reach the next one.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * `subtotal` is 3000 x 2 written out, not computed: a test that changes the price or the units
 * must give a matching subtotal itself if it looks at totals.
 */
const line = (nombre: string, more: Partial<ItemPedido> = {}): ItemPedido => ({
  sku: nombre.toUpperCase(),
  nombre,
  precio: 3000,
  unidades: 2,
  subtotal: 6000,
  tag: 'Base',
  ...more,
});

/**
 * The price stands under `tat`, the list that the search test asks for as 'TAT'.
 */
const product = (sku: string, more: Partial<Producto> = {}) =>
  aProduct({
    sku,
    activo: true,
    validar_stock: true,
    stock_disponible: 5,
    precios: { tat: 2500 },
    ...more,
  });

/**
 * `onUpdate` only listens. A test that passes `handleUpdateLine` instead replaces the handler that
 * stores the change.
 */
interface HostProps extends Partial<OrderInvoiceCardProps> {
  lines?: ItemPedido[];
  onUpdate?(index: number, field: string, value: number | string): void;
}

/** Takes every change, and tells of it. */
function Host({ lines: start = [line('Café')], onUpdate, ...given }: HostProps) {
  // `start` is read at the first render only; later the lines change through the handlers.
  const [lines, setLines] = useState(start);
  // `given` is spread last, so whatever a test passes wins over the defaults above it, a null
  // client included.
  return (
    <OrderInvoiceCard
      ordenActual={lines}
      detalleFinal={lines}
      totalFinal={lines.reduce((sum, { subtotal }) => sum + subtotal, 0)}
      setOrdenActual={setLines}
      selected={{ id: 'C-1', codigo: 'C-1', nombre: 'Gloria', nombre_negocio: 'El Roble' }}
      catalogo={[]}
      ofertas={[]}
      handleUpdateLine={(index, field, value) => {
        onUpdate?.(index, field, value);
        // Only the named field is replaced. The subtotal isn't worked out again, so the total
        // stays as it was after a change of price or units.
        setLines((all) => all.map((one, at) => (at === index ? { ...one, [field]: value } : one)));
      }}
      handleRemoveLine={vi.fn()}
      handleAgregarOfertaGlobal={vi.fn()}
      handleViewOfferImage={vi.fn()}
      handleGuardarPedido={vi.fn()}
      canEditPrice
      canEditDiscount
      {...given}
    />
  );
}

const show = (given: HostProps = {}) => render(<Host {...given} />);

/**
 * Throws unless exactly one button has this name, so finding it is already a check.
 */
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });
const press = (name: string) => fireEvent.click(button(name));

test('fields send what the line can take, and keep showing what was typed', async () => {
  const person = userEvent.setup();
  const update = vi.fn();
  show({
    onUpdate: update,
    lines: [line('Café'), line('Sal', { tag: 'Devolución', precio: -3000, subtotal: -6000 })],
  });
  // Gives back the text in the field together with the last call, so that one comparison covers
  // what is seen and what is sent. Clearing and each key may send calls of their own; only the
  // last one counts.
  const type = async (label: string, text: string) => {
    const field = screen.getByLabelText<HTMLInputElement>(label);
    await person.clear(field);
    await person.type(field, text);
    return [field.value, update.mock.lastCall];
  };
  // The line holds -3000, being a return, but its price is shown without the sign.
  expect(screen.getByLabelText<HTMLInputElement>('Precio de Sal').value).toBe('3000');
  // The sign is put back on the way out: 2500 typed on a return is sent as -2500.
  expect(await type('Precio de Sal', '2500')).toEqual(['2500', [1, 'precio', -2500]]);
  expect(await type('Descuento de Café', '007')).toEqual(['7', [0, 'descuento', 7]]);
  // Anything over 100 is cut to 100, in the field as well as in the call.
  expect(await type('Descuento de Café', '150')).toEqual(['100', [0, 'descuento', 100]]);
  // The comma stays as it was typed, while the handler gets the number 12.5.
  expect(await type('Unidades de Café', '12,5')).toEqual(['12,5', [0, 'unidades', 12.5]]);
  // The minus is taken as a minus and the value limited to 0; dropping the sign would have sent 2.
  expect(await type('Unidades de Café', '-2')).toEqual(['0', [0, 'unidades', 0]]);
  await person.clear(screen.getByLabelText('Descuento de Café'));
  // An emptied discount is sent as 0, not held back.
  expect(update.mock.lastCall).toEqual([0, 'descuento', 0]);
  expect(screen.getByLabelText<HTMLInputElement>('Unidades de Sal').disabled).toBe(true);
});

test('a change that the host refuses leaves the field as it was', async () => {
  // This mock takes the place of the host's own handler, so the state keeps its 2 units whatever
  // is typed.
  show({ handleUpdateLine: vi.fn() });
  const field = screen.getByLabelText<HTMLInputElement>('Unidades de Café');
  await userEvent.type(field, '9');
  expect(field.value).toBe('2');
});

describe('saving', () => {
  test('a double tap saves once, a failure lets one try again', async () => {
    // The clock now stands still until the test moves it, which lets it place a tap before or
    // after the button's pause.
    vi.useFakeTimers();
    // The card writes a failed save to the console, which is expected here.
    vi.spyOn(console, 'error').mockImplementation(() => {});
    // Takes over the `reject` of the running save, so that the test decides when it fails.
    let fail = (_: Error) => {};
    const save = vi.fn(() => new Promise<void>((_, reject) => (fail = reject)));
    show({ handleGuardarPedido: save });
    press('FACTURAR');
    expect(button('GUARDANDO...').disabled).toBe(true);
    // The second tap of the pair: the button has a new label by now and is disabled.
    press('GUARDANDO...');
    // `act` lets the rejection and the render after it finish, so 'FACTURAR' is back before the
    // next press.
    await act(async () => fail(new Error('sin señal')));
    // The save is over but the clock hasn't moved since the first tap, so this one is swallowed
    // and the count stays at 1.
    press('FACTURAR');
    expect(save).toHaveBeenCalledTimes(1);
    vi.advanceTimersByTime(220);
    press('FACTURAR');
    expect(save).toHaveBeenCalledTimes(2);
  });

  test('only an order of exactly nothing is not saved', () => {
    // A total of -5000 can be saved, since only zero is barred. The return isn't counted in the
    // products' subtotal, which shows 0.
    show({ lines: [line('Sal', { tag: 'Devolución', subtotal: -5000 })] });
    expect(button('FACTURAR').disabled).toBe(false);
    expect(screen.getByText('Subtotal Productos').nextSibling?.textContent).toBe(formatCOP(0));
    cleanup();
    show({ lines: [] });
    expect(button('FACTURAR').disabled).toBe(true);
  });

  test.each([
    ['a new order', { onNoSaleClick: vi.fn() }, ['No Venta', 'FACTURAR']],
    ['after the visit', { onNoSaleClick: vi.fn(), visitaCompletadaHoy: true }, ['FACTURAR']],
    ['being verified', { pedidoSaveStatus: 'verifying' as const }, ['VERIFICANDO...']],
    [
      'a stored one',
      { isEditingFactura: true, isOrdenLocked: true },
      ['EDITAR', 'Imprimir factura'],
    ],
    [
      'without a number',
      { isEditingFactura: true, isOrdenLocked: true, facturaNum: 'PENDIENTE' },
      ['EDITAR'],
    ],
    ['being edited', { isEditingFactura: true }, ['CANCELAR', 'ACTUALIZAR FACTURA']],
    ['the office', { isAdminEditMode: true, adminUpdateText: 'ACTUALIZAR' }, ['ACTUALIZAR']],
    ['an office with its own buttons', { isAdminEditMode: true, hideAdminFooterActions: true }, []],
  ])('%s', (_, given, expected) => {
    // A case may override these two, as the one with 'PENDIENTE' does to lose the print button.
    show({ facturaNum: 'FV-1', handlePrintFactura: vi.fn(), ...given });
    // The print button has an icon and no text, so its label is what names it.
    const names = screen
      .getAllByRole('button')
      .map((one) => one.getAttribute('aria-label') ?? one.textContent);
    // Leaves out the buttons about the client and those that remove a line, which aren't among the
    // actions compared here.
    expect(names.filter((name) => !/cliente|^Quitar/.test(name ?? ''))).toEqual(expected);
  });
});

test('products ticked over several searches are added in that order', async () => {
  const person = userEvent.setup();
  const added = vi.fn();
  // C has a minimum of 12, so it is added with 12 units: 12 x 2500 = 30000. A has none and starts
  // at 1.
  const host = {
    catalogo: [product('A'), product('B'), product('C', { min_pedido: 12 })],
    currentListaPreciosId: 'TAT',
    handleAddManualLine: added,
  };
  show(host);
  const field = screen.getByLabelText<HTMLInputElement>('Buscar productos');
  // Each search wipes the text of the one before, so an earlier tick has to outlive the list it
  // was made in.
  const tick = async (sku: string) => {
    await person.clear(field);
    await person.type(field, `producto ${sku}`);
    await person.click(await screen.findByRole('option', { name: new RegExp(`Producto ${sku}`) }));
  };
  // C is ticked before A although the catalogue has A first, which tells the order of ticking from
  // that of the catalogue.
  await tick('C');
  await tick('A');
  expect(screen.getByText('2 productos')).toBeTruthy();
  await person.click(button('Agregar'));
  expect(added.mock.calls).toMatchObject([
    [{ sku: 'C', unidades: 12, subtotal: 30_000, descuento: 0 }],
    [{ sku: 'A', unidades: 1 }],
  ]);
  // Adding also empties the search and closes its list.
  expect(field.value).toBe('');
  expect(screen.queryByRole('listbox')).toBeNull();
});

test('nothing is added before the price lists are there: it would cost nothing', async () => {
  // True means that the price lists are still awaited.
  const card = (priceLists: boolean) => (
    <AwaitedListsContext value={{ ...NOTHING_AWAITED, priceLists }}>
      <Host catalogo={[product('A')]} ofertas={[{ id: 'o', nombre: 'Docena' }]} lines={[]} />
    </AwaitedListsContext>
  );
  const { rerender } = render(card(true));
  await userEvent.type(screen.getByPlaceholderText('Cargando catálogo...'), 'producto a');
  expect(screen.queryByRole('option')).toBeNull();
  expect(button('Agregar').disabled).toBe(true);
  // The same tree is drawn again, so the text typed earlier is still there and finds the product
  // without another key.
  rerender(card(false));
  expect((await screen.findByRole('option')).textContent).toContain('$2.500');
  expect(button('Agregar').disabled).toBe(false);
});

test('the office sees the invoice with its taxes, and the code that verifies it', () => {
  show({
    isAdminEditMode: true,
    isOrdenLocked: true,
    facturaNum: 'FV-1',
    documentoElectronico: { numero: 'SETP-9', baseTotal: 5000, ivaTotal: 950, cufe: 'abc' },
  });
  expect(screen.getByText('FV-1 / SETP-9')).toBeTruthy();
  expect(screen.getByText('IVA').nextSibling?.textContent).toBe(formatCOP(950));
  // The tax comes from the invoice, but this total is the host's: 6000 from its one line, not 5000
  // + 950.
  expect(screen.getByText(/^Total factura/).textContent).toBe(`Total factura ${formatCOP(6000)}`);
  const links = within(screen.getByLabelText('Factura electrónica')).getAllByRole('link');
  expect(links.map((link) => link.getAttribute('rel'))).toEqual(
    Array(2).fill('noopener noreferrer'),
  );
  cleanup();
  // With no client the office gets a notice in place of the whole card, without a single button.
  show({ isAdminEditMode: true, selected: null });
  expect(screen.getByText(/^Selecciona un cliente/)).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
});
