/*
 * Puts one client's log together from three sources: the comments and orders its caller holds, and
 * the delivery records it queries from Firestore. The stored comments are available at once, while
 * the rebuilt history follows after the orders are complete and the browser has had an idle
 * moment. Until then, or when the read fails, the log shows the stored entries alone.
 */
import { collection, getDocs, query, where } from 'firebase/firestore';
import { commentsOfClient, mergeLog } from '@/clients/log/logEntries';
import { invoiceNumbers, rebuildHistory } from '@/clients/log/rebuiltHistory';
import { useRead } from '@/controls/useRead';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { useStableList } from '@/core/lists/useStableList';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { Pedido } from '@/core/records/orderRecord';
import type { RegistroEntrega } from '@/core/records/registroEntrega';
import { toTrimmedText } from '@/core/text/trimmedText';
import { whenIdle } from '@/core/time/whenIdle';

interface ClientLogInput {
  clientCode: string;
  clientName: string;
  /** Of all clients, like the orders. */
  comments: readonly ClienteComentario[];
  orders: readonly Pedido[];
  /** The orders are complete. */
  isReady: boolean;
}

/** Milliseconds after which the history is read even though the browser has other work. */
const LONGEST_WAIT = 400;
const WAIT_WITHOUT_IDLE = 180;

/**
 * Matches the trimmed code exactly and asks for no sorting; rebuildHistory finds the latest record
 * of each order itself.
 */
async function readDeliveries(clientCode: string): Promise<RegistroEntrega[]> {
  const ofClient = where('clienteId', '==', clientCode);
  return snapshotRecords(await getDocs(query(collection(db, 'registros_entregas'), ofClient)));
}

/**
 * One shared list, so renders without a history get the same array instead of a new one.
 */
const NO_HISTORY: readonly ClienteComentario[] = [];

/** Never resolves for a read that was overtaken meanwhile. */
const idleMoment = (signal: AbortSignal) =>
  new Promise<void>((resolve) => {
    // whenIdle gives back a function that serves as the abort listener. A read aborted while
    // waiting therefore never gets as far as the query.
    signal.addEventListener('abort', whenIdle(resolve, LONGEST_WAIT, WAIT_WITHOUT_IDLE));
  });

function useRebuiltHistory(
  clientCode: string,
  clientName: string,
  orders: readonly Pedido[],
  isReady: boolean,
): readonly ClienteComentario[] {
  // The key is null without a client code or before the orders are complete, since invoice numbers
  // and order states would be missing from the entries. The name and the orders are listed for
  // refreshing because the entries are built from them, too.
  const { data, failure } = useRead(
    isReady && clientCode ? clientCode : null,
    async (signal) => {
      await idleMoment(signal);
      const deliveries = await readDeliveries(clientCode);
      return rebuildHistory({ deliveries, orders, clientName, now: new Date() });
    },
    {
      refreshOn: [clientName, orders],
      onFailure: (error) =>
        console.warn(
          '[ClienteComentarios] No se pudo reconstruir historial desde registros_entregas.',
          error,
        ),
    },
  );
  return data && !failure ? data : NO_HISTORY;
}

/** One client's entries, newest first, and the invoice numbers of its orders by order id. */
export function useClientLog(input: ClientLogInput) {
  const code = input.clientCode.trim();
  // filter makes a new array on each render, and `orders` is among the values that refresh the
  // read, hence the stable list. A blank code selects no orders.
  const orders = useStableList(
    input.orders.filter(({ clienteId }) => code && toTrimmedText(clienteId) === code),
  );
  const stored = commentsOfClient(input.comments, code);
  const history = useRebuiltHistory(code, input.clientName, orders, input.isReady);
  return { entries: mergeLog(stored, history), numbers: invoiceNumbers(orders) };
}
