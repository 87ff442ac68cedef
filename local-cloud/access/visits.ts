import { type AccessRow, type FolderRow, writing } from './check/accessRow';

export const accessRows: readonly AccessRow[] = [
  {
    collection: 'clientes_visitas',
    read: 'signedIn',
    create: [{ keys: ['visitas:crear'] }],
    change: [
      { keys: ['visitas:editar'], when: [{ field: 'estado', doesNotBecome: 'Finalizada' }] },
      { keys: ['visitas:finalizar'], when: [{ field: 'estado', isOneOf: ['Finalizada'] }] },
    ],
    delete: [{ keys: ['visitas:eliminar'] }],
  },
  {
    // Who deletes a no-sale visit lifts its mark from the client.
    collection: 'clientes',
    change: [
      {
        keys: ['visitas:eliminar'],
        fields: ['last_order_status'],
        when: [{ field: 'last_order_status', isOneOf: ['OK'] }],
      },
    ],
  },
  {
    // A booked visit comes with its activity, which ends with the visit.
    collection: 'crm_actividades',
    read: 'signedIn',
    create: [
      {
        keys: ['visitas:crear', 'visitas:finalizar'],
        when: [{ field: 'tipo', isOneOf: ['VISITA'] }],
      },
    ],
    change: [
      {
        keys: ['visitas:finalizar'],
        fields: [
          'completada',
          'comentario_resultado',
          'completedById',
          'completedByNombre',
          'descripcion',
          'fechaCompletada',
          'imageUrlFinalizacion',
          'updatedAt',
        ],
        when: [{ field: 'tipo', isOneOf: ['VISITA'] }],
      },
    ],
  },
  {
    collection: 'resumenes_diarios',
    read: 'signedIn',
    ...writing({ when: [{ isOwn: 'vendedorId' }] }),
  },
  { collection: 'registros_auditorias', read: 'signedIn' },
];

export const folderRows: readonly FolderRow[] = [
  { folder: 'visitas_images/', create: ['visitas:crear'], contentType: 'image/' },
];
