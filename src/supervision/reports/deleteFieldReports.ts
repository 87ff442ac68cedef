import { doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { writeAtomically } from '@/core/documents/writeAtomically';
import type { ResumenDiario } from '@/core/services/dailySummaries';

/** Without a connection it fails, and nothing is deleted later. */
export async function deleteFieldRecord(collectionName: string, id: string): Promise<void> {
  await writeAtomically([
    { action: 'delete', document: doc(db, collectionName, requireDocumentId(id)) },
  ]);
}

/** Takes the route indicators of that day along; where they can't go, the summary is deleted all the same. */
export async function deleteDaySummary({ id, vendedorId, fecha }: ResumenDiario): Promise<void> {
  await deleteFieldRecord('resumenes_diarios', id);
  await deleteFieldRecord('kpi_ruta_diaria', `${vendedorId}_${fecha}`).catch((error) =>
    console.warn('[kpi_ruta_diaria] No se pudieron eliminar los indicadores del día:', error),
  );
}
