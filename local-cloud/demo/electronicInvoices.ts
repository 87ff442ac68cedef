import type { Pedido } from '@/core/records/orderRecord';
import type { DemoOrder } from './orders';
import type { DemoWorld } from './world';

/** Fields that the electronic invoice leaves on its order. */
export function electronicInvoiceFields(
  world: DemoWorld,
  { order, electronic }: DemoOrder,
): Partial<Pedido> {
  if (!electronic) return {};
  const id = `fve-${order.id}`;
  const issued = electronic === 'ISSUED';
  const base = Math.round(order.total / 1.19);
  const number = 'FEQ-1042';
  world.records.put('facturas_venta_electronicas', {
    id,
    companyId: 'co-9773014508',
    pedidoId: order.id,
    createdAt: order.updatedAt,
    updatedAt: order.updatedAt,
    estadoIntegracion: issued ? 'EMITIDA' : 'BORRADOR_ALEGRA',
    alegraId: issued ? '5301' : '5302',
    ...(issued && { numeroElectronico: number }),
    remisionNumero: order.facturaNum,
    clienteId: order.clienteId,
    clienteNombre: order.clienteNombre,
    clienteNit: world.clients.get(order.clienteId)?.nit,
    total: order.total,
    ivaTotal: order.total - base,
  });
  const fields: Partial<Pedido> = {
    estadoFacturacionElectronica: issued ? 'EMITIDA' : 'BORRADOR_ALEGRA',
    facturasElectronicasIds: [id],
  };
  if (!issued) return fields;
  return {
    ...fields,
    facturasElectronicasNumeros: [number],
    facturaElectronicaNumeroPrincipal: number,
    facturaElectronicaCufe: '9f2c4e81b7'.repeat(9).slice(0, 96),
    facturaElectronicaEstadoDian: 'STAMPED_AND_ACCEPTED',
    facturaElectronicaBaseTotal: base,
    facturaElectronicaIvaTotal: order.total - base,
    facturaElectronicaTotal: order.total,
    facturaElectronicaPdf: 'https://facturas.quorvel.example/FEQ-1042.pdf',
    facturaElectronicaProveedorTecnologico: 'Alegra',
  };
}
