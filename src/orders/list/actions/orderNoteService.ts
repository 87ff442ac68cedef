import {
  collection,
  doc,
  getDocs,
  limit,
  orderBy,
  type QueryDocumentSnapshot,
  query,
  serverTimestamp,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { Usuario } from '@/core/users/userRecords';

const LOG = 'clientes_comentarios';
const ORIGIN = 'COMENTARIO_FACTURA';
/** Entries of one order among which its own is looked for; other screens write some too. */
const ENTRIES = 30;

type OrderNote = Pick<Pedido, 'notas' | 'comentario' | 'observaciones'>;

/** The note as it reads after saving. What stood in the other fields is printed, or would come back from them. */
export const noteFields = (order: OrderNote, text: string): OrderNote => ({
  notas: text,
  ...(order.comentario && { comentario: text }),
  ...(order.observaciones && !text.trim() && { observaciones: '' }),
});

const writtenAt = (entry: QueryDocumentSnapshot) =>
  readTimestampMillis(entry.get('updatedAt')) ||
  readTimestampMillis(entry.get('createdAt')) ||
  readTimestampMillis(entry.get('fecha'));

function isOrdersOwn(entry: QueryDocumentSnapshot): boolean {
  const origin = toTrimmedText(entry.get('origen')).toUpperCase();
  return origin === 'PEDIDO' || origin.startsWith(ORIGIN);
}

/** The log entry that tells the order's note; undefined while there is none. */
async function findOrderEntry(orderId: string): Promise<QueryDocumentSnapshot | undefined> {
  const entriesOfOrder = query(collection(db, LOG), where('pedidoId', '==', orderId));
  const { docs } = await getDocs(
    query(entriesOfOrder, orderBy('updatedAt', 'desc'), limit(ENTRIES)),
  ).catch(() => getDocs(query(entriesOfOrder, limit(ENTRIES))));
  return docs.filter(isOrdersOwn).sort((a, b) => writtenAt(b) - writtenAt(a))[0];
}

/** Writes the order's note and, when it says something new, its one entry in the client's log: both or neither. */
export async function saveOrderNote(
  order: Pedido,
  text: string,
  author: Usuario | null | undefined,
): Promise<void> {
  const writes: DocumentWrite[] = [
    {
      action: 'update',
      document: doc(db, 'pedidos', order.id),
      fields: { ...noteFields(order, text), updatedAt: serverTimestamp() },
    },
  ];

  const comentario = text.trim();
  if (comentario && comentario !== (order.notas || order.comentario || '').trim()) {
    const clientId = toTrimmedText(order.clienteId);
    const fields = {
      clienteCodigo: clientId,
      clienteId: clientId,
      clienteNombre: order.clienteNombre || 'Cliente',
      usuario: author?.username || author?.id || 'Administrador',
      usuarioId: author?.id ?? null,
      comentario,
      origen: ORIGIN,
      pedidoId: order.id,
      facturaNum: String(order.facturaNum || order.id),
      updatedAt: serverTimestamp(),
    };
    const entry = await findOrderEntry(order.id);
    writes.push(
      entry
        ? { action: 'update', document: entry.ref, fields }
        : {
            action: 'create',
            document: doc(collection(db, LOG)),
            fields: { ...fields, createdAt: serverTimestamp() },
          },
    );
  }
  await writeAtomically(writes);
}
