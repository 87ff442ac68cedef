/*
 * Runs the fuel and toll readers against the local cloud instead of a stubbed `fetch`, with one
 * call made to fail on purpose.
 */
import { expect, test } from 'vitest';
import { fetchOfficialFuelPrice } from '@/dispatch/travel-cost/officialFuelPrice';
import {
  fetchOfficialTollStations,
  fetchOfficialTollTariffs,
} from '@/dispatch/travel-cost/officialTolls';
import { fail } from '../../../local-cloud/testing/testProject';

test('the local cloud stands in for the toll and fuel services, and fails when it is told to', async () => {
  // Must come before the first fuel request: that one is refused, and the next one gets through
  // because a failure isn't kept.
  await fail({ call: '/precios/1', how: 'refuse' });
  await expect(fetchOfficialFuelPrice()).rejects.toThrow('SICOM devolvio');
  expect(await fetchOfficialFuelPrice()).toMatchObject({ pricePerGallonCOP: 16_311 });
  expect(await fetchOfficialTollTariffs()).toMatchObject({ sourceLabel: 'ANI oficial' });
  expect(await fetchOfficialTollStations()).toContainEqual(
    expect.objectContaining({ normalizedName: 'GUALANDAY', municipio: 'Coello' }),
  );
});
