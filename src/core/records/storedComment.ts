import { createRecordReader } from '@/core/documents/fieldKinds';
import type { ClienteComentario } from '@/core/records/clienteComentario';

/** A document of `clientes_comentarios`, with its id. */
export const readStoredComment = createRecordReader<ClienteComentario>(
  {
    clienteCodigo: 'text',
    clienteId: 'text',
    clienteNombre: 'text',
    usuario: 'text',
    usuarioId: 'text',
    updatedById: 'text',
    comentario: 'text',
    imageUrl: 'text',
    origen: 'text',
    pedidoId: 'text',
    facturaNum: 'text',
    createdAt: 'moment',
    updatedAt: 'moment',
  },
  { comentario: '' },
);
