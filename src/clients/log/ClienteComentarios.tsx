/*
 * Shows the log of one client beside the box for a new comment. The screen waits until the orders
 * have come in once, then stays open through later synchronisations. useClientLog supplies the
 * merged entries and useCommentForm holds the draft, while the helpers of logEntries turn each
 * entry into the texts that LogEntry draws. Storing and deleting are left to the operations in the
 * props.
 */
import { ArrowLeft, MessageSquare } from 'lucide-react';
import { useState } from 'react';
import type { AddClientComment, DeleteClientComment } from '@/clients/log/clientLogOperations';
import { entryAuthor, entryInvoiceNumber, entryText, isRebuilt } from '@/clients/log/logEntries';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import { confirmAction } from '@/core/messages/alertService';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { Pedido } from '@/core/records/orderRecord';
import { getUserDisplayName } from '@/core/users/userNames';
import type { Usuario } from '@/core/users/userRecords';
import styles from './ClienteComentarios.module.css';
import { CommentBox } from './CommentBox';
import { LogEntry } from './LogEntry';
import { useClientLog } from './useClientLog';
import { useCommentForm } from './useCommentForm';

export interface ClienteComentariosProps {
  clientCodigo: string;
  clientNombre?: string;
  onAddComentario: AddClientComment;
  /** Given only to users who may delete; without it there is no delete button. */
  onDeleteComentario?: DeleteClientComment;
  /** Of all clients. */
  allComentarios: ClienteComentario[];
  currentUser: Usuario;
  adminUsers: Usuario[];
  allPedidos: Pedido[];
  onBack(): void;
}

/** Log of one client: its comments and what its orders and deliveries tell. */
export function ClienteComentarios(props: ClienteComentariosProps) {
  // Asked on each render, so it can turn false again when orders are awaited anew.
  const isReady = !useIsAwaited('orders');
  // Goes from false to true once and never back. It lives above the keyed ClientLog, so a change
  // of client doesn't bring the waiting screen back.
  const [wasReady, setWasReady] = useState(isReady);
  // React allows a component to set its own state while rendering and renders it again at once.
  // The check of wasReady is needed, as without it this would repeat without end.
  if (isReady && !wasReady) setWasReady(true);
  // A later synchronisation must not take away what somebody is typing.
  if (!wasReady) return <Waiting onBack={props.onBack} />;
  // What is typed for one client is never stored for the next.
  return <ClientLog key={props.clientCodigo} {...props} />;
}

function BackButton({ onBack }: Pick<ClienteComentariosProps, 'onBack'>) {
  // onBack is called through an arrow function, so the click event isn't passed on to it.
  return (
    <div>
      <button className="btn small" type="button" onClick={() => onBack()}>
        <ArrowLeft aria-hidden="true" />
        Volver
      </button>
    </div>
  );
}

/**
 * Has its own back button, so the user can leave while the orders are still on their way.
 */
function Waiting({ onBack }: Pick<ClienteComentariosProps, 'onBack'>) {
  return (
    <div className="layout-page">
      <BackButton onBack={onBack} />
      <div className="card">
        <LoadingRows label="Sincronizando la bitácora completa del cliente…" />
      </div>
    </div>
  );
}

function ClientLog(props: ClienteComentariosProps) {
  // A missing name becomes an empty text here, so the log, the form and the box can all count on a
  // string.
  const { clientCodigo, clientNombre = '', currentUser, adminUsers, onDeleteComentario } = props;
  // isReady is the present state and not the lasting one of ClienteComentarios. During a later
  // synchronisation the log is told that orders are awaited, while the form stays mounted with its
  // draft.
  const { entries, numbers } = useClientLog({
    clientCode: clientCodigo,
    clientName: clientNombre,
    comments: props.allComentarios,
    orders: props.allPedidos,
    isReady: !useIsAwaited('orders'),
  });
  // The record in adminUsers goes before currentUser as the source of the author's name;
  // currentUser serves when its id isn't in that list.
  const form = useCommentForm({
    clientCode: clientCodigo,
    clientName: clientNombre,
    author: getUserDisplayName(
      adminUsers.find(({ id }) => id === currentUser.id) ?? currentUser,
      currentUser.id,
    ),
    onAddComentario: props.onAddComentario,
  });

  // Offered only for entries that are not rebuilt. A rebuilt one is derived from orders and
  // deliveries, so there is no comment to delete.
  const askToDelete = (id: string) =>
    confirmAction('¿Eliminar registro?', async () => {
      // The operation rejects after it has shown its alert. Without the catch that rejection would
      // go on to confirmAction.
      try {
        await onDeleteComentario?.(id);
      } catch {
        // The operation has told why.
      }
    });

  // The heading counts the merged entries, stored and rebuilt. The invoice number may come from
  // the entry itself or, through numbers, from its order.
  return (
    <div className="layout-page">
      <BackButton onBack={props.onBack} />
      <ScreenHeader
        icon={<ViewIcon name="CRM" size={20} />}
        title="Bitácora de Clientes"
        subtitle="Gestión y operación del módulo"
      />
      <div className={styles.columns}>
        <CommentBox form={form} clientName={clientNombre} username={currentUser.username} />
        <section className="card">
          <header className="card-header">
            <h2 className="card-title">{`Actividad Reciente (${entries.length})`}</h2>
          </header>
          {entries.length ? (
            <ol className={styles.entries}>
              {entries.map((entry) => (
                <LogEntry
                  key={entry.id}
                  author={entryAuthor(entry, adminUsers)}
                  moment={entry.fecha}
                  invoiceNumber={entryInvoiceNumber(entry, numbers)}
                  text={entryText(entry)}
                  photo={entry.imageUrl}
                  onDelete={
                    onDeleteComentario && !isRebuilt(entry)
                      ? () => askToDelete(entry.id)
                      : undefined
                  }
                />
              ))}
            </ol>
          ) : (
            <EmptyState
              list={['comments', 'orders']}
              icon={<MessageSquare aria-hidden="true" />}
              message="No hay comentarios registrados."
            />
          )}
        </section>
      </div>
    </div>
  );
}
