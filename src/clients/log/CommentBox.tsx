/*
 * Draws a welcome card with the save button, and a second card with the text field and the photo.
 * It keeps no draft of its own: text, preview and saving state are read from the form, and each
 * change goes back through the form's methods. While a comment is being saved, the field and the
 * photo buttons are locked, so the draft can't be changed here in the meantime.
 */
import { Paperclip, X } from 'lucide-react';
import { useRef } from 'react';
import styles from './ClienteComentarios.module.css';
import type { CommentForm } from './useCommentForm';

export interface CommentBoxProps {
  form: CommentForm;
  clientName: string;
  username: string;
}

/** What the log is for, and the field in which a comment is written. */
export function CommentBox({ form, clientName, username }: CommentBoxProps) {
  // The file input is hidden, so the paperclip button opens it through this ref.
  const picker = useRef<HTMLInputElement>(null);
  // During a save the text is read-only and not disabled, so it keeps the focus and can still be
  // selected. The save button is enabled by canSave alone; isSaving changes only its label.
  return (
    <section className={styles.writing}>
      <div className={`card ${styles.welcome}`}>
        <header>
          <h2 className="card-title">Bienvenido a la Bitácora</h2>
          <p className="muted">
            Aquí se registrarán todos los comentarios
            <br /> experiencias, observaciones y avances.
          </p>
        </header>
        <button
          className="btn primary"
          type="button"
          disabled={!form.canSave}
          onClick={() => void form.save()}
        >
          {form.isSaving ? 'Sincronizando...' : 'Comentar'}
        </button>
      </div>

      <div className={`card ${styles.box}`}>
        <textarea
          aria-label="Comentario"
          placeholder="Añade un comentario sobre el cliente..."
          rows={4}
          value={form.text}
          readOnly={form.isSaving}
          onChange={(event) => form.setText(event.target.value)}
        />
        {form.preview ? (
          <div className={styles.preview}>
            <img src={form.preview} alt="Foto elegida" />
            <button
              className="btn small"
              type="button"
              disabled={form.isSaving}
              onClick={() => form.choosePhoto(null)}
            >
              <X aria-hidden="true" />
              Quitar foto
            </button>
          </div>
        ) : null}
        <footer>
          <strong className="cut">{clientName}</strong>
          <input
            ref={picker}
            type="file"
            accept="image/*"
            hidden
            onChange={(event) => {
              // Taken out before the value is cleared below, since clearing it empties the input's
              // file list. With no files, file is undefined.
              const [file] = event.target.files ?? [];
              // A picker that reports no file leaves the attached photo as it was. Removing it is
              // the task of the button beside the preview, which passes null.
              if (file) form.choosePhoto(file);
              // The same file can be chosen again.
              event.target.value = '';
            }}
          />
          <button
            className={`icon-btn ${form.hasPhoto ? styles.attached : ''}`}
            type="button"
            aria-label={form.hasPhoto ? 'Cambiar foto' : 'Adjuntar foto'}
            title={form.hasPhoto ? 'Cambiar foto' : 'Adjuntar foto'}
            disabled={form.isSaving}
            onClick={() => picker.current?.click()}
          >
            <Paperclip aria-hidden="true" />
          </button>
          <span className="muted">@{username}</span>
        </footer>
      </div>
    </section>
  );
}
