/*
 * Reads and stores one month's hand-entered KPI figures in Firestore, as strings keyed by field.
 * Reading queries by the periodo field and may find several documents, while saving goes to a
 * single document whose id is built from the month. Both results pass through mapFigures, so they
 * hold exactly the fields of NO_FIGURES and nothing else a document may carry.
 */
import { collection, doc, getDocsFromServer, query, where } from 'firebase/firestore';
import type { KpiManualRegistro, ManualKpiField } from '@/admin/indicators/manualKpiRecord';
import { db } from '@/core/cloud/cloudClient';
import { transact } from '@/core/documents/transactions';

/** As typed; "" for none. */
export type ManualKpiFigures = Record<ManualKpiField, string>;

export const NO_FIGURES: Readonly<ManualKpiFigures> = {
  mkt_inversion: '',
  mkt_leads: '',
  mkt_nuevos_clientes: '',
  wh_pedidos_totales_bodega: '',
  wh_pedidos_con_error: '',
  wh_inventario_teorico: '',
  wh_inventario_fisico: '',
  svc_encuestas: '',
  svc_promotores: '',
  svc_detractores: '',
  hr_empleados_inicio: '',
  hr_retiros: '',
  audit_score_promedio: '',
};

const REGISTROS = 'kpi_manual_registros';

function mapFigures(read: (field: ManualKpiField) => string): ManualKpiFigures {
  const fields = Object.keys(NO_FIGURES) as ManualKpiField[];
  return Object.fromEntries(fields.map((field) => [field, read(field)])) as ManualKpiFigures;
}

/** The month's figures, YYYY-MM. Asks the server: an empty cache would look like a month without figures. */
export async function readManualFigures(periodo: string): Promise<ManualKpiFigures> {
  const found = await getDocsFromServer(
    query(collection(db, REGISTROS), where('periodo', '==', periodo)),
  );
  // Later documents win field by field. With no document the record is {} and every figure comes
  // out as ''.
  const record = Object.assign({}, ...found.docs.map((entry) => entry.data()));
  return mapFigures((field) => String(record[field] || ''));
}

/** Stores what was typed beside what the month holds by then, and gives all of it. */
export function saveManualFigures(
  periodo: string,
  typed: Partial<ManualKpiFigures>,
  shown: ManualKpiFigures,
): Promise<ManualKpiFigures> {
  const document = doc(db, REGISTROS, `KPI_REG_${periodo}`);
  return transact(async (transaction) => {
    const stored = (await transaction.get(document)).data() ?? {};
    // A typed '' clears the figure, since ?? passes over only null and undefined. An untouched
    // field takes the stored value, or the shown one when the stored is empty: stored '' with
    // shown '12' gives '12'.
    const figures = mapFigures((field) => typed[field] ?? String(stored[field] || shown[field]));
    const record: KpiManualRegistro = { ...figures, periodo, updatedAt: new Date().toISOString() };
    // The merge keeps fields of the document that aren't figures.
    transaction.set(document, record, { merge: true });
    return figures;
  });
}
