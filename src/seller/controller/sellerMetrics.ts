/*
 * Works out one seller's figures for the current calendar month, by the clock of the device. The
 * seller's record and the month's orders are read side by side, and every later figure comes from
 * those two answers. Sales are summed once without the 'ANULADO' orders, then set against the
 * monthly goal, and that percentage decides which incentives are earned. Nothing is kept between
 * calls, and a failed read rejects the whole call, so the caller has to handle it.
 */
import { collection, getDocsFromServer, query, where } from 'firebase/firestore';
import { toISODateString } from '@/core/calendar/calendarDates';
import { countWorkingDays } from '@/core/calendar/workingDays';
import { db } from '@/core/cloud/cloudClient';
import type { Pedido } from '@/core/records/orderRecord';
import { getUser } from '@/core/users/userDirectory';

export interface VendorMetrics {
  /** Pesos, like the five below. */
  metaMensual: number;
  /** What is still needed on each working day that is left. */
  metaDiaria: number;
  ventasMesAcumulado: number;
  ventasDiaAcumulado: number;
  sueldoBase: number;
  comisionEstimada: number;
  /** 0 to 100. */
  cumplimientoPct: number;
}

export interface IncentiveProgress {
  nombreIncentivo: string;
  /** Per cent of the monthly goal at which it is earned. */
  umbral: number;
  /** Pesos. */
  valor: number;
  /** Per cent; may be above 100. */
  progresoActual: number;
  estado: 'GANADO' | 'PENDIENTE';
}

export interface SellerMonthlyMetrics {
  metrics: VendorMetrics;
  incentives: IncentiveProgress[];
}

/** Noon, so that no change of clocks moves the day. */
const noonOf = (year: number, month: number, day: number) => new Date(year, month, day, 12);

/**
 * Both ends are included. The bounds are compared as text with the stored fecha. Asking the server
 * directly means that the read fails without a connection instead of answering from the local
 * cache.
 */
async function readOrders(sellerId: string, from: Date, to: Date): Promise<Partial<Pedido>[]> {
  const snapshot = await getDocsFromServer(
    query(
      collection(db, 'pedidos'),
      where('vendedorId', '==', sellerId),
      where('fecha', '>=', toISODateString(from)),
      where('fecha', '<=', toISODateString(to)),
    ),
  );
  return snapshot.docs.map((document) => document.data());
}

/**
 * A missing or unreadable total counts as 0, so that one bad order can't turn the whole sum into
 * NaN.
 */
const sumTotals = (orders: readonly Partial<Pedido>[]) =>
  orders.reduce((sum, order) => sum + (Number(order.total) || 0), 0);

export async function getSellerMonthlyMetrics(sellerId: string): Promise<SellerMonthlyMetrics> {
  const now = new Date();
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()];
  const today = toISODateString(noonOf(year, month, day));
  const monthStart = noonOf(year, month, 1);
  // Day 0 of the next month is the last day of this one; in December, month 12 rolls over into
  // January in the same way.
  const monthEnd = noonOf(year, month + 1, 0);

  const [user, orders] = await Promise.all([
    getUser(sellerId),
    readOrders(sellerId, monthStart, monthEnd),
  ]);
  const metaMensual = user?.data.meta_mensual || 0;
  const sold = orders.filter((order) => order.estado !== 'ANULADO');
  const ventasMesAcumulado = sumTotals(sold);
  const monthProgress = metaMensual > 0 ? (ventasMesAcumulado / metaMensual) * 100 : 0;

  // Today isn't counted as past. On the 1st there is no earlier day in the month, and day 0 would
  // fall in the month before.
  const daysPast = day === 1 ? 0 : countWorkingDays(monthStart, noonOf(year, month, day - 1));
  // At least 1, because it is a divisor. With 22 working days, 10 of them past, a goal of
  // 6,000,000 and 3,600,000 sold, 2,400,000 over 12 days gives a metaDiaria of 200,000.
  const daysLeft = Math.max(1, countWorkingDays(monthStart, monthEnd) - daysPast);
  const missing = Math.max(0, metaMensual - ventasMesAcumulado);

  const incentives = (user?.data.remuneracionRules ?? []).map(
    ({ nombre, umbral, valor }): IncentiveProgress => ({
      nombreIncentivo: nombre,
      umbral,
      valor,
      progresoActual: monthProgress,
      estado: monthProgress >= umbral ? 'GANADO' : 'PENDIENTE',
    }),
  );
  const earned = incentives.filter((incentive) => incentive.estado === 'GANADO');

  return {
    metrics: {
      metaMensual,
      metaDiaria: metaMensual > 0 ? Math.round(missing / daysLeft) : 0,
      ventasMesAcumulado,
      ventasDiaAcumulado: sumTotals(sold.filter((order) => order.fecha === today)),
      sueldoBase: user?.data.sueldo_base || 0,
      comisionEstimada: earned.reduce((sum, incentive) => sum + incentive.valor, 0),
      cumplimientoPct: Math.min(100, monthProgress),
    },
    incentives,
  };
}
