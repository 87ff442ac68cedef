/*
 * Puts the mailbox screen together around one live list of entries. The list is narrowed by the
 * filter, split into pages and handed to the table, and the figures at the top are counted from
 * the same narrowed list. The rights are worked out from the user's role once and passed down as
 * flags, by which the header and the rows decide what buttons to draw. The filter lives here as
 * shared state, because its dates also go to the mailbox connections.
 */
import { useDeferredValue, useState } from 'react';
import { CleanUpMenu } from '@/accounting/mailbox/CleanUpMenu';
import { InboxFilters } from '@/accounting/mailbox/InboxFilters';
import { InboxList } from '@/accounting/mailbox/InboxList';
import {
  countInState,
  filterInbox,
  INBOX_PAGE_SIZES,
  type InboxEntry,
  type InboxFilter,
} from '@/accounting/mailbox/inboxEntries';
import { subscribeInbox } from '@/accounting/mailbox/inboxService';
import { MailboxSyncButtons } from '@/accounting/mailbox/MailboxSyncButtons';
import { type MailboxRights, useInboxActions } from '@/accounting/mailbox/useInboxActions';
import { useMailboxConnections } from '@/accounting/mailbox/useMailboxConnections';
import { EmptyState } from '@/controls/EmptyState';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { usePages } from '@/controls/usePages';
import { ViewIcon } from '@/controls/ViewIcon';
import { formatCount } from '@/core/formatting/numberFormats';
import { type LiveSource, useLiveSource } from '@/core/live/useLiveSource';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { roleHasPermission } from '@/core/permissions/permissionPolicy';
import type { Rol } from '@/core/records/rol';
import type { Usuario } from '@/core/users/userRecords';
import styles from './BuzonErp.module.css';

export interface BuzonErpProps {
  currentUser: Pick<Usuario, 'id' | 'username' | 'roleId'>;
  roles: Rol[];
}

const FIRST_FILTER: InboxFilter = {
  state: 'PENDIENTE',
  type: 'TODOS',
  search: '',
  start: '',
  end: '',
};

/**
 * An empty role id yields five false flags without asking the policy. The flags only steer what is
 * offered on the screen and are handed on to the inbox actions.
 */
function mailboxRightsOf(roleId: string, roles: Rol[]): MailboxRights {
  const holds = (key: PermissionId) => roleId !== '' && roleHasPermission(roleId, key, roles);
  return {
    maySync: holds('buzon:sincronizar'),
    mayReview: holds('buzon:revisar'),
    mayDiscard: holds('buzon:descartar'),
    mayOpen: holds('buzon:descargar'),
    mayClean: holds('buzon:limpiar'),
  };
}

/**
 * Kept outside the component so that its identity doesn't change from render to render. A failure
 * is announced in an alert and still passed on, since the screen needs it to show the retry
 * message.
 */
const liveInbox: LiveSource<InboxEntry[]> = (onEntries, onError) =>
  subscribeInbox(onEntries, (error) => {
    showErrorAlert(`Error cargando la bandeja: ${getErrorText(error)}`);
    onError(error);
  });

/** The suppliers' documents that came by mail. */
export function BuzonErp({ currentUser, roles }: BuzonErpProps) {
  const rights = mailboxRightsOf(currentUser.roleId?.trim() ?? '', roles);
  // The id stands in for an empty username, and 'admin' is used just when both are empty.
  const actions = useInboxActions(rights, currentUser.username || currentUser.id || 'admin');
  const inbox = useLiveSource('inbox', liveInbox);
  const [filter, setFilter] = useState(FIRST_FILTER);
  const { start, end } = filter;
  // Takes the dates of the current filter, not of the deferred one used for the list below.
  const connections = useMailboxConnections({ maySync: rights.maySync, start, end });

  // The inputs follow `filter` at once, while filtering and paging may run a render behind, so
  // typing in the search field isn't held up by a long list.
  const applied = useDeferredValue(filter);
  const entries = filterInbox(inbox.data ?? [], applied);
  // The filter's values are passed instead of the object, because each change builds a new object
  // even if the values in it stay the same.
  const paging = usePages(entries, INBOX_PAGE_SIZES[0], Object.values(applied));
  // Counted after filtering and across all pages, so Total is the length of the filtered list and
  // not of the page in view. The order of the keys is the order of the tiles.
  const counts = {
    Pendientes: countInState(entries, 'PENDIENTE'),
    Revisadas: countInState(entries, 'REVISADA'),
    Descartadas: countInState(entries, 'DESCARTADA'),
    Total: entries.length,
  };

  // Until there is data the tiles show a dash, since a 0 would read as an empty inbox. The failure
  // message doesn't replace the table: if the source has failed but still holds data, both are
  // drawn.
  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="BUZON_ERP" size={20} />}
        color="#FF6A00"
        title="Buzón ERP"
        subtitle="Documentos recibidos"
      >
        <div className={styles.tools}>
          {rights.mayClean ? (
            <CleanUpMenu disabled={connections.erpRunning} onChoose={actions.clearInboxByType} />
          ) : null}
          {rights.maySync ? <MailboxSyncButtons connections={connections} /> : null}
        </div>
      </ScreenHeader>

      <dl className={`figures ${styles.tiles}`}>
        {Object.entries(counts).map(([label, count]) => (
          <div key={label} className="card">
            <dt>{label}</dt>
            <dd>{inbox.data ? formatCount(count) : '—'}</dd>
          </div>
        ))}
      </dl>

      <InboxFilters
        filter={filter}
        onChange={(changes) => setFilter((before) => ({ ...before, ...changes }))}
      />

      {inbox.hasFailed ? (
        <LoadFailure message="No se pudo cargar la bandeja." onRetry={inbox.retry} />
      ) : null}
      {!inbox.data && !inbox.hasFailed ? <LoadingRows label="Cargando bandeja..." /> : null}
      {inbox.data && entries.length === 0 ? (
        <EmptyState list={null} message="No hay facturas en esta bandeja" />
      ) : null}
      {entries.length > 0 ? <InboxList paging={paging} rights={rights} actions={actions} /> : null}
    </div>
  );
}
