/*
 * Shows the title of the editor and its buttons for the log, for saving and for closing. The
 * form's mode and what is being done with the client pick the texts; the buttons call straight
 * into the editor, which holds all the state. While a save runs, its button is disabled but the
 * closing one stays open, so the user can still cancel. On narrow screens the captions shrink, and
 * the `aria-label`s keep the full words.
 */
import type { ClientFormMode } from '@/clients/editor/clientForm';
import type { ClientEditor } from '@/clients/editor/useClientEditor';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import styles from './ClientEditorForm.module.css';

interface Titles {
  title: string;
  subtitle: string;
}

const SUPPLIER_INFO = 'Información del proveedor o persona natural';

/**
 * The `Record` types make the compiler demand a title for each pair of mode and deed, so the
 * lookup below can't come back empty.
 */
const TITLES: Readonly<Record<ClientFormMode, Record<'create' | 'edit' | 'view', Titles>>> = {
  FULL: {
    create: { title: 'Crear Cliente', subtitle: 'Registro y configuración inicial del cliente' },
    edit: { title: 'Editar Cliente', subtitle: 'Gestión y corrección' },
    view: { title: 'Detalle del Cliente', subtitle: 'Gestión y operación del módulo' },
  },
  CONTACT: {
    create: { title: 'Beneficiario', subtitle: 'Beneficiario o proveedor' },
    edit: { title: 'Editar Proveedor', subtitle: SUPPLIER_INFO },
    view: { title: 'Detalle del Proveedor', subtitle: SUPPLIER_INFO },
  },
};

export function EditorHeader({ editor, hasLog }: { editor: ClientEditor; hasLog: boolean }) {
  const { mode, isCreating, isEditing, isNarrow, isSaving } = editor;
  // Creating is tested first: a new client is being edited too, and would otherwise get the titles
  // for editing.
  const deed = isCreating ? 'create' : isEditing ? 'edit' : 'view';
  const { title, subtitle } = TITLES[mode][deed];
  // Only the subtitle for a new client in the full form is replaced on narrow screens; the title
  // stays 'Crear Cliente'.
  const isShortTitle = isNarrow && mode === 'FULL' && isCreating;
  return (
    <ScreenHeader
      icon={<ViewIcon name="CLIENTES_LIST" />}
      color="#2563eb"
      title={title}
      subtitle={isShortTitle ? 'Registro inicial' : subtitle}
      className={styles.header}
    >
      <div className={styles.deeds}>
        {hasLog && !isCreating && (
          <button className="btn" type="button" aria-label="Comentarios" onClick={editor.openLog}>
            {isNarrow ? '💬' : '💬 Comentarios'}
          </button>
        )}
        {isEditing && (
          <button className="btn primary" type="button" disabled={isSaving} onClick={editor.save}>
            {isSaving ? 'Guardando...' : isCreating ? 'Crear' : 'Guardar'}
          </button>
        )}
        <button
          className="btn"
          type="button"
          aria-label={isEditing ? 'Cancelar' : 'Cerrar'}
          onClick={editor.close}
        >
          {isEditing ? (isNarrow ? 'X' : 'Cancelar') : 'Cerrar'}
        </button>
      </div>
    </ScreenHeader>
  );
}
