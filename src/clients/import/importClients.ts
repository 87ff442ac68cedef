import { doc } from 'firebase/firestore';
import { type ClientImportRow, toCoordinate } from '@/clients/import/clientImportRows';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { writeInBatches } from '@/core/documents/writeAtomically';

/** Days between two visits where the sheet says nothing. */
const USUAL_FREQUENCY = 15;

function toClientFields(row: ClientImportRow, id: string, now: string) {
  const frequency = Number.parseInt(row.frecuencia_dias, 10);
  const latitude = toCoordinate(row.latitud);
  const longitude = toCoordinate(row.longitud);
  return {
    codigo: id,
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
    lista_precios: row.lista_precios || 'General',
    forma_de_pago: row.forma_de_pago || 'Contado',
    gps_url: row.gps_url,
    latitud: latitude,
    gps_lat: latitude,
    longitud: longitude,
    gps_lon: longitude,
    createdAt: now,
  };
}

/**
 * Creates the clients or writes over them, one batch after another; `onProgress` hears how many are stored.
 * What a stored client has under other fields stays.
 */
export async function importClients(
  rows: readonly ClientImportRow[],
  onProgress: (stored: number) => void,
): Promise<void> {
  const now = new Date().toISOString();
  await writeInBatches(
    rows,
    (row) => {
      const id = requireDocumentId(row.id);
      return {
        action: 'merge',
        document: doc(db, 'clientes', id),
        fields: toClientFields(row, id, now),
      };
    },
    { onProgress },
  );
}
