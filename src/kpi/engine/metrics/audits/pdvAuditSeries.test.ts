import { expect, test } from 'vitest';
import type { RegistroAuditoria } from '@/core/records/auditRecord';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';

function audit(
  fecha: string,
  puntajeTotal: number,
  shown: boolean | null,
  rating: number,
): RegistroAuditoria {
  return {
    supervisorId: 'u-1',
    tipo: 'PDV',
    comentarios: '',
    clienteNombre: 'Tienda Ana',
    fecha,
    puntajeTotal,
    checklist: [
      {
        id: 'shown',
        pregunta: '¿Hay exhibición adicional?',
        tipo: 'BOOLEAN',
        valor: shown,
        peso: 40,
      },
      {
        id: 'tidy',
        pregunta: 'Orden y limpieza de la góndola de todo el local',
        tipo: 'RATING_1_5',
        valor: rating,
        peso: 60,
      },
    ],
  };
}

const seriesOf = (key: string, auditorias: RegistroAuditoria[]) =>
  String(kpiEngine.calculate(key, { auditorias, startDate: '2025-03-01', endDate: '2025-03-31' }));

const pointsOf = (key: string, auditorias: RegistroAuditoria[]) =>
  seriesOf(key, auditorias)
    .split('\n')
    .map((line) => {
      const [label, value, detail = ''] = line.split('::');
      return { point: `${label} ${value}`, ...JSON.parse(detail)[0] };
    });

const audits = [
  audit('2025-03-12', 75.9, null, 0),
  audit('2025-03-10', 66, false, 7),
  audit('2025-03-10', 80, true, 5),
  audit('2025-03-07', 70, true, 4),
];

test('each day is told against the audit day before it', () => {
  const points = pointsOf('chart_pdv_presencia', audits);
  expect(points).toMatchObject([
    { point: '07 Mar 70', tendencia: 'SE_MANTIENE', deltaPromedio: 0, topPositivo: null },
    {
      point: '10 Mar 73',
      tendencia: 'CRECE',
      auditorias: 2,
      minimo: 66,
      maximo: 80,
      clientesVisitados: ['Tienda Ana'],
      mejorAspecto: { id: 'tidy', puntaje: 100, estado: 'FUERTE' },
      aspectoCritico: { id: 'shown', puntaje: 50, estado: 'ALERTA' },
      topPositivo: { id: 'tidy', puntajeAnterior: 80, delta: 20 },
      topNegativo: { id: 'shown', delta: -50, tendencia: 'CAE' },
    },
    {
      point: '12 Mar 75.9',
      tendencia: 'SE_MANTIENE',
      deltaPromedio: 2.9,
      aspectos: [],
      mejorAspecto: null,
    },
  ]);
});

test('each aspect has its history over the days on which it was scored', () => {
  const [shown, tidy] = pointsOf('chart_pdv_aspectos', audits);
  expect(shown).toMatchObject({
    point: 'Hay exhibición adicional 66.7',
    auditorias: 3,
    tendencia: 'CAE',
    deltaPromedio: -50,
    topPositivo: null,
    seriesByDate: [
      { date: '2025-03-07', amount: 100, samples: 1 },
      { date: '2025-03-10', amount: 50, samples: 2 },
    ],
  });
  expect(tidy.point).toBe('Orden y limpieza de la góndola de… 93.3');
  expect(tidy.mejorHito).toEqual({
    fecha: '2025-03-10',
    label: '10 Mar',
    puntaje: 100,
    auditorias: 2,
  });
});

test('the band goes by the unrounded average, and a tie by the weight', () => {
  const [almost] = pointsOf('chart_pdv_presencia', [audit('2025-03-07', 50, null, 2.498)]);
  expect(almost.aspectos).toMatchObject([{ puntaje: 50, estado: 'CRITICO' }]);
  const [tied] = pointsOf('chart_pdv_presencia', [audit('2025-03-07', 100, true, 5)]);
  expect([tied.mejorAspecto.id, tied.aspectoCritico.id]).toEqual(['tidy', 'tidy']);
});

test('no audit of the period is one empty point; audits without a score are no text', () => {
  const others = [
    audit('2025-04-01', 80, true, 4),
    { ...audit('2025-03-07', 80, true, 4), tipo: 'COACHING' as const },
  ];
  expect(seriesOf('chart_pdv_presencia', others)).toBe('Sin datos::0');
  expect(seriesOf('chart_pdv_aspectos', others)).toBe('Sin datos::0');
  expect(seriesOf('chart_pdv_aspectos', [audit('2025-03-07', 0, null, 0)])).toBe('');
});
