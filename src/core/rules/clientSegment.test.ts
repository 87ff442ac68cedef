import { expect, test } from 'vitest';
import {
  classifyClientSegment,
  estimatePurchaseProbability,
  estimateRouteRevenue,
  getRouteZoneType,
  type SegmentedClient,
} from '@/core/rules/clientSegment';

const now = new Date('2026-06-10T15:00:00Z');
const daysAgo = (days: number) => new Date(now.getTime() - days * 86_400_000).toISOString();

test.each<[SegmentedClient, string]>([
  [{ ultimo_visita: daysAgo(400), ticket_promedio: 900_000 }, 'INACTIVO'],
  [{ ultimo_visita: daysAgo(213), ticket_promedio: 900_000 }, 'RECUPERAR'],
  [{ ultimo_visita: '', fecha_creacion: { seconds: 1_700_000_000 } }, 'INACTIVO'],
  // A last visit that nobody can read doesn't fall back to the creation.
  [{ ultimo_visita: 'N/A', fecha_creacion: daysAgo(400) }, 'DISTRIBUCIÓN'],
  [{ ultimo_visita: daysAgo(7), ticket_promedio: 300_000, frecuencia_dias: 30 }, 'POTENCIAL'],
  [
    { ultimo_visita: daysAgo(7), ticket_promedio: '300001', frecuencia_dias: '60' },
    'ESPECIALIZADO',
  ],
  [{ ultimo_visita: daysAgo(60), ticket_promedio: 300_001, frecuencia_dias: 61 }, 'POTENCIAL'],
  [{ ultimo_visita: daysAgo(60), ticket_promedio: 300_001, frecuencia_dias: '0' }, 'ESPECIALIZADO'],
  [{ ultimo_visita: daysAgo(60), ticket_promedio: 150_000, frecuencia_dias: 30 }, 'INTERMEDIO'],
  [{ ultimo_visita: daysAgo(10), ticket_promedio: 150_000, frecuencia_dias: 30 }, 'POTENCIAL'],
  [{ ticket_promedio: 69_999 }, 'DISTRIBUCIÓN'],
  [{ ticket_promedio: 'mucho' }, 'DISTRIBUCIÓN'],
  [{}, 'DISTRIBUCIÓN'],
])('%j is %s', (client, segment) => {
  expect(classifyClientSegment(client, now)).toBe(segment);
});

test('chance and worth of a visit', () => {
  const chanceOf = (client: SegmentedClient) => estimatePurchaseProbability(client, now);
  expect(chanceOf({ ticket_promedio: 80_000 })).toBe(0.25);
  const special = { ticket_promedio: 400_000, frecuencia_dias: 30 };
  expect(chanceOf({ ...special, ultimo_visita: daysAgo(40) })).toBeCloseTo(0.935);
  expect(chanceOf({ ...special, ultimo_visita: daysAgo(24) })).toBeCloseTo(0.77);
  expect(chanceOf({ ...special, ultimo_visita: daysAgo(15) })).toBeCloseTo(0.55);
  expect(estimateRouteRevenue([{}, {}], now)).toBeCloseTo(22_500);
  expect(estimateRouteRevenue([], now)).toBe(0);
});

test.each([
  [' Ibagué ', 'IBAGUE'],
  ['IBAGUE', 'IBAGUE'],
  ['Espinal', 'VIAJERA'],
  [undefined, 'VIAJERA'],
])('zone type of %j', (city, type) => {
  expect(getRouteZoneType(city)).toBe(type);
});
