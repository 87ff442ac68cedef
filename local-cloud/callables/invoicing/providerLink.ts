/*
 * Links a company to the numberings and the tax it uses at the invoicing provider, and lists what
 * the provider offers. Every callable here checks the person's permission first, then the company
 * id, inside one transaction. The chosen records are copied into a single link document per
 * company, which the invoice sync later reads to find its numbering and advances when it issues.
 */
import type { AlegraNumberTemplate } from '@/accounting/electronic-invoicing/alegraRecords';
import { isUsableNumbering } from '@/accounting/electronic-invoicing/numberingApproval';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { requirePerson } from '../../access/person';
import type { Callable, Caller, Fields, Transaction } from '../../contract';
import {
  nextInvoiceNumber,
  providerMasters,
  supportDocuments,
} from '../../outside/invoicingProvider';
import { requireCompanyId } from '../ledger/books';
import { invalid, refused, trimmedOf } from '../ledger/requestChecks';
import { readRequest } from '../orders/fieldReaders';

export const linkPath = (companyId: string): string => `integraciones_alegra/${companyId}`;

/**
 * Both the day and the next number come from the transaction, so a caller sees the masters as they
 * stand at that moment.
 */
export const currentMasters = (tx: Transaction) =>
  providerMasters(tx.now.toDate(), nextInvoiceNumber(tx));

function requireConfigurer(caller: Caller | null, tx: Transaction): void {
  requirePerson(caller, tx).requireAny(
    ['documentos_electronicos:configurar_resoluciones'],
    'configurar las resoluciones electrónicas',
  );
}

/**
 * An unknown id is an invalid request, while a known numbering that can't be used is a refusal.
 * Usability is judged by the Bogotá day of the transaction, so a numbering accepted when it was
 * linked can still be refused when an invoice is issued later.
 */
export function requireUsableNumbering(
  tx: Transaction,
  numberings: AlegraNumberTemplate[],
  id: string,
): AlegraNumberTemplate {
  const numbering = numberings.find((one) => one.id === id);
  if (!numbering) throw invalid('La resolución elegida no existe en Alegra.');
  if (!isUsableNumbering(numbering, todayBogotaISODate(tx.now.toDate()))) {
    throw refused(`La resolución «${numbering.name}» está vencida, agotada o inactiva en Alegra.`);
  }
  return numbering;
}

export const obtenerMaestrosAlegra: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    requireConfigurer(caller, tx);
    // The id is checked but not used further: the masters returned are not filtered by company.
    requireCompanyId(readRequest(data).companyId);
    return currentMasters(tx);
  });

/** An empty id leaves that link as it is. */
export const guardarConfiguracionAlegra: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    requireConfigurer(caller, tx);
    const request = readRequest(data);
    const companyId = requireCompanyId(request.companyId);
    const masters = currentMasters(tx);
    const linked: Fields = {};

    for (const [field, numberings] of [
      ['numberTemplate', masters.numeraciones],
      ['supportDocumentNumberTemplate', masters.numeracionesDocumentosSoporte],
    ] as const) {
      // The request names each field with `Id` at the end: `numberTemplateId` fills
      // `numberTemplate` with the whole record, not just its id.
      const id = trimmedOf(request[`${field}Id`]);
      if (id) linked[field] = readRequest(requireUsableNumbering(tx, numberings, id));
    }
    const taxId = trimmedOf(request.taxId);
    if (taxId) {
      // A tax without a status passes; just the value 'inactive' excludes it.
      const tax = masters.impuestos.find(({ id, status }) => id === taxId && status !== 'inactive');
      if (!tax) throw invalid('El impuesto elegido no existe o está inactivo en Alegra.');
      linked.tax = readRequest(tax);
    }

    const path = linkPath(companyId);
    // The stored link is spread first, so what wasn't chosen this time survives and what was
    // chosen replaces the old record whole. This comes after all checks, so one bad id keeps the
    // other choices from being stored too.
    tx.set(path, { ...tx.get(path), ...linked, companyId, updatedAt: tx.now });
    return { estado: 'GUARDADO' };
  });

export const listarDocumentosSoporteAlegra: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    requirePerson(caller, tx).requireAny(
      ['documentos_electronicos:ver_soportes', 'facturas_venta_electronicas:ver'],
      'ver los documentos soporte',
    );
    requireCompanyId(readRequest(data).companyId);
    return { documentos: supportDocuments(tx.now.toDate()) };
  });
