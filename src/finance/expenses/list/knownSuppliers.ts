import { readOnce } from '@/core/functions/readOnce';
import type { Cliente } from '@/core/records/cliente';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { foldText } from '@/core/text/foldText';

export const supplierName = ({ nombre_negocio, nombre }: Cliente): string =>
  nombre_negocio || nombre || '';

/** Tells whether an expense's beneficiary is one of the contacts: chosen from them, or typed much like one. */
export function createSupplierTest(
  suppliers: readonly Cliente[],
): (expense: GastoGeneral) => boolean {
  const ids = new Set(suppliers.map(({ id, codigo }) => String(id || codigo)));
  const names = suppliers.map((supplier) => foldText(supplierName(supplier))).filter(Boolean);
  const numbers = new Set(suppliers.flatMap(({ nit, codigo }) => [nit, codigo].map(foldText)));
  const isKnownName = readOnce((beneficiary: string) => {
    const text = foldText(beneficiary);
    return numbers.has(text) || names.some((name) => name.includes(text) || text.includes(name));
  });
  return ({ beneficiarioContactoId, beneficiario }) =>
    ids.has(beneficiarioContactoId ?? '') || isKnownName(beneficiario ?? '');
}
