/*
 * Gathers the data behind the CRM screen into one object. The host's props and the user's
 * permissions decide what is asked of the live collections; the rows that arrive then pass through
 * the visibility filters, since the query and the filter are separate steps. Opportunities come
 * first, because their ids shape the query for quotes and their visible rows are handed to the
 * quote filter. Users, clients and offers are read here only when the host hands over none.
 */
import { useEffect, useState } from 'react';
import { useRead } from '@/controls/useRead';
import { createRecordReader } from '@/core/documents/fieldKinds';
import { readWhereIn } from '@/core/documents/readWhereIn';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Cliente } from '@/core/records/cliente';
import type { Logro } from '@/core/records/logro';
import { readStoredClient } from '@/core/records/storedClient';
import { distinctTexts, firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { subscribeUsers } from '@/core/users/userDirectory';
import type { Usuario } from '@/core/users/userRecords';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { readOffer } from '@/offers/record/oferta';
import type { CrmViewProps } from '@/supervision/crm/CrmView';
import {
  ACTIVITIES,
  type CrmCollection,
  OPPORTUNITIES,
  QUOTES,
  subscribeCrmCollection,
  subscribeScopedCrmRecords,
} from '@/supervision/crm/crmCollections';
import {
  buildCrmScope,
  namingFields,
  type ScopeMode,
  visibleQuotes,
  visibleRecords,
} from '@/supervision/crm/crmScope';
import type { CrmScreen } from '@/supervision/crm/crmScreenContext';
import type { CrmUser } from '@/supervision/crm/crmWriteContext';
import { useLiveRows } from '@/supervision/crm/useLiveRows';
import { useStageMoves } from '@/supervision/crm/useStageMoves';

/**
 * One shared array, so that a missing prop keeps the same reference from render to render.
 */
const NONE: never[] = [];

const readAchievement = createRecordReader<Logro>({
  oferta_id: 'text',
  progreso_actual: (stored) => toFiniteNumber(stored),
});

/** The whole collection, or with `idsByField` only the records that hold one of those ids. */
function useCrmList<T extends { id: string }>(
  list: CrmCollection<T>,
  idsByField: Record<string, string[]> | null,
  onDevice: boolean,
) {
  const { has } = usePermissions();
  // The key is the query written as text. Without the permission it is null and nothing is read,
  // whereas `idsByField` of null becomes the text "null", a real key that reads the whole
  // collection.
  return useLiveRows<T>(has('crm:ver') ? JSON.stringify(idsByField) : null, (onRows) =>
    idsByField
      ? subscribeScopedCrmRecords(list, idsByField, onRows)
      : subscribeCrmCollection(list, onRows, { onDevice }),
  );
}

function useCrmUsers(given: Usuario[] | undefined): CrmUser[] {
  const { has } = usePermissions();
  const { rows } = useLiveRows<Usuario>(!given && has('crm:ver') ? 'usuarios' : null, (onRows) =>
    subscribeUsers(
      (user) => user,
      onRows,
      () => onRows([]),
    ),
  );
  // `map` makes a new array before `sort`, which works in place, so the host's own list keeps its
  // order.
  return (given ?? rows)
    .map((user) => ({
      ...user,
      nombre: firstFilledText(user.displayName, user.name, user.username, user.id),
    }))
    .sort((a, b) => a.nombre.localeCompare(b.nombre));
}

/** A seller's home hands over no clients: the forms then offer those of the scope. */
function useFormClients(given: Cliente[], scopeClientIds: string[]): Cliente[] {
  // Sorted so that the same codes in another order give the same key and no second read: B, A and
  // A, B both become A, B.
  const codes = given.length ? NONE : distinctTexts(scopeClientIds).sort();
  const { data } = useRead(codes.length ? JSON.stringify(codes) : null, async () =>
    (await readWhereIn('clientes', 'codigo', codes)).map(readStoredClient),
  );
  return data ?? given;
}

/** The lists that only one tab needs wait until the screen and its host are drawn. */
function useStartUpDelay(delay: number): boolean {
  // Holds the delay that has run out instead of a flag. If the delay changes from 60 to 180, the
  // stored 60 no longer matches and the wait starts again.
  const [passed, setPassed] = useState(0);
  useEffect(() => {
    const timer = setTimeout(() => setPassed(delay), delay);
    return () => clearTimeout(timer);
  }, [delay]);
  return passed === delay;
}

/** Everything that the CRM's tabs show, from the host and from the live lists. */
export function useCrmData(props: CrmViewProps, scopeMode: ScopeMode | null): CrmScreen {
  const {
    clientes = NONE,
    pedidos = NONE,
    catalogo = NONE,
    ofertas = NONE,
    scopeClientIds = NONE,
    scopeUserIds = NONE,
  } = props;
  const { has } = usePermissions();
  const isMobile = useIsMobile();
  const actor = {
    id: toTrimmedText(props.currentActorId),
    nombre: toTrimmedText(props.currentActorName),
    role: toTrimmedText(props.currentActorRole),
  };
  const users = useCrmUsers(props.users);
  const formClients = useFormClients(clientes, scopeClientIds);

  // Null means unrestricted: either the host asks for no restriction or the user may see all
  // clients.
  const scope =
    props.restrictToScope && !has('clientes:ver_todos')
      ? buildCrmScope(scopeClientIds, scopeUserIds)
      : null;
  // The ids to ask for, by field. A scope goes before the 'MINE' mode, and null asks for the whole
  // collection.
  const asked = scope
    ? {
        cliente_id: scope.asked.clientIds,
        owner_id: scope.asked.userIds,
        createdById: scope.asked.userIds,
      }
    : scopeMode === 'MINE'
      ? namingFields(actor)
      : null;
  // Those who work in the street have their lists without a signal too.
  const onDevice = props.restrictToScope === true;
  const allOpportunities = useCrmList(OPPORTUNITIES, asked, onDevice);
  const allActivities = useCrmList(ACTIVITIES, asked, onDevice);
  // Without a scope this asks for all quotes, even in 'MINE' mode, and leaves the narrowing to
  // `visibleQuotes`. With one, the opportunity ids are part of the key, so an added opportunity
  // starts the listener anew; sorting them keeps a mere change of order from doing so.
  const allQuotes = useCrmList(
    QUOTES,
    scope && {
      cliente_id: scope.asked.clientIds,
      oportunidad_id: allOpportunities.rows.map(({ id }) => id).sort(),
    },
    onDevice,
  );

  const hasStarted = useStartUpDelay(props.embedded ? 180 : 60);
  // Offers from the host are used as they are; the listener runs only when there are none and the
  // user may see them.
  const readsOffers = ofertas.length === 0 && has('ofertas:ver');
  const ownOffers = useCollectionListener('ofertas', readOffer, {
    enabled: hasStarted && readsOffers,
  });
  const achievements = useCollectionListener('logros', readAchievement, {
    enabled: hasStarted && has('incentivos:ver'),
  });

  // Pending moves are laid over the stored rows before the visibility filter, so everything
  // derived from `opportunities` sees the new stage.
  const moved = useStageMoves(allOpportunities.rows);
  const opportunities = visibleRecords(moved.rows, scope, scopeMode, actor);
  // Offers count as loading during the start-up delay too, because the listener isn't enabled yet
  // and its empty list says nothing.
  return {
    write: { has, actor, clientes: formClients, users },
    isMobile,
    isRestricted: scope !== null,
    scopeMode,
    pedidos,
    catalogo,
    opportunities,
    showMove: moved.showMove,
    activities: visibleRecords(allActivities.rows, scope, scopeMode, actor),
    quotes: visibleQuotes(allQuotes.rows, scope, opportunities),
    ofertas: readsOffers ? ownOffers.data : ofertas,
    logros: achievements.data,
    loading: {
      opportunities: allOpportunities.loading,
      activities: allActivities.loading,
      quotes: allQuotes.loading,
      ofertas: readsOffers && (!hasStarted || ownOffers.loading),
    },
    defaultOwner: scopeMode ? actor : { id: '', nombre: '' },
  };
}
