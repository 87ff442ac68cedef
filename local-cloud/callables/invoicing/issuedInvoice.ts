/*
 * Maps an issued invoice to the fields its order carries from then on. The base is derived by
 * subtraction and the CUFE is a SHA-384 hex digest of number and total.
 */
import { createHash } from 'node:crypto';

interface IssuedInvoice {
  id: string;
  /** Fiscal number, with its prefix. */
  number: string;
  total: number;
  /**
   * Contained in `total`, not added to it: 119 with 19 here gives a base of 100.
   */
  ivaTotal: number;
}

/** What an issued invoice leaves on its order. */
export const issuedOrderFields = ({ id, number, total, ivaTotal }: IssuedInvoice) => ({
  estadoFacturacionElectronica: 'EMITIDA',
  facturasElectronicasIds: [id],
  facturasElectronicasNumeros: [number],
  facturaElectronicaNumeroPrincipal: number,
  facturaElectronicaCufe: createHash('sha384').update(`${number}/${total}`).digest('hex'),
  facturaElectronicaEstadoDian: 'STAMPED_AND_ACCEPTED',
  facturaElectronicaBaseTotal: total - ivaTotal,
  facturaElectronicaIvaTotal: ivaTotal,
  facturaElectronicaTotal: total,
  facturaElectronicaPdf: `https://facturas.quorvel.example/${number}.pdf`,
  facturaElectronicaProveedorTecnologico: 'Alegra',
});
