/*
 * Tests the offer card's texts, the offer catalogue, the user's incentives and the daily summary
 * form. The first two tables call `offerCardFacts` directly, while the later tests render
 * components and act on them as a user would. Several tests replace the clock, so each one has to
 * leave the real one behind for the next.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { AlertModal } from '@/core/messages/AlertModal';
import type { Incentivo } from '@/core/records/incentivo';
import { ActiveOffersCatalog } from '@/fieldwork/ActiveOffersCatalog';
import { DailySummaryForm } from '@/fieldwork/DailySummaryForm';
import { MyIncentivesView } from '@/fieldwork/MyIncentivesView';
import { offerCardFacts } from '@/fieldwork/offerCardFacts';
import { type Oferta, readOffer } from '@/offers/record/oferta';
import { aProduct } from '@/testing/sampleRecords';

afterEach(() => {
  // Takes the rendered trees out of the document; otherwise the text queries of the next test
  // could find elements of the previous one.
  cleanup();
  // Also undoes a date set by `setSystemTime`, which would otherwise carry over into later tests.
  vi.useRealTimers();
});

test.each<[string, Partial<Oferta>, string, string[]]>([
  [
    "the list's combo price",
    {
      beneficio: {
        precio_combo: { ibague: 800, tolima: 900 },
        productos_combo: [{ sku: 'A', cantidad: 2 }],
      },
      condiciones: { sku: 'A', skus: ['B'] },
    },
    '$900',
    ['$900', 'x2'],
  ],
  [
    'no leftover price of a combo by discount',
    { beneficio: { modo_combo: 'descuento', precio_combo: 900 } },
    'Beneficio',
    [],
  ],
  [
    'an empty benefit hides the older one',
    { beneficio: {}, parametros_mecanica: { precio_combo: 900 } },
    'Beneficio',
    [],
  ],
  [
    'the clearance of one product',
    { porcentajeDescuento: '', condiciones: { sku: 'A' }, beneficio: { descuento_agresivo: 30 } },
    '30% OFF',
    ['30%'],
  ],
  ['a gift', { condiciones: { sku: 'A', cantidad: 3 } }, 'PAGUE 3 LLEVE +', ['']],
])('an offer card shows %s', (_, plan, headline, tags) => {
  // The list is "TOLIMA" while the prices are keyed in lower case, so the first case also checks
  // that case doesn't matter. In the clearance case the blank `porcentajeDescuento` must not hide
  // the 30 percent of the benefit.
  const facts = offerCardFacts({ id: 'p', ...plan }, 'TOLIMA');
  expect([facts.headline, facts.products.map(({ tag }) => tag)]).toEqual([headline, tags]);
});

// The last case goes through `readOffer` and lists a limit without a card text first, so the limit
// per customer has to be found behind it.
test.each<[Partial<Oferta>, string]>([
  [{}, 'Sin Mínimo, Ilimitado'],
  [{ limite_uso: { limite_por_cliente: 2 } }, 'Sin Mínimo, 2 / Cliente'],
  [
    readOffer({
      regla_activacion: [{ criterio: 'PEDIDO_MIN_VAL', operador: '>=', valor: 900 }],
      limite_uso: [
        { criterio: 'MAX_REGION', valor: 1 },
        { criterio: 'MAX_CLIENTE', valor: 6 },
      ],
    }),
    '$900, 6 / Cliente',
  ],
])('the card of %j says "%s"', (plan, terms) => {
  const { requirement, limit } = offerCardFacts({ id: 'p', ...plan }, '');
  expect(`${requirement}, ${limit}`).toBe(terms);
});

test('an available offer is applied only to an open order', () => {
  // "constructor" is also a property that plain objects inherit. A careless lookup in the name map
  // would return a function, whereas the row has to show the SKU itself.
  const offer = { id: 'p', condiciones: { skus: ['A', 'constructor'] } };
  const onApplyOffer = vi.fn();
  const catalog = (isOrdenLocked: boolean) => (
    <ActiveOffersCatalog
      {...{ isOrdenLocked, onApplyOffer }}
      ofertasActivas={[offer]}
      productNameMap={{ A: 'Arroz' }}
      catalogo={[
        aProduct({
          sku: 'A',
          precios: { IBAGUE: { precio_base: 0 }, HUILA: { precio_base: 260 } },
        }),
      ]}
      currentListaPreciosId="TOLIMA"
    />
  );
  const { rerender } = render(catalog(true));
  // The product has no price for TOLIMA and 0 for IBAGUE; the row is expected to show the 260 of
  // HUILA. The second product isn't in the catalogue and shows no price.
  expect(screen.getAllByRole('listitem').map((row) => row.textContent)).toEqual([
    'Arroz$260',
    'constructor',
  ]);
  // The order is locked here, so this click must not count: the single expected call is the one
  // made after the rerender.
  fireEvent.click(screen.getByText('Aplicar Oferta'));
  rerender(catalog(false));
  fireEvent.click(screen.getByText('Aplicar Oferta'));
  expect(onApplyOffer.mock.calls).toEqual([[offer]]);
});

test('only own incentives are listed, the latest first, with their state of today', () => {
  // 21:00 in Bogotá is already 02:00 on 11 June in UTC. With a UTC day, "hoy" would be over and
  // "mañana" would be running.
  vi.setSystemTime('2026-06-10T21:00:00-05:00');
  const incentive = (
    id: string,
    startDate: string,
    endDate: string,
    assignedUserId = 'u-1',
  ): Incentivo => ({
    id,
    title: id,
    category: 'BONO',
    targetValue: 1,
    startDate,
    endDate,
    assignedUserId,
  });
  // "al revés" ends before it starts and must read FINALIZADO, because the end is checked first.
  // Blank dates set no bound and sort last, and the incentive of "ALL" is not the user's own.
  const achievements = [
    incentive('sin fechas', '', ''),
    incentive('hoy', '2026-06-10', '2026-06-10'),
    incentive('de todos', '', '', 'ALL'),
    incentive('al revés', '2026-07-01', '2026-06-09'),
    incentive('mañana', '2026-06-11', ''),
  ];
  render(<MyIncentivesView sessionUserId="u-1" achievements={achievements} ofertas={[]} />);
  // Title and pill are read together from each card, so the comparison covers the order and the
  // status at once.
  const cards = screen
    .getAllByRole('article')
    .map((card) =>
      [...card.querySelectorAll('h3, .pill')].map((part) => part.textContent).join(' '),
    );
  expect(cards).toEqual([
    'al revés FINALIZADO',
    'mañana PRÓXIMO',
    'hoy VIGENTE',
    'sin fechas VIGENTE',
  ]);
});

test("the evening's summary belongs to its own day, and survives a lost connection and a refusal", async () => {
  // Late in the evening again, so that the UTC date is a day ahead of the 2026-06-10 expected in
  // the summary.
  vi.setSystemTime('2026-06-10T21:00:00-05:00');
  // The first submission is refused and later ones succeed, so the form has to stay open once and
  // close once.
  const onSummarySubmit = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true);
  const onBack = vi.fn();
  render(<AlertModal />);
  render(<DailySummaryForm session={{ user: 'u-1' }} {...{ onSummarySubmit, onBack }} />);
  // Matches the beginning of the label only, whereas the wait further down asks for the exact
  // label of the idle button.
  const send = () => fireEvent.click(screen.getByText(/^Envia/));
  fireEvent.click(screen.getByText('Difícil'));
  fireEvent.change(screen.getByLabelText('Logros y Observaciones'), {
    target: { value: ' Llovió ' },
  });

  // Two clicks in a row must make one submission. Together with the retry below that gives the two
  // calls expected at the end; a double sending would make three.
  send();
  send();
  await screen.findByText('No se pudo enviar el resumen.');
  await screen.findByText('Enviar Reporte →');
  // A refusal must keep the user on the form, with the text still there for the retry.
  expect(onBack).not.toHaveBeenCalled();
  send();
  await screen.findByText('Resumen enviado correctamente.');

  expect(onSummarySubmit).toHaveBeenCalledTimes(2);
  // `observaciones` is trimmed, while `resumenTexto` keeps the blanks as they were typed. The mood
  // is sent as DIFICIL, without the accent of its button.
  expect(onSummarySubmit).toHaveBeenLastCalledWith({
    vendedorId: 'u-1',
    fecha: '2026-06-10',
    estadoAnimo: 'DIFICIL',
    observaciones: 'Llovió',
    retos: '',
    resumenTexto: 'Resumen: u-1 | 2026-06-10 | DIFICIL\nObs:  Llovió \nRetos: ',
  });
  expect(onBack).toHaveBeenCalledOnce();
});

test('a summary that is never answered can be sent again', async () => {
  vi.useFakeTimers();
  // Never settles, so only the form's own time limit can end the wait.
  const promise = new Promise<boolean>(() => {});
  render(<AlertModal />);
  render(
    <DailySummaryForm session={{ user: 'u-1' }} onSummarySubmit={() => promise} onBack={vi.fn()} />,
  );
  fireEvent.change(screen.getByLabelText('Logros y Observaciones'), { target: { value: 'Bien' } });
  fireEvent.click(screen.getByText('Enviar Reporte →'));
  // The asynchronous variant lets promise callbacks run between the timers, and `act` applies the
  // state updates they cause before the checks.
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  expect(screen.getByText('Error de conexión.')).toBeTruthy();
  // The button must be usable again, or the user couldn't repeat the sending.
  expect(screen.getByText<HTMLButtonElement>('Enviar Reporte →').disabled).toBe(false);
});
