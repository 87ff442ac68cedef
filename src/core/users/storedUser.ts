import { createRecordReader } from '@/core/documents/fieldKinds';
import type { Usuario } from '@/core/users/userRecords';

/** A document of `usuarios`, with its id. Invents no name: a user without one is shown as such. */
export const readStoredUser = createRecordReader<Usuario>(
  {
    username: 'text',
    roleId: 'text',
    nombre: 'text',
    name: 'text',
    displayName: 'text',
    celular: 'text',
    email: 'text',
    authUid: 'text',
    authEmail: 'text',
    hora_limite_edicion: 'text',
    max_ediciones_factura: 'number',
    cambios_devoluciones_porcentaje_maximo: 'number',
    cambios_devoluciones_unidades_maximas: 'number',
  },
  { username: '', roleId: '' },
);
