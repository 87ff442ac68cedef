import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { Usuario } from '@/core/users/userRecords';

// What the two forms that record an expense have in common.

export type ExpenseAuthor = Pick<Usuario, 'id' | 'username' | 'roleId'>;

export const authorFieldsOf = ({ id, username, roleId }: ExpenseAuthor) => ({
  creadoPorId: id,
  creadoPorNombre: username,
  rolUsuario: roleId,
});

/** The failure's text, and its cause on a line of its own. */
export const tellWithCause = (text: string) => (error: unknown) => {
  console.error(text, error);
  showErrorAlert(`${text}\n${getErrorText(error)}`);
};
