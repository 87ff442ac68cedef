/*
 * Checks the CRM's pure rules with small hand-made records: who sees what, the dashboard's
 * figures, the pipeline columns, the clients of a campaign and the figures on a plan's card.
 * Stored data passes through the same readers as in the application, so damaged values are tested
 * along with the sums. Times are passed in as fixed dates, which keeps the results independent of
 * the day of the run.
 */
import { describe, expect, test } from 'vitest';
import { readActivity, readOpportunity, readQuote } from '@/core/records/crmRecords';
import { selectCampaignClients } from '@/supervision/crm/action-plans/campaignTarget';
import {
  countPlanResults,
  describePlanGroup,
  runTimeShare,
} from '@/supervision/crm/action-plans/planFigures';
import { computeCrmDashboardStats } from '@/supervision/crm/crmDashboardStats';
import { buildCrmScope, type CrmScopedRecord, visibleRecords } from '@/supervision/crm/crmScope';
import { groupByStage } from '@/supervision/crm/pipeline/pipelineColumns';
import { aClient, anOrder, anOrderLine } from '@/testing/sampleRecords';

describe('who sees a record', () => {
  const sofia = { id: 'sofia', nombre: 'Sofía Mejía', role: 'supervisor' };

  // The flag tells whether the record is her own. An owner outweighs the creator, so the third
  // record belongs to the team although she created it, while the fourth falls back on its
  // creator.
  test.each<[string, CrmScopedRecord, boolean]>([
    ['owned by id, in another case', { owner_id: ' SOFIA ' }, true],
    ['owned by name alone', { owner: 'sofía mejía' }, true],
    ['created by her for somebody else', { owner_id: 'carlos', createdById: 'sofia' }, false],
    ['created by her without an owner', { owner_id: null, createdById: 'sofia' }, true],
    ['of a campaign, which names nobody', {}, false],
  ])('a supervisor finds a record %s under one mode only', (_, record, isOwn) => {
    // Both modes are asked, to prove that they split the records: none appears twice and none is
    // lost.
    expect(visibleRecords([record], null, 'MINE', sofia)).toHaveLength(isOwn ? 1 : 0);
    expect(visibleRecords([record], null, 'TEAM', sofia)).toHaveLength(isOwn ? 0 : 1);
  });

  test('a scope is asked for as given and tested in any case; a blank one is none', () => {
    const scope = buildCrmScope([' C-1 ', ''], ['Ana']);
    // One match is enough: the last record has a foreign client but a creator in scope.
    const inside = [
      { cliente_id: 'c-1' },
      { ownerId: 'ANA' },
      { cliente_id: 'C-2', createdById: 'ana' },
    ];
    // The case stays as given because queries distinguish it; only the comparison in memory
    // ignores it.
    expect(scope?.asked).toEqual({ clientIds: ['C-1'], userIds: ['Ana'] });
    expect(visibleRecords([...inside, { cliente_id: 'C-2' }, {}], scope, null, sofia)).toEqual(
      inside,
    );
    // Null means no restriction, so blank ids must not build a scope that would hide everything.
    expect(buildCrmScope([' '], [])).toBeNull();
  });
});

test('damaged records and cancelled visits count nothing, and the week ends on Sunday', () => {
  const opportunities = [
    { etapa: 'PROPUESTA', status: 'ABIERTA', valor: '1000000', probabilidad: 60 },
    { etapa: 'LEAD', status: 'ABIERTA', valor: 'mucho' },
    { etapa: 'CALIFICADO', status: 'GANADA', valor: 500000 },
    { etapa: 'constructor', status: 'PERDIDA' },
  ].map(readOpportunity);
  // Minutes on either side of the two limits: 10 June 2026 is a Wednesday, and its week ends with
  // Sunday the 14th. Three of these are pending, two of them this week, and the first is overdue.
  const days = ['09T23:59', '10T00:00', '14T23:59', '15T00:00'];
  const cancelled = { tipo: 'VISITA', estado_visita: 'Cancelada' };
  const activities = [
    ...days.map((day) => ({ fecha: new Date(`2026-06-${day}`) })),
    ...days.map((day) => ({ ...cancelled, fecha: new Date(`2026-06-${day}`) })),
    {},
  ].map(readActivity);
  // The unreadable total adds 0 yet its quote still counts as sent; the last has no sent status,
  // so its 5 is left out.
  const quotes = [
    { status: 'ENVIADA', total: 9 },
    { status: 'ENVIADA', total: {} },
    { total: 5 },
  ].map(readQuote);

  // One won record among four gives the 25 percent. The won record counts under both CALIFICADO
  // and GANADO.
  expect(
    computeCrmDashboardStats(opportunities, activities, quotes, new Date('2026-06-10T10:00')),
  ).toEqual({
    valorPipeline: 600000,
    oportunidadesAbiertas: 2,
    valorGanado: 500000,
    tasaConversion: 25,
    actividadesPendientes: 3,
    actividadesEstaSemana: 2,
    actividadesVencidas: 1,
    cotizacionesEnviadas: 2,
    valorCotizaciones: 9,
    porEtapa: {
      LEAD: 1,
      CONTACTADO: 0,
      CALIFICADO: 1,
      PROPUESTA: 1,
      NEGOCIACION: 0,
      GANADO: 1,
      PERDIDO: 0,
    },
  });
  // The columns differ from the stage counts above: the won record appears in none of them, nor
  // does the lost one with the unknown stage.
  expect(groupByStage(opportunities).map((column) => column.opportunities.length)).toEqual([
    1, 0, 0, 1, 0, 0, 0,
  ]);
});

test('a campaign goes to those who buy, and to one supplier only when chosen', () => {
  // The supplier shares the channel TAT with C-1, so the channel case shows that it is left out by
  // its kind of contact.
  const contacts = [
    aClient({ codigo: 'C-1', canal: 'TAT' }),
    aClient({ codigo: 'C-2' }),
    aClient({ codigo: 'P-1', canal: 'TAT', tipo_contacto: 'BENEFICIARIO_PROVEEDOR' }),
  ];
  const codes = (tipo: 'ALL' | 'CANAL' | 'CLIENTE', value: string) =>
    selectCampaignClients(contacts, { tipo, value }).map(({ codigo }) => codigo);
  expect(codes('ALL', '')).toEqual(['C-1', 'C-2']);
  expect(codes('CANAL', 'TAT')).toEqual(['C-1']);
  // An empty channel selects nobody, not everybody.
  expect(codes('CANAL', '')).toEqual([]);
  expect(codes('CLIENTE', 'P-1')).toEqual(['P-1']);
});

describe("a plan's card", () => {
  test('counts an order once, however often it names the offer', () => {
    // Offer "a" is named by the first, second and fourth order, in different fields and partly
    // twice: three impacts.
    const orders = [
      anOrder({ oferta_id: 'a', ofertas_aplicadas: ['a', 'a'] }),
      anOrder({ oferta_id: 'b', ofertas_aplicadas: ['a', 'a'] }),
      anOrder({ oferta_id: 'b' }),
      anOrder({ items: ['a', 'b', 'a'].map((id) => anOrderLine({ oferta_aplicada_id: id })) }),
    ];
    const leads = ['GANADA', 'ABIERTA', 'PERDIDA'].map((status) =>
      readOpportunity({ campaign_id: 'a', status }),
    );
    // One sale against three gives 33, in whole percent.
    expect(countPlanResults('a', orders, leads)).toEqual({
      impacts: 3,
      leads: 3,
      sales: 1,
      conversion: 33,
    });
  });

  // In the first row 15.5 of 30 days have passed, 51.67 percent: the end counts from its midnight
  // and the 18:00 is ignored. A plan with a start but no end counts as fully run, and one without
  // dates as not begun.
  test.each([
    ['2026-03-01', '2026-03-31T18:00', 51.67],
    ['2026-04-01', '2026-04-30', 0],
    ['2026-03-01', '', 100],
    ['', '', 0],
  ])(
    'from "%s" to "%s" has run %d percent on 16 March at noon',
    (fecha_inicio, fecha_fin, share) => {
      // Precision 0 accepts a difference below 0.5.
      expect(
        runTimeShare({ id: 'a', fecha_inicio, fecha_fin }, new Date('2026-03-16T12:00')),
      ).toBeCloseTo(share, 0);
    },
  );

  // The last row shows the general group, where a type without an attack group of its own lands.
  test.each([
    ['DOCENA_13', 'Ataque de Liquidez'],
    ['EXHIBICION', 'Ataque de Visibilidad'],
    ['MIXTO', 'GENERAL'],
  ])('of type %s belongs to %s', (tipo, label) => {
    expect(describePlanGroup({ id: 'a', tipo }).label).toBe(label);
  });
});
