/** What opportunities and activities both need before they are saved: the sentence for what is missing, or "". */
export function findMissingClientOrTitle(form: { cliente_id: string; titulo: string }): string {
  if (!form.cliente_id) return 'Debes seleccionar un cliente de la lista';
  return form.titulo.trim() ? '' : 'El título es obligatorio';
}
