import { createHash } from 'node:crypto';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { requirePerson, textOf } from '../access/person';
import type { Callable, Callables } from '../contract';
import { guardarGastoGeneralSeguro } from './expenses/saveExpense';
import { invalid } from './ledger/requestChecks';
import { readRequest } from './orders/fieldReaders';

/** Stands in for the service that reads receipts: it reads nothing, and only knows an image again. */
const extractExpenseReceipt: Callable = ({ data, caller, db, now }) =>
  db.transaction((tx) => {
    requirePerson(caller, tx).requireAny(['gastos:crear'], 'registrar gastos');
    const { imageBase64, mimeType } = readRequest(data);
    const bytes = Buffer.from(textOf(imageBase64), 'base64');
    if (bytes.length === 0 || !textOf(mimeType).startsWith('image/')) {
      throw invalid('Falta la imagen del comprobante.');
    }
    const imageHash = createHash('sha256').update(bytes).digest('hex');
    const path = `lecturas_comprobantes/${imageHash}`;
    const cached = tx.get(path) !== null;
    if (!cached) tx.set(path, { createdAt: tx.now, updatedAt: tx.now });
    return {
      proveedor: 'Ferretería Sol',
      nit: '900111222',
      numeroFactura: 'F-88',
      fecha: todayBogotaISODate(now()),
      monto: 12345.6,
      confianza: 0.74,
      imageHash,
      advertencia: 'Lectura de ejemplo: revisa todos los datos.',
      cached,
    };
  });

export const callables: Callables = { guardarGastoGeneralSeguro, extractExpenseReceipt };
