/*
 * Lists the latest comments of a task, lets authors edit or delete their own, and offers a line
 * for a new one. Unsent texts live in the drafts passed from above, so this component holds no
 * state. Each write goes through the operations, and a draft is dropped only after its write has
 * reported success.
 */
import { SquarePen, Trash2 } from 'lucide-react';
import { LineForm } from '@/supervision/tasks/LineForm';
import type { TaskDetailsProps } from '@/supervision/tasks/TaskDetails';
import { formatTaskDateTime } from '@/supervision/tasks/taskDates';
import styles from './tasks.module.css';

/** So many of the latest comments show. */
const SHOWN = 8;

/**
 * With ten comments the heading says 10 and the last eight are listed, since a negative slice
 * counts from the end. An edited comment is replaced by a form in its own place. The test for
 * autorId comes before the comparison, so that a comment with an empty author never matches a
 * viewer with an empty id.
 */
export function TaskComments({ task, viewer, operations, drafts }: TaskDetailsProps) {
  const { editedComment, editComment } = drafts;
  return (
    <section>
      <h4>COMENTARIOS ({task.comentarios.length})</h4>
      {task.comentarios.slice(-SHOWN).map(({ id, texto, autorId, autorNombre, fecha }) =>
        editedComment && editedComment.id === id ? (
          <LineForm
            key={id}
            label="Texto del comentario"
            submitLabel="Guardar"
            text={editedComment.text}
            onType={(text) => editComment({ id, text })}
            onSubmit={async (text) => {
              // A falsy result leaves the editor open with the typed text, ready for another try.
              if (await operations.editTaskComment(task, id, text)) editComment(null);
            }}
          >
            <button className="btn small" type="button" onClick={() => editComment(null)}>
              Cancelar
            </button>
          </LineForm>
        ) : (
          <div key={id} className={styles.comment}>
            <p>
              {texto}
              <small>
                {autorNombre} · {formatTaskDateTime(fecha)}
              </small>
            </p>
            {autorId && autorId === viewer.actor.id && (
              <>
                <button
                  className="icon-btn"
                  type="button"
                  title="Editar comentario"
                  onClick={() => editComment({ id, text: texto })}
                >
                  <SquarePen aria-hidden="true" />
                </button>
                <button
                  className="icon-btn danger"
                  type="button"
                  title="Eliminar comentario"
                  onClick={() => operations.deleteTaskComment(task, id)}
                >
                  <Trash2 aria-hidden="true" />
                </button>
              </>
            )}
          </div>
        ),
      )}
      <LineForm
        label="Agregar comentario"
        placeholder="Agregar comentario"
        submitLabel="Enviar"
        text={drafts.comment ?? ''}
        onType={(comment) => drafts.change({ comment })}
        onSubmit={async (text) => {
          // Hands over the text that was sent, which may differ from the draft if typing went on
          // meanwhile.
          if (await operations.addTaskComment(task, text)) drafts.clearComment(text);
        }}
      />
    </section>
  );
}
