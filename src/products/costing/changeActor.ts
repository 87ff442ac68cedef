import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { Usuario } from '@/core/users/userRecords';

/** Who changes a product, as the change log names them. */
export interface ChangeActor {
  id: string;
  name: string;
}

export function readChangeActor(user: Usuario | null | undefined): ChangeActor {
  return {
    id: toTrimmedText(user?.id),
    name: firstFilledText(user?.username, user?.name, user?.id) || 'NO REGISTRADO',
  };
}
