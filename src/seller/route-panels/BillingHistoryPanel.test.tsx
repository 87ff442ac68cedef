/*
 * Checks the rotation and stock grading at their edges, then drives the panel through typing,
 * searching, renewed rows and adding. The panel test is one sequence, where later steps rely on
 * the values typed earlier.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { showSuccessAlert } from '@/core/messages/alertService';
import { BillingHistoryPanel } from '@/seller/route-panels/BillingHistoryPanel';
import { rotationOf, stockLevelOf } from '@/seller/route-panels/billingHistory';

// Replaces the alerts with mocks, so calls to them can be checked.
vi.mock('@/core/messages/alertService');

const rice = {
  sku: 'A',
  nombre: 'Arroz',
  precio: 2000,
  unidadesSugeridas: 3,
  unidadesHistorial: 12,
  stockDisponible: 40,
  fechaUltimaCompra: '2026-06-01',
};

// With visits every 15 days, a purchase 29 days back is MEDIA and one 30 days back is BAJA, so
// twice the interval is the edge. With an interval of 0, the step from ALTA to MEDIA lies between
// 14 and 15 days. A date after today counts as ALTA, and an empty one gives no grade.
test.each([
  ['2026-07-05', 0, 'ALTA'],
  ['2026-06-16T23:00:00Z', 0, 'ALTA'],
  ['2026-06-15', 0, 'MEDIA'],
  ['2026-06-01', 15, 'MEDIA'],
  ['2026-05-31', 15, 'BAJA'],
  ['2026-06-16', 7, 'BAJA'],
  ['', 15, null],
])(
  'on June 30, bought on %s with visits every %i days: %s',
  (fechaUltimaCompra, days, rotation) => {
    expect(rotationOf({ ...rice, fechaUltimaCompra }, days, '2026-06-30')).toBe(rotation);
  },
);

// For 20 suggested, 30 in stock is exactly one and a half times as much and still tight. The ratio
// alone does not decide, since 5 for 3 is above that and tight too.
test.each([
  [3, 4, 'short'],
  [3, 5, 'tight'],
  [20, 30, 'tight'],
  [20, 31, 'ample'],
])('%i suggested of %i in stock: %s', (unidadesSugeridas, stockDisponible, level) => {
  expect(stockLevelOf({ unidadesSugeridas, stockDisponible })).toBe(level);
});

test('typed units outlast a search and renewed rows; only a line that was taken is announced', () => {
  // The first click is refused with false; the second gets undefined, which counts as taken.
  const add = vi.fn().mockReturnValueOnce(false);
  const panel = (row: typeof rice) => (
    <BillingHistoryPanel
      historialData={[row]}
      totalSugerido={6000}
      onAñadirSugerido={add}
      isOrdenLocked={false}
      frecuenciaVisitaCliente={15}
      empaques={['CAJA']}
      catalogo={[]}
    />
  );
  const field = (label: RegExp) => screen.getByLabelText<HTMLInputElement>(label);
  const type = (label: RegExp, value: string) =>
    fireEvent.change(field(label), { target: { value } });
  const { rerender } = render(panel(rice));
  type(/^Cantidad/, '7');
  type(/^Inventario/, '2');
  type(/^Buscar/, 'sal');
  expect(screen.queryByText('Arroz')).toBeNull();
  type(/^Buscar/, '  ');
  // The row object is new but suggests the same, so the typed 7 must survive.
  rerender(panel({ ...rice, stockDisponible: 39 }));

  fireEvent.click(screen.getByText('Añadir'));
  // The catalogue is empty, so the packaging falls back to UNIDAD although the list offers CAJA
  // alone.
  expect(add).toHaveBeenCalledWith(expect.objectContaining({ sku: 'A' }), 7, 'UNIDAD');
  expect(showSuccessAlert).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText('Añadir'));
  expect(showSuccessAlert).toHaveBeenCalledWith('VENDEDOR_PRODUCTO_AGREGADO', ['Arroz', 7]);

  // A suggestion of 4 instead of 3 resets the quantity, while the client's stock stays at 2.
  rerender(panel({ ...rice, unidadesSugeridas: 4 }));
  expect([field(/^Cantidad/).value, field(/^Inventario/).value]).toEqual(['4', '2']);
});
