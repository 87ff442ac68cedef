import type { GastoGeneral } from '@/core/records/expenseRecord';
import { getManifestReference, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import { applyCategoryAccount } from '@/core/rules/expenseCategoryAccounts';
import {
  buildManifestExpenseId,
  classifyTravelExpense,
} from '@/dispatch/manifests/manifestExpenses';
import type { ManifestTariff } from '@/dispatch/manifests/manifestTariff';
import { describePay } from '@/dispatch/manifests/payExpenseNote';

/** An expense as the close books it; the service adds the time. */
export type ClosingExpense = Omit<GastoGeneral, 'createdAt' | 'updatedAt'>;

interface ClosingExpenseInput {
  manifest: ManifiestoEntrega;
  /** Worked out on the money collected. */
  tariff: ManifestTariff;
  /** Expenses that name the manifest already. */
  booked: readonly GastoGeneral[];
  /** YYYY-MM-DD. */
  day: string;
}

/**
 * The deliverer's pay and, for a travelling run, fuel and tolls; only what costs something. Fuel or tolls that
 * somebody has registered for this run are in the books already.
 */
export function buildClosingExpenses({
  manifest,
  tariff,
  booked,
  day,
}: ClosingExpenseInput): ClosingExpense[] {
  const isTravel = tariff.tipoDespacho === 'VIAJERO';
  const route = isTravel ? 'Ruta Viajera' : 'Ruta Urbana';
  const reference = getManifestReference(manifest);
  const city = tariff.ciudadRuta || 'Ruta';

  const expense = (
    account: string,
    monto: number,
    concepto: string,
    observacion: string,
  ): ClosingExpense => {
    const id = buildManifestExpenseId(manifest.id, account);
    return applyCategoryAccount({
      id,
      idempotencyKey: id,
      fecha: day,
      monto,
      concepto,
      observacion,
      cuentaContable: account,
      beneficiario: manifest.entregadorNombre || 'Entregador',
      manifiestoId: manifest.id,
      tipoEntrega: isTravel ? 'VIAJERO' : 'URBANO',
      origenAutomatico: true,
    });
  };

  const pay = expense(
    'Pago Entregador',
    tariff.tarifaBase,
    `Pago Entregador · Manifiesto ${reference} · ${route}`,
    describePay(manifest, tariff, !isTravel),
  );
  const fuel = expense(
    'Combustible',
    tariff.gastoGasolina,
    `Combustible · Manifiesto ${reference} · ${route}`,
    `Manifiesto ${reference} | ${route} | Combustible para ${city}`,
  );
  const tolls = expense(
    'Peajes',
    tariff.costoPeajes,
    `Peajes Ruta ${city}`,
    `Manifiesto #${manifest.id.slice(-6)} | Peajes para ruta viajero`,
  );
  const isRegistered = (cost: ClosingExpense) => {
    const kind = classifyTravelExpense(cost);
    return booked.some(
      (other) => other.id !== cost.id && other.monto > 0 && classifyTravelExpense(other) === kind,
    );
  };
  const travelCosts = isTravel ? [fuel, tolls].filter((cost) => !isRegistered(cost)) : [];
  return [pay, ...travelCosts].filter(({ monto }) => monto > 0);
}
