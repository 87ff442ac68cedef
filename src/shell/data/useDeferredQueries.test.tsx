/*
 * Checks which data groups the hook asks for by role category, screen and permissions, and how
 * long a group stays requested. The table covers single renders; the last test rerenders one hook,
 * so each step builds on the ones before.
 */
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { type DeferredQueriesInput, useDeferredQueries } from '@/shell/data/useDeferredQueries';

/**
 * The same screen fills the three screen fields, so `categoriaRol` alone decides which one counts.
 */
const input = (
  categoriaRol: DeferredQueriesInput['categoriaRol'],
  screen: string,
  permissions: string[],
  role = 'r-1',
): DeferredQueriesInput => ({
  habilitada: true,
  identidadSesion: 'u-1',
  categoriaRol,
  vistaAdministrativa: screen,
  pantallaVendedor: screen,
  pantallaMercaderista: screen,
  rolAsignado: { id: role, permissions },
});

/**
 * {cargarKpis: true, cargarOfertas: false, permitirKpis: true} gives 'Kpis'; names come in the
 * order of the returned object.
 */
const loading = (queries: object) =>
  Object.entries(queries)
    .filter(([name, isOn]) => name.startsWith('cargar') && isOn)
    .map(([name]) => name.slice('cargar'.length))
    .join(' ');

test.each([
  ['admin', 'DASHBOARD', ['dashboard:ver'], 'Kpis'],
  ['admin', 'DASHBOARD', ['dashboard:ver', 'ventas:ver'], 'Kpis Remuneracion'],
  ['admin', 'REPORTES', ['admin:full_access'], 'Kpis Ofertas Comentarios Remuneracion Incentivos'],
  ['admin', 'ADMIN_PEDIDO_CREATE', ['admin:full_access'], 'Ofertas'],
  ['vendedor', 'RUTA_KPI', ['ventas:ver'], 'Kpis Remuneracion'],
  ['supervisor', 'CUALQUIERA', ['ofertas:ver'], 'Ofertas'],
  ['entregador', 'KPI', ['admin:full_access'], ''],
] as const)('%s on %s with %j loads "%s"', (category, screen, permissions, expected) => {
  const { result } = renderHook(() =>
    useDeferredQueries(input(category, screen, [...permissions])),
  );
  expect(loading(result.current)).toBe(expected);
});

test('a group stays loaded on other screens, until the role changes or loses the right', () => {
  const { result, rerender } = renderHook(useDeferredQueries, {
    initialProps: input('admin', 'DASHBOARD', ['dashboard:ver']),
  });
  rerender(input('admin', 'PEDIDOS_LIST', ['dashboard:ver']));
  expect(loading(result.current)).toBe('Kpis');
  rerender(input('admin', 'PEDIDOS_LIST', ['pedidos:ver']));
  expect(loading(result.current)).toBe('');
  // The right comes back on a screen that doesn't need the figures, yet they load: losing it
  // stopped the loading without erasing the request.
  rerender(input('admin', 'PEDIDOS_LIST', ['dashboard:ver']));
  expect(loading(result.current)).toBe('Kpis');
  // A new role id starts an empty request list, and this screen adds nothing to it.
  rerender(input('admin', 'PEDIDOS_LIST', ['dashboard:ver'], 'r-2'));
  expect(loading(result.current)).toBe('');
  expect(result.current.permitirKpis).toBe(true);
});
