/*
 * Works out who stands behind each voucher line and what each party still owes or is owed.
 * buildThirdPartyIndex learns parties from contacts, then from orders, purchases and expenses, and
 * last from the vouchers tied to those records. computePartyBalances looks up every line that
 * counts through findParty and adds it to the row of the party's `clave`. Two spellings of one
 * party share a row only if they lead to the same `clave`, so all keys must be normalised alike
 * when stored and when read.
 */
import { countsIn } from '@/accounting/screen/statements/accountBalances';
import type { ComprobanteContable, CuentaContable } from '@/accounting/services/accountingRecords';
import { roundToCents } from '@/core/formatting/roundToCents';
import { readOnce } from '@/core/functions/readOnce';
import type { Cliente } from '@/core/records/cliente';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { Pedido } from '@/core/records/orderRecord';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import { stripAccents } from '@/core/text/foldText';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';

export interface ThirdPartyRef {
  /** Groups the movements of one party. */
  clave: string;
  nombre: string;
  identificacion: string;
}

/** Ways to find the party of a voucher line. */
export interface ThirdPartyIndex {
  /** By identification in upper case. */
  porIdentificacion: Map<string, ThirdPartyRef>;
  /** By name without accents, blanks and signs. */
  porNombre: Map<string, ThirdPartyRef>;
  /** By a line's `thirdPartyId`, trimmed and in upper case. */
  porClaveCruda: Map<string, ThirdPartyRef>;
}

export interface ThirdPartyBalance extends ThirdPartyRef {
  debitos: number;
  creditos: number;
  saldo: number;
}

const BY_NAME = /^nombre:/i;

/**
 * "La 14 S.A.S." and "LA 14 SAS" both become LA14SAS.
 */
const thirdPartyNameKey = readOnce((name: string) =>
  stripAccents(name)
    .replace(/[^a-z\d]/gi, '')
    .toUpperCase(),
);

/**
 * "CONTACTO-c7" and "c7" name the same contact.
 */
const stripContactPrefix = readOnce((id: unknown) =>
  toTrimmedText(id)
    .replace(/^CONTACTO[-_:]/i, '')
    .trim(),
);

const plainName = readOnce((name: unknown) => toTrimmedText(name).replace(BY_NAME, '').trim());

/**
 * A key such as "nombre:Ana" holds no identification, so it gives an empty text and sends the
 * callers to the name.
 */
const identificationOf = (rawKey: string) =>
  BY_NAME.test(rawKey) ? '' : stripContactPrefix(rawKey);

/**
 * The identification wins over the name as key, and is put in upper case there but shown as
 * written. With neither, lines share the one key nombre:SIN-TERCERO.
 */
const toParty = (id: string, name: string): ThirdPartyRef => ({
  clave: id ? `id:${id.toUpperCase()}` : `nombre:${thirdPartyNameKey(name) || 'SIN-TERCERO'}`,
  nombre: name || 'Nombre no disponible',
  identificacion: id || 'Sin identificación',
});

/**
 * What comes later replaces what came before: a voucher's own source knows its party best. Who writes a voucher by hand
 * names a contact by its NIT, where orders have its code; both are one party.
 */
export function buildThirdPartyIndex(
  contacts: Cliente[],
  orders: Pedido[],
  purchases: FacturaCompra[],
  expenses: GastoGeneral[],
  vouchers: ComprobanteContable[],
): ThirdPartyIndex {
  const index: ThirdPartyIndex = {
    porIdentificacion: new Map(),
    porNombre: new Map(),
    porClaveCruda: new Map(),
  };
  // Both maps get the same party, so a line that has only the name still reaches the key made from
  // the identification.
  const learn = (id: string, name: string) => {
    const party = toParty(id, name);
    if (id) index.porIdentificacion.set(id.toUpperCase(), party);
    if (name) index.porNombre.set(thirdPartyNameKey(name), party);
    return party;
  };

  for (const { id, nit, nombre_negocio, nombre } of contacts) {
    const party = learn(stripContactPrefix(id), firstFilledText(nombre_negocio, nombre));
    const identificacion = stripContactPrefix(nit);
    const key = identificacion.toUpperCase();
    // The NIT is a second way to the same party: contact c7 with NIT 900 is found under C7 and
    // 900, both with the key id:C7, but the second shows 900. An identification already known is
    // not overwritten, so of two contacts with one NIT the first keeps it.
    if (key && !index.porIdentificacion.has(key)) {
      index.porIdentificacion.set(key, { ...party, identificacion });
    }
  }

  // Sources are looked up only by a voucher's `sourceId`, so records that no voucher names needn't
  // be kept.
  const booked = new Set(vouchers.map(({ sourceId }) => sourceId));
  const sources = new Map<unknown, { id: string; name: string }>();
  // A voucher may point to a record by its id or by its invoice number, hence several keys. The
  // party is learned even if no voucher names the record.
  const addSource = (contactId: unknown, contactName: unknown, ...keys: (string | undefined)[]) => {
    const [id, name] = [stripContactPrefix(contactId), plainName(contactName)];
    learn(id, name);
    for (const key of keys) if (key && booked.has(key)) sources.set(key, { id, name });
  };
  for (const { id, facturaNum, clienteId, clienteNombre } of orders) {
    addSource(clienteId, clienteNombre, id, facturaNum);
  }
  for (const { id, numeroFactura, proveedorContactoId, proveedor } of purchases) {
    addSource(proveedorContactoId, proveedor, id, numeroFactura);
  }
  for (const { id, beneficiarioContactoId, beneficiario } of expenses) {
    addSource(beneficiarioContactoId, beneficiario, id);
  }

  for (const { sourceId, lines } of vouchers) {
    const source = sources.get(sourceId);
    // Without a name, learning would replace a known party by one called "Nombre no disponible".
    if (!source?.name) continue;
    for (const { thirdPartyId } of lines) {
      const rawKey = toTrimmedText(thirdPartyId);
      if (!rawKey) continue;
      // The line's own identification comes first. "nombre:Ana" has none, so on a voucher from an
      // order of client c7 it becomes id:C7.
      const party = learn(identificationOf(rawKey) || source.id, source.name);
      index.porClaveCruda.set(rawKey.toUpperCase(), party);
    }
  }
  return index;
}

/**
 * The raw key is tried first because it carries what the voucher's source taught. A party that no
 * map knows is made from the key itself, so its amounts still show up.
 */
function findParty(index: ThirdPartyIndex, rawKey: string): ThirdPartyRef {
  const id = identificationOf(rawKey);
  const name = BY_NAME.test(rawKey) ? plainName(rawKey) : '';
  return (
    index.porClaveCruda.get(rawKey.toUpperCase()) ??
    (id
      ? index.porIdentificacion.get(id.toUpperCase())
      : index.porNombre.get(thirdPartyNameKey(name))) ??
    toParty(id, name)
  );
}

/** What each party has open on the accounts up to a day, largest first. `sign` -1 turns credits into the balance. */
export function computePartyBalances(
  index: ThirdPartyIndex,
  vouchers: ComprobanteContable[],
  accounts: CuentaContable[],
  { hasta, sign }: { hasta?: string; sign: 1 | -1 },
): ThirdPartyBalance[] {
  const accountIds = new Set(accounts.map(({ id }) => id));
  const rows = new Map<string, ThirdPartyBalance>();
  for (const voucher of vouchers) {
    if (!countsIn(voucher, { hasta })) continue;
    for (const { accountId, thirdPartyId, debit, credit } of voucher.lines) {
      if (!accountIds.has(accountId)) continue;
      const party = findParty(index, toTrimmedText(thirdPartyId));
      // The spread makes a new object, so the sums never touch the party held in the index. The
      // name and identification shown are those of the first line that opened the row.
      const row = rows.get(party.clave) ?? { ...party, debitos: 0, creditos: 0, saldo: 0 };
      row.debitos += debit;
      row.creditos += credit;
      // Rounding clears the floating-point rest: debits of 0.1 and 0.2 against a credit of 0.3
      // leave a tiny fraction, which would otherwise pass the filter for zero below.
      row.saldo = roundToCents(sign * (row.debitos - row.creditos));
      rows.set(party.clave, row);
    }
  }
  // Negative balances stay, and sort by their size: -900 comes before 400.
  return [...rows.values()]
    .filter(({ saldo }) => saldo !== 0)
    .sort((one, other) => Math.abs(other.saldo) - Math.abs(one.saldo));
}
