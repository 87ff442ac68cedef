import { doc } from 'firebase/firestore';
import type { ClientSheetColumn } from '@/clients/bulk/clientWorkbook';
import { type ClientImportRow, toCoordinate } from '@/clients/import/clientImportRows';
import { findPaymentTermId } from '@/clients/record/paymentTerm';
import { db } from '@/core/cloud/cloudClient';
import { isDocumentId, requireDocumentId } from '@/core/documents/documentIds';
import { writeInBatches } from '@/core/documents/writeAtomically';
import type { HistoricalDocument } from '@/core/history/historicalRecords';
import { readByCode } from '@/core/history/serverReads';
import type { ListaPrecios, MaestroItem } from '@/core/records/maestroItem';
import { classifyClientSegment } from '@/core/rules/clientSegment';
import { findNamedPriceList } from '@/core/rules/priceLists';

/** Days between two visits where the sheet says nothing. */
const USUAL_FREQUENCY = 15;

function toClientFields(
  row: ClientImportRow,
  listasDePrecios: readonly ListaPrecios[],
  now: string,
) {
  const priceList = row.lista_precios || 'General';
  const frequency = Number.parseInt(row.frecuencia_dias, 10);
  const latitude = toCoordinate(row.latitud);
  const longitude = toCoordinate(row.longitud);
  return {
    nombre: row.nombre || 'Sin Nombre',
    nit: row.nit || '00000000',
    nombre_negocio: row.nombre_negocio || row.nombre || 'Sin Negocio',
    direccion: row.direccion,
    celular: row.celular,
    correo: row.correo,
    ciudad: row.ciudad,
    departamento: row.departamento,
    barrio: row.barrio,
    segmento: row.segmento || 'General',
    encargado_compras: row.encargado,
    frecuencia_dias: Number.isNaN(frequency) ? USUAL_FREQUENCY : frequency,
    ticket_promedio: Number.parseFloat(row.ticket_promedio) || 0,
    ruta: row.ruta,
    canal: row.canal || 'General',
    vendedor: row.vendedor,
    // A name would lose the list once that is renamed.
    lista_precios: findNamedPriceList(listasDePrecios, priceList)?.id ?? priceList,
    forma_de_pago: row.forma_de_pago || 'Contado',
    gps_url: row.gps_url,
    // Under all their names: routes and zones would still believe an older `lat` and `lng`.
    latitud: latitude,
    gps_lat: latitude,
    lat: latitude,
    longitud: longitude,
    gps_lon: longitude,
    lng: longitude,
    createdAt: now,
  } satisfies Record<Exclude<ClientSheetColumn, 'codigo' | 'encargado'>, unknown> &
    Record<string, unknown>;
}

/** Where a client holds a column under other names. */
const STORED_NAMES: Partial<Record<ClientSheetColumn, readonly string[]>> = {
  encargado: ['encargado_compras'],
  forma_de_pago: ['forma_de_pago', 'forma_de_pago_id'],
  latitud: ['latitud', 'gps_lat', 'lat'],
  longitud: ['longitud', 'gps_lon', 'lng'],
};

/** Documents and forms know the term by its id. A sheet that only repeats what was exported doesn't choose another one. */
function paymentTermFields(
  name: string,
  stored: HistoricalDocument | undefined,
  terms: readonly MaestroItem[],
) {
  const exported = stored?.data.forma_de_pago || stored?.data.forma_de_pago_id;
  const id = name === exported ? undefined : findPaymentTermId(terms, name);
  return id ? { forma_de_pago_id: id } : {};
}

/** An exported sheet names the class of the client's purchases where its channel would stand; that chooses no channel. */
const repeatsExportedClass = (row: ClientImportRow, stored: HistoricalDocument, now: Date) =>
  row.canal ===
  classifyClientSegment(
    { ...stored.data, ticket_promedio: row.ticket_promedio, frecuencia_dias: row.frecuencia_dias },
    now,
  );

/**
 * Finds a stored client by the code of a row. As in the editor a code is taken in any letter case: a second client "c-1"
 * would stand in the place of C-1 on a seller's route.
 */
async function readStoredClients(
  codes: readonly string[],
): Promise<(code: string) => HistoricalDocument | undefined> {
  const stored = await readByCode('clientes', 'codigo', codes);
  const respelt = codes
    .filter((code) => !stored.has(code) && code !== code.toUpperCase())
    .map((code) => code.toUpperCase());
  const others = await readByCode('clientes', 'codigo', respelt);
  return (code) => stored.get(code) ?? others.get(code.toUpperCase());
}

/**
 * Creates the clients or writes over them, one batch after another; `onProgress` hears how many are stored.
 * A stored client keeps whatever the sheet has no column for.
 */
export async function importClients(
  rows: readonly ClientImportRow[],
  {
    absentColumns,
    formasDePago,
    listasDePrecios,
  }: {
    absentColumns: readonly ClientSheetColumn[];
    formasDePago: readonly MaestroItem[];
    listasDePrecios: readonly ListaPrecios[];
  },
  onProgress: (stored: number) => void,
): Promise<void> {
  // Before the first batch: a code that names no document would end the import halfway.
  for (const { id } of rows) requireDocumentId(id);
  const now = new Date();
  const codes = rows.map(({ codigo }) => codigo).filter(isDocumentId);
  const findStored = await readStoredClients(codes);
  const leftAlone = absentColumns.flatMap((column) => STORED_NAMES[column] ?? [column]);
  await writeInBatches(
    rows,
    (row) => {
      const held = findStored(row.id);
      const client = toClientFields(row, listasDePrecios, now.toISOString());
      const fields = Object.entries({
        ...client,
        codigo: String(held?.data.codigo || held?.id || row.id),
        ...paymentTermFields(client.forma_de_pago, held, formasDePago),
      });
      const kept =
        held && repeatsExportedClass(row, held, now) ? [...leftAlone, 'canal'] : leftAlone;
      return {
        action: 'merge',
        document: doc(db, 'clientes', held?.id ?? requireDocumentId(row.id)),
        fields: Object.fromEntries(held ? fields.filter(([name]) => !kept.includes(name)) : fields),
      };
    },
    { onProgress },
  );
}
