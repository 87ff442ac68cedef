/*
 * Exercises the delivery record queries and the partial details hook against a test project that
 * is laid out anew before each test. Injected read failures check the fallback query and the
 * handling of a refused read.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { fetchLatestDeliveryRecord } from '@/dispatch/delivery-rules/deliveryRecords';
import { usePartialDeliveryDetails } from '@/dispatch/delivery-rules/usePartialDeliveryDetails';
import { fail, layOut, signInWith } from '../../../local-cloud/testing/testProject';

/**
 * vi.mock is moved above the other statements, so the mock it uses has to be hoisted as well.
 */
const showErrorAlert = vi.hoisted(() => vi.fn());
vi.mock('@/core/messages/alertService', () => ({ showErrorAlert }));

/**
 * `day` sets both time fields, so ordering by either gives the same result.
 */
const record = (pedidoId: string, day: number, estadoFinal = 'ENTREGADO_PARCIAL') => ({
  pedidoId,
  estadoFinal,
  fecha: new Date(2026, 0, day).toISOString(),
  createdAt: new Date(2026, 0, day),
});
/**
 * Only p0 and p22, the two ends of the list, have records; a read that dropped the tail would lose
 * "last".
 */
const ids = Array.from({ length: 23 }, (_, index) => `p${index}`);

beforeEach(async () => {
  await signInWith(['entregas:ver']);
  await layOut({
    'registros_entregas/old': record('p0', 1),
    'registros_entregas/new': record('p0', 3, 'NO_ENTREGADO'),
    'registros_entregas/partial': record('p0', 2),
    'registros_entregas/last': record('p22', 1),
    'registros_entregas/other': record('elsewhere', 1),
  });
});

test('the newest delivery of an order, also without the index', async () => {
  expect(await fetchLatestDeliveryRecord('p0')).toMatchObject({ id: 'new' });
  // With the ordered query refused, the answer has to come from the fallback, which sorts on the
  // device.
  await fail({ call: 'read', path: 'registros_entregas', how: 'refuse' });
  expect(await fetchLatestDeliveryRecord('p0')).toMatchObject({ id: 'new' });
  expect(await fetchLatestDeliveryRecord('nada')).toBeNull();
});

test('partial deliveries are read for any number of orders, and a failure keeps them', async () => {
  const { result } = renderHook(() => usePartialDeliveryDetails());
  const load = async (orderIds: string[]) => {
    act(() => result.current.loadPartialDeliveryDetails(orderIds));
    await waitFor(() => expect(result.current.partialDetailsLoading).toBe(false));
  };
  await load(ids);
  // p0 has a newer record, but that one isn't a partial delivery, so "partial" counts.
  const details = { p0: { id: 'partial' }, p22: { id: 'last' } };
  expect(result.current.partialDetails).toMatchObject(details);
  expect(Object.keys(result.current.partialDetails)).toHaveLength(2);

  await fail({
    call: 'read',
    path: 'registros_entregas',
    how: 'refuse',
    status: 'PERMISSION_DENIED',
  });
  await load(ids);
  expect(showErrorAlert).toHaveBeenCalledWith('No se pudo cargar detalle de parciales');
  expect(result.current).toMatchObject({ partialDetails: details, partialDetailsLoading: false });
  // An empty list clears the details, unlike a failure.
  await load([]);
  expect(result.current.partialDetails).toEqual({});
});
