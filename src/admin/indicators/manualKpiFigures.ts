import { collection, doc, getDocsFromServer, query, where } from 'firebase/firestore';
import type { KpiManualRegistro, ManualKpiField } from '@/admin/indicators/manualKpiRecord';
import { db } from '@/core/cloud/cloudClient';
import { writeAtomically } from '@/core/documents/writeAtomically';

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

/** The typed figures, and the stored ones where nothing was typed. */
export function fillGaps(typed: ManualKpiFigures, stored: ManualKpiFigures): ManualKpiFigures {
  return mapFigures((field) => typed[field] || stored[field]);
}

/** The month's figures, YYYY-MM. Asks the server: an empty cache would look like a month without figures. */
export async function readManualFigures(periodo: string): Promise<ManualKpiFigures> {
  const found = await getDocsFromServer(
    query(collection(db, REGISTROS), where('periodo', '==', periodo)),
  );
  const record = Object.assign({}, ...found.docs.map((entry) => entry.data()));
  return mapFigures((field) => String(record[field] || ''));
}

export async function saveManualFigures(periodo: string, figures: ManualKpiFigures): Promise<void> {
  const record: KpiManualRegistro = { ...figures, periodo, updatedAt: new Date().toISOString() };
  await writeAtomically([
    { action: 'merge', document: doc(db, REGISTROS, `KPI_REG_${periodo}`), fields: record },
  ]);
}
