import { collection, getDocs, query, where } from 'firebase/firestore';
import { useEffect, useState } from 'react';
import type { ClienteComentario } from '@/clients/log/clienteComentario';
import { commentsOfClient, mergeLog } from '@/clients/log/logEntries';
import { invoiceNumbers, rebuildHistory } from '@/clients/log/rebuiltHistory';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { useStableList } from '@/core/lists/useStableList';
import { toTrimmedText } from '@/core/text/trimmedText';
import { whenIdle } from '@/core/time/whenIdle';
import type { RegistroEntrega } from '@/deliverer/checkout/deliveryRecord';
import type { Pedido } from '@/orders/record/orderRecord';

interface ClientLogInput {
  clientCode: string;
  clientName: string;
  /** Of all clients, like the orders. */
  comments: readonly ClienteComentario[];
  orders: readonly Pedido[];
  /** Orders and comments are complete. */
  isReady: boolean;
}

/** Milliseconds after which the history is read even though the browser has other work. */
const LONGEST_WAIT = 400;
const WAIT_WITHOUT_IDLE = 180;

async function readDeliveries(clientCode: string): Promise<RegistroEntrega[]> {
  const ofClient = where('clienteId', '==', clientCode);
  return snapshotRecords(await getDocs(query(collection(db, 'registros_entregas'), ofClient)));
}

function useRebuiltHistory(
  clientCode: string,
  clientName: string,
  orders: readonly Pedido[],
  isReady: boolean,
): readonly ClienteComentario[] {
  const [history, setHistory] = useState<readonly ClienteComentario[]>([]);

  useEffect(() => {
    if (!isReady || !clientCode) return;
    let isCurrent = true;
    const show = (entries: ClienteComentario[]) => {
      if (isCurrent) setHistory(entries);
    };
    const read = () => {
      readDeliveries(clientCode).then(
        (deliveries) => show(rebuildHistory({ deliveries, orders, clientName, now: new Date() })),
        (error) => {
          console.warn(
            '[ClienteComentarios] No se pudo reconstruir historial desde registros_entregas.',
            error,
          );
          show([]);
        },
      );
    };
    const takeBack = whenIdle(read, LONGEST_WAIT, WAIT_WITHOUT_IDLE);
    return () => {
      isCurrent = false;
      takeBack();
    };
  }, [clientCode, clientName, orders, isReady]);

  return history;
}

/** One client's entries, newest first, and the invoice numbers of its orders by order id. */
export function useClientLog(input: ClientLogInput) {
  const code = input.clientCode.trim();
  const orders = useStableList(
    input.orders.filter(({ clienteId }) => code && toTrimmedText(clienteId) === code),
  );
  const stored = commentsOfClient(input.comments, code);
  const history = useRebuiltHistory(code, input.clientName, orders, input.isReady);
  return { entries: mergeLog(stored, history), numbers: invoiceNumbers(orders) };
}
