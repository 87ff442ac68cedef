import { firstFilledText } from '@/core/text/trimmedText';
import type { Usuario } from '@/core/users/userRecords';
import { toSupportActor } from '@/settings/support/supportAgents';
import type { SupportActor } from '@/settings/support/supportRecords';

/** The signed-in user as support cases name them; all texts trimmed. */
export interface SupportReporter extends SupportActor {
  roleLabel: string;
  /** For answers: the profile's address, else that of the sign-in account; may be empty. */
  email: string;
}

const SUPPORT_ROLE_LABELS = new Map([
  ['admin', 'Administrador'],
  ['administrativo', 'Administrativo'],
  ['vendedor', 'Vendedor'],
  ['mercaderista', 'Mercaderista'],
  ['entregador', 'Entregador'],
  ['supervisor', 'Supervisor'],
  ['logistica', 'Logística'],
  ['contabilidad', 'Contabilidad'],
]);

export function toSupportReporter(user: Usuario): SupportReporter {
  const actor = toSupportActor(user, 'Sin usuario');
  return {
    ...actor,
    roleLabel: SUPPORT_ROLE_LABELS.get(actor.role.toLowerCase()) ?? (actor.role || 'Usuario'),
    email: firstFilledText(user.email, user.authEmail),
  };
}
