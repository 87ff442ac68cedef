import { expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import { buildSuggestedVisits } from '@/shell/handlers/suggestedVisits';
import { aClient } from '@/testing/sampleRecords';

const client = (codigo: string, fields: Partial<Cliente>) =>
  aClient({ codigo, nombre: codigo, ...fields });
const visited = (ultimo_visita: string, frecuencia_dias = 10) => ({
  ultimo_visita,
  frecuencia_dias,
});

test('the most overdue come first, those without dates last, and inactive ones not at all', () => {
  const clients = [
    client('sin-fecha', { canal: 'Especializado', frecuencia_dias: 10 }),
    client('hoy', visited('2026-06-01')),
    client('pronto', visited('2026-06-05')),
    client('sin-frecuencia', { ultimo_visita: '2026-01-01' }),
    client('vencido', visited('2026-05-01')),
    client('canal', { ...visited('2026-06-01'), canal: 'Viajero' }),
    client('cerrado', { ...visited('2026-01-01'), activo: false }),
  ];
  const visits = buildSuggestedVisits(clients, '2026-06-11', 'admin');
  expect(visits.map(({ cliente_id, motivo }) => [cliente_id, motivo])).toEqual([
    ['vencido', 'Urgente'],
    ['canal', 'Programada'],
    ['hoy', 'Programada'],
    ['pronto', 'Preventiva'],
    ['sin-fecha', 'Preventiva'],
    ['sin-frecuencia', 'Preventiva'],
  ]);
  expect(buildSuggestedVisits(clients, '2026-06-11', 'vendedor')).toEqual([]);
});

test('each seller gets 24 at most', () => {
  const clients = Array.from({ length: 60 }, (_, day) =>
    client(`c${day}`, { ...visited('2026-01-01', day), vendedor: day % 2 ? 'Ana' : 'Beto' }),
  );
  const visits = buildSuggestedVisits(clients, '2026-06-11', 'admin');
  expect(visits).toHaveLength(48);
  expect(visits[0]?.cliente_id).toBe('c0');
});
