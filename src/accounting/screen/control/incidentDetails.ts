import {
  type ControlRow,
  sourceKey,
  vouchersBySource,
} from '@/accounting/screen/control/controlLists';
import type { ControlExpense } from '@/accounting/screen/control/controlState';
import { deliveringManifestId } from '@/accounting/screen/control/manifestLabel';
import {
  humanizeCode,
  normalizeDateText,
  operationTypeLabel,
} from '@/accounting/screen/shell/accountingTexts';
import { receiptDay } from '@/accounting/screen/shell/operationLists';
import type {
  ComprobanteContable,
  IncidenciaContable,
} from '@/accounting/services/accountingRecords';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Pedido } from '@/core/records/orderRecord';
import type { FacturaCompra } from '@/core/records/purchaseRecords';

/** An incident in words. */
export interface IncidentDetail {
  tipoDocumento: string;
  numeroDocumento: string;
  referencia: string;
  tercero: string;
  motivo: string;
  accionRecomendada: string;
}

const INCIDENT_CODE_TEXTS = new Map<string, [motivo: string, accionRecomendada: string]>(
  Object.entries({
    FUENTE_MODIFICADA_CONTABILIZADA: [
      'El documento cambió después de contabilizarse.',
      'Compara sus valores con el comprobante antes de reemplazarlo.',
    ],
    FUENTE_MODIFICADA_PERIODO_CERRADO: [
      'El documento cambió después de contabilizarse, y su período ya no admite cambios.',
      // The server's own words name the voucher.
      '',
    ],
    FUENTE_CAMBIO_CONTABILIZADA: [
      'El documento dejó de cumplir una condición contable después de contabilizarse.',
      'Verifica su estado actual y reprocesa para conciliarlo.',
    ],
    FUENTE_YA_NO_CONTABILIZABLE: [
      'El documento ya no cumple las condiciones para contabilizarse.',
      'Corrige el documento de origen y vuelve a procesarlo.',
    ],
    COSTO_HISTORICO_FALTANTE: [
      'La entrega no conserva un costo histórico comprobable.',
      'Revisa el costo de la mercancía antes de contabilizarla.',
    ],
    CUENTA_PAGO_SIN_CONFIGURAR: [
      'El pago no tiene definida la cuenta contable de salida.',
      'Asocia Caja o Bancos y vuelve a procesarlo.',
    ],
    COMPROBANTE_DESCUADRADO: [
      'Los débitos y créditos del comprobante no coinciden.',
      'Revisa los valores del documento antes de reprocesarlo.',
    ],
  }),
);

/** The first invoice number in a text: "fv 123" gives "FV-123"; "" without one. */
export const extractDocumentNumber = (text: string): string =>
  /\bF[EVC][- ]?\d+\b/i.exec(text)?.[0].replace(' ', '-').toUpperCase() ?? '';

const indexById = <T extends { id?: string }>() =>
  rememberForList((list: readonly T[]) => {
    const byId = new Map<string | undefined, T>();
    for (const record of list) byId.set(record.id, record);
    return byId;
  });

const vouchersById = indexById<ComprobanteContable>();
const ordersById = indexById<Pedido>();
const purchasesById = indexById<FacturaCompra>();
const expensesById = indexById<ControlExpense>();

const ordersByInvoice = rememberForList(
  (orders: readonly Pedido[]) =>
    new Map(
      orders.flatMap(
        (order) => order.facturasElectronicasIds?.map((id) => [id, order] as const) ?? [],
      ),
    ),
);

interface Documents {
  pedidos: Pedido[];
  facturas: FacturaCompra[];
  expenses: ControlExpense[];
  manifestNumbers: ReadonlyMap<string, string>;
}

/** What a source's own document says; an empty member leaves the general words. */
type Describer = (id: string, documents: Documents, extracted: string) => Partial<IncidentDetail>;

const DESCRIBERS = new Map<string, Describer>(
  Object.entries({
    FACTURA_ELECTRONICA(id, { pedidos }, extracted) {
      const order = ordersByInvoice(pedidos).get(id) ?? ordersById(pedidos).get(id);
      const place = order?.facturasElectronicasIds?.indexOf(id) ?? -1;
      const number =
        place < 0
          ? order?.facturaElectronicaNumeroPrincipal
          : order?.facturasElectronicasNumeros?.[place];
      return {
        tipoDocumento: 'Factura electrónica de venta',
        numeroDocumento: number || extracted || 'Sin número fiscal',
        referencia: order?.facturaNum && `Remisión ${order.facturaNum}`,
        tercero: order?.clienteNombre,
      };
    },
    PEDIDO(id, { pedidos, manifestNumbers }) {
      const order = ordersById(pedidos).get(id);
      const manifestId = order && deliveringManifestId(order);
      return {
        tipoDocumento: 'Remisión o recaudo de venta',
        numeroDocumento: order?.facturaNum || id,
        referencia: manifestId
          ? `Manifiesto ${manifestNumbers.get(manifestId) || 'cargando número…'}`
          : 'Entrega registrada',
        tercero: order?.clienteNombre,
      };
    },
    COMPRA(id, { facturas }) {
      const purchase = purchasesById(facturas).get(id);
      const received = purchase && receiptDay(purchase);
      return {
        tipoDocumento: 'Factura de compra',
        numeroDocumento: purchase?.numeroFactura || 'Sin número de factura',
        referencia: received ? `Recibida el ${received}` : 'Recepción por verificar',
        tercero: purchase?.proveedor,
      };
    },
    GASTO(id, { expenses }) {
      const expense = expensesById(expenses).get(id);
      return {
        tipoDocumento: 'Gasto general',
        numeroDocumento: normalizeDateText(expense?.fecha) || 'Sin fecha',
        referencia: expense?.cuentaContable || expense?.observacion,
        tercero: expense?.beneficiario,
      };
    },
    PAGO_PROVEEDOR: (_id, _documents, extracted) => ({
      tipoDocumento: 'Pago a proveedor',
      numeroDocumento: extracted || 'Pago registrado',
    }),
    PAGO_OBLIGACION: () => ({
      tipoDocumento: 'Pago de una deuda',
      numeroDocumento: 'Pago registrado',
    }),
  } satisfies Record<string, Describer>),
);

/** By incident id. */
export function buildIncidentDetails(
  incidents: IncidenciaContable[],
  vouchers: ComprobanteContable[],
  pedidos: Pedido[],
  facturas: FacturaCompra[],
  expenses: ControlExpense[],
  manifestNumbers: ReadonlyMap<string, string>,
): Map<string, IncidentDetail> {
  const documents = { pedidos, facturas, expenses, manifestNumbers };
  const detailOf = (incident: IncidenciaContable) => {
    const { code, message, sourceType, sourceId, journalId } = incident;
    const [motivo, accionRecomendada] = INCIDENT_CODE_TEXTS.get(code) ?? [
      humanizeCode(message) || 'La operación requiere revisión contable.',
      'Revisa el documento relacionado y vuelve a procesarlo.',
    ];
    const voucher =
      vouchersById(vouchers).get(journalId) ??
      vouchersBySource(vouchers).get(sourceKey(sourceType, sourceId));
    const description = incident.description || (voucher?.description ?? '');
    const extracted = extractDocumentNumber(description);
    const own = DESCRIBERS.get(sourceType)?.(sourceId, documents, extracted) ?? {};
    return {
      tipoDocumento: own.tipoDocumento || operationTypeLabel(sourceType),
      numeroDocumento: own.numeroDocumento || extracted || 'Sin número visible',
      referencia: own.referencia || description || sourceId,
      tercero: own.tercero || incident.partyName || 'Sin tercero identificado',
      motivo,
      accionRecomendada: accionRecomendada || (message ?? ''),
    };
  };
  return new Map(incidents.map((incident) => [incident.id, detailOf(incident)]));
}

export interface DescribedIncident extends IncidentDetail {
  incident: IncidenciaContable;
}

/** Without a day: the date range doesn't apply to incidents. */
export const incidentRows = (
  incidents: IncidenciaContable[],
  details: ReadonlyMap<string, IncidentDetail>,
): ControlRow<DescribedIncident>[] =>
  incidents.flatMap((incident) => {
    const { id, code, sourceType, sourceId, message } = incident;
    const detail = details.get(id);
    if (!detail) return [];
    const words = [code, sourceType, sourceId, message, ...Object.values(detail)];
    return {
      id,
      day: '',
      searchText: words.filter(Boolean).join(' '),
      record: { ...detail, incident },
    };
  });
