import { type AccessRow, writing } from './check/accessRow';

/** What a seller's or a merchandiser's home notes of the day. */
const DAY_FIGURES = [
  ...['uid', 'fecha', 'routeName', 'lastUpdate'],
  ...['totalVisitas', 'visitasRealizadas', 'visitasPendientes', 'porcentajeProgreso'],
  ...['clientesCompraron', 'efectividad', 'totalVendido', 'metaDinero', 'faltaDinero'],
  ...['especializados', 'intermedios', 'distribucion', 'recuperar', 'potencial', 'inactivos'],
];

export const accessRows: readonly AccessRow[] = [
  {
    collection: 'rutas',
    change: [
      {
        fields: ['clientes', 'items', 'clientes_ordenados', 'updatedAt'],
        when: [{ isOwn: 'vendedor_id' }],
      },
    ],
  },
  { collection: 'kpi_ruta_diaria', ...writing({ fields: DAY_FIGURES, when: [{ isOwn: 'uid' }] }) },
  {
    // A no-sale has one id for its day, seller and client, so a second one meets the first.
    collection: 'clientes_visitas',
    change: [
      {
        keys: ['visitas:crear'],
        when: [{ idMatches: 'NO_VENTA__[^/]+' }, { isOwn: 'vendedorId' }],
      },
    ],
  },
];
