/*
 * Pins how an order's state, its last delivery and the manifest it is seen from decide its
 * incident type. The first table judges orders on their own, the second from a given manifest, and
 * the last test checks which of them reach the pending list. Sample orders come from one helper,
 * so each case spells out just what matters to it.
 */
import { expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import {
  getActionableIncidentType,
  getIncidentType,
  getIncidentTypeInManifest,
  getPendingIncidents,
  type IncidentType,
  isOrderShownInManifest,
} from '@/dispatch/delivery-rules/incidentType';
import { anOrder } from '@/testing/sampleRecords';

/**
 * `more` is spread last, so it can replace the id as well as add fields.
 */
const order = (estado: string, entregaInfo: object | undefined, more: object = {}) =>
  anOrder({ id: 'p', estado, entregaInfo, ...more });
const again = { status: 'no_entregado' };

// The delivery result outweighs `reprogramado`: with the flag set, a full delivery gives NINGUNO,
// a partial one PARCIAL and a refusal ANULADO. A refusal counts only while the order's own state
// agrees with it.
test.each<[situation: string, order: Pedido | undefined, type: IncidentType]>([
  ['no delivery yet', order('EN RUTA', undefined), 'NINGUNO'],
  ['nothing', undefined, 'NINGUNO'],
  ['to be delivered again', order('NO ENTREGADO', again), 'REENVIO'],
  ['rescheduled', order('FACTURADO', { reprogramado: true }), 'REENVIO'],
  [
    'delivered in part after a resend',
    order('ENTREGADO', { status: 'ENTREGADO_PARCIAL', reprogramado: true }),
    'PARCIAL',
  ],
  [
    'delivered in full after a resend',
    order('ENTREGADO', { status: 'ENTREGADO_TOTAL', reprogramado: true }),
    'NINGUNO',
  ],
  [
    'refused after a resend',
    order('RECHAZADO', { status: 'RECHAZADO', reprogramado: true }),
    'ANULADO',
  ],
  ['refused', order('RECHAZADO', { status: 'RECHAZADO' }), 'ANULADO'],
  [
    'refused, but the order stands as open',
    order('NO_ENTREGADO', { status: 'RECHAZADO' }),
    'NINGUNO',
  ],
  [
    'voided by hand',
    order('ANULADO', { status: 'RECHAZADO' }, { comentarioCambioEstadoManual: 'cerrado' }),
    'NINGUNO',
  ],
  [
    'delivered in part, voided, and restored by hand',
    order('ENTREGADO', { status: 'ENTREGADO_PARCIAL' }, { comentarioCambioEstadoManual: 'error' }),
    'PARCIAL',
  ],
])('%s: %3$s', (_, incident, type) => {
  expect(getIncidentType(incident)).toBe(type);
  // The actionable type is never NINGUNO in these cases; ANULADO takes its place.
  expect(getActionableIncidentType(incident)).toBe(type === 'NINGUNO' ? 'ANULADO' : type);
});

// `entregaInfo.manifiestoId` names the run that failed, the order's own `manifiestoId` the present
// one. An order that failed on M1 and is out on M2 is a REENVIO seen from M1, has no incident on
// M2 and isn't shown on M3.
test.each<[situation: string, order: Pedido, manifest: string, type: IncidentType, shown: boolean]>(
  [
    [
      'where it failed',
      order('FACTURADO', { ...again, manifiestoId: 'M1' }, { manifiestoId: 'M2' }),
      'M1',
      'REENVIO',
      true,
    ],
    [
      'where it travels now',
      order('EN RUTA', { ...again, manifiestoId: 'M1' }, { manifiestoId: 'M2' }),
      'M2',
      'NINGUNO',
      true,
    ],
    [
      'a third run',
      order('EN RUTA', { ...again, manifiestoId: 'M1' }, { manifiestoId: 'M2' }),
      'M3',
      'NINGUNO',
      false,
    ],
    [
      'still out, and no run known for the failure',
      order('EN RUTA', again, { manifiestoId: 'M1' }),
      'M1',
      'NINGUNO',
      true,
    ],
    [
      'back, and no run known for the failure',
      order('NO ENTREGADO', again, { manifiestoId: 'M1' }),
      'M1',
      'REENVIO',
      true,
    ],
    [
      'on no run any more',
      order('FACTURADO', again, { novedadManifiestoId: ' M1 ' }),
      'M1',
      'REENVIO',
      true,
    ],
    [
      'no manifest asked for',
      order('FACTURADO', again, { manifiestoId: 'M2' }),
      '',
      'REENVIO',
      true,
    ],
  ],
)('seen from a manifest: %s', (_, incident, manifest, type, shown) => {
  expect(getIncidentTypeInManifest(incident, manifest)).toBe(type);
  // Being shown doesn't depend on having an incident: the run an order travels on now shows it
  // with NINGUNO.
  expect(isOrderShownInManifest(incident, manifest)).toBe(shown);
});

test('the pending list: one entry an invoice, without the handled ones and those that travel again', () => {
  // The failure lies between the two handling times below: handled an hour later, the order drops
  // out; handled two days earlier, it is pending again.
  const failed = { ...again, manifiestoId: 'M1', fechaEntrega: '2026-03-01T02:00:00Z' };
  const orders = [
    order('NO ENTREGADO', { ...failed, status: 'RECHAZADO' }, { id: 'open', facturaNum: 'f-10' }),
    order('NO ENTREGADO', failed, {
      id: 'handled',
      novedadGestionada: true,
      novedadGestionadaAt: '2026-03-01T03:00:00Z',
    }),
    order('NO ENTREGADO', failed, {
      id: 'failed since',
      novedadGestionada: true,
      novedadGestionadaAt: '2026-02-27T03:00:00Z',
    }),
    order('EN RUTA', failed, { id: 'out again', manifiestoId: 'M2' }),
    order(
      'NO ENTREGADO',
      { ...failed, manifiestoId: 'M2' },
      { id: 'failed again', manifiestoId: 'M2' },
    ),
    order('ENTREGADO', { status: 'ENTREGADO_TOTAL' }, { id: 'delivered' }),
    order('NO ENTREGADO', failed, { id: 'later copy', facturaNum: 'F-10 ' }),
  ];
  const idsOn = (day: string) => getPendingIncidents(orders, day).map(({ id }) => id);
  // "open" and "later copy" share an invoice number once case and blanks are ignored, and the
  // later one is listed. "out again" is missing because it travels on M2 after failing on M1,
  // while "failed again" failed on M2 itself.
  expect(idsOn('')).toEqual(['later copy', 'failed since', 'failed again']);
  // The day is the local one: 02:00 UTC on 1 March still belongs to 28 February in the zone the
  // tests expect. An empty day sets no limit.
  expect(idsOn('2026-02-28')).toEqual(['later copy', 'failed since', 'failed again']);
  expect(idsOn('2026-03-01')).toEqual([]);
});
