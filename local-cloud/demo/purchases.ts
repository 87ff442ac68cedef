/*
 * Works out supplier invoices and their payments backwards from the orders, so that what was
 * bought fits both what was sold and what is on the shelf now. Units sold per product are counted
 * first; then, for each supplier's purchase days, the quantities are fixed from the newest day
 * back. Each day with goods becomes an invoice with prices, VAT, a state and, if something was
 * paid, a payment. At the end the newest invoice with a certain product serves as the model for
 * one more that is still awaited. Random draws share one seeded source, so their order matters.
 */
import type {
  FacturaCompra,
  PagoProveedor,
  PurchaseInvoiceState,
  PurchaseLine,
} from '@/core/records/purchaseRecords';
import { costAt } from './deliveries';
import { drawKey, seededChance } from './material/chance';
import type { DemoOrder } from './orders';
import { vatRates } from './vat';
import { type DemoWorld, personName, presentStock, takeInTurn } from './world';

/**
 * User id entered as creator on the invoices and payments; its display name is looked up with
 * personName.
 */
const BUYER = 'laura-gomez';

/** Units sold of each product by days ago. */
function unitsSold(
  orders: readonly DemoOrder[],
): Map<string, { daysAgo: number; units: number }[]> {
  const sold = new Map<string, { daysAgo: number; units: number }[]>();
  for (const { order, daysAgo } of orders) {
    if (order.estado === 'ANULADO') continue;
    for (const { sku, qty = 0, componentes, precio } of order.items) {
      // Returned goods have a negative price and don't count as sold. Free units and exchanges at
      // price 0 do count, since they left the shelf too.
      if (precio < 0) continue;
      // A bundle counts as its components, not under its own SKU: 3 bundles with 2 of a part add 6
      // units of that part. Other lines count as one part of themselves.
      for (const part of componentes ?? [{ sku, qty: 1 }]) {
        const entries = sold.get(part.sku) ?? [];
        // The array is stored once and then filled in place.
        if (entries.length === 0) sold.set(part.sku, entries);
        entries.push({ daysAgo, units: qty * (part.qty ?? 0) });
      }
    }
  }
  return sold;
}

/** The share of a product's stock, right after a delivery, that the delivery may have brought. */
const FRESH_SHARE = 0.75;

/**
 * Units bought of a product on each of the days, the newest first. A purchase replaces what was sold since the one
 * before; what would leave the shelf below zero before it, counted back from the present stock, was bought earlier.
 */
function unitsBought(
  { stock, batch }: { stock: number; batch: number },
  sales: readonly { daysAgo: number; units: number }[],
  days: readonly number[],
  everyDays: number,
): number[] {
  // Counts sales after the given day; those of the day itself are left out.
  const soldSince = (day: number) =>
    sales.reduce((sum, { daysAgo, units }) => (daysAgo < day ? sum + units : sum), 0);
  // Running sum over the newer purchases, which is why the days must come newest first.
  let boughtLater = 0;
  return days.map((day) => {
    // Stock right after this delivery: the present stock plus what was sold since, less what later
    // purchases brought.
    const onShelf = stock + soldSince(day) - boughtLater;
    // Sales between the newest purchase and the one before this, less what is already bought. With
    // days 5 and 12, a batch of 12 and a stock of 10, let 20 units be sold since day 5, 50 in the
    // week before and 40 in the week before that. Day 5 wants 50, but its shelf of 30 allows one
    // batch, 12 units. Day 12 then wants 110 - 20 - 12 = 78, which includes the 38 still lacking,
    // and its shelf of 68 allows four batches, 48 units.
    const wanted = soldSince(day + everyDays) - soldSince(days[0] ?? 0) - boughtLater;
    const batches = Math.min(
      Math.ceil(wanted / batch),
      Math.floor((onShelf * FRESH_SHARE) / batch),
    );
    // Earlier rounding up to full batches can make the wanted amount negative; nothing is bought
    // then.
    const units = Math.max(0, batches) * batch;
    boughtLater += units;
    return units;
  });
}

/** Yesterday's repeat of an invoice, numbered after the supplier's `newest`: neither received nor paid. */
function layOutAwaitedPurchase(
  { calendar, records }: DemoWorld,
  model: FacturaCompra,
  newest: string,
): void {
  const createdAt = calendar.moment(calendar.day(-1), '16:20');
  // Copies supplier, lines and total from the model and resets whatever concerns receipt and
  // payment. The number goes up by 37, the same step as between the supplier's other invoices: a
  // number ending in 1037 is followed by 1074.
  const invoice: FacturaCompra = {
    ...model,
    id: `FC-${createdAt.getTime()}`,
    numeroFactura: newest.replace(/\d+$/, (number) => String(Number(number) + 37)),
    fechaCreacion: calendar.day(-1),
    fechaVencimiento: calendar.day(29),
    estado: 'PENDIENTE',
    montoPagado: 0,
    saldoPendiente: model.total,
    fechaUltimoAbono: '',
    mercanciaRecibida: false,
    fechaRecepcion: '',
    createdAt,
    updatedAt: createdAt,
    guardadoAt: createdAt,
  };
  records.set(`facturas_compra/${invoice.id}`, invoice);
}

/** Stores the supplier invoices and gives them, the newest first. */
export function layOutPurchases(world: DemoWorld, orders: readonly DemoOrder[]): FacturaCompra[] {
  const { calendar, files } = world;
  const { purchases, demand } = files;
  const chance = seededChance(61);
  const sold = unitsSold(orders);
  const lineNote = takeInTurn(purchases.lineNotes);
  const paymentNote = takeInTurn(purchases.paymentNotes);
  const ivaOf = vatRates(files);

  const invoices: FacturaCompra[] = [];
  for (const plan of purchases.suppliers) {
    const supplier = files.suppliers.find(({ codigo }) => codigo === plan.supplier);
    if (!supplier) continue;
    // Purchase days from the newest back: a last purchase 5 days ago repeated every 7 days gives
    // 5, 12, 19 and so on, as far as the orders reach.
    const days: number[] = [];
    for (let day = plan.lastDaysAgo; day <= demand.orders.days; day += plan.everyDays)
      days.push(day);
    // Worked out for the whole series before the first invoice, since each quantity depends on the
    // newer ones.
    const bought = new Map(
      plan.skus.map((sku) => {
        const batch = world.products.get(sku)?.min_pedido ?? 1;
        const shelf = { stock: presentStock(world, sku), batch };
        return [sku, unitsBought(shelf, sold.get(sku) ?? [], days, plan.everyDays)];
      }),
    );
    for (const [index, daysAgo] of days.entries()) {
      const lineas = plan.skus.flatMap((sku): PurchaseLine[] => {
        const cantidad = bought.get(sku)?.[index];
        const product = world.products.get(sku);
        // Products without units on this day get no line.
        if (!cantidad || !product) return [];
        const iva = ivaOf.get(sku) ?? 19;
        const discount = Number(drawKey(purchases.discounts, chance));
        // The newest purchase of a product agrees with its cost.
        const isNewest = index === bought.get(sku)?.findIndex((units) => units > 0);
        // Older costs vary by up to costSpread per cent either way: with a spread of 4, a draw of
        // 0.75 gives +2 %.
        const spread = isNewest ? 0 : ((chance() * 2 - 1) * purchases.costSpread) / 100;
        const unitCost = costAt(world, sku, isNewest ? 0 : daysAgo) * (1 + spread);
        // The cost includes VAT and is net of the discount, so both are worked back out. A cost of
        // 11900 at 19 % VAT gives 10000 without a discount and about 10526.3158 with one of 5 %.
        const precioUnitario = unitCost / (1 + iva / 100) / (1 - discount / 100);
        return [
          {
            id: `linea-${sku}`,
            sku,
            descripcion: product.nombre,
            precioUnitario: Math.round(precioUnitario * 10000) / 10000,
            ivaPorcentaje: iva,
            descuentoPorcentaje: discount,
            cantidad,
            observaciones: chance() < 0.03 ? lineNote() : '',
            encontrado: true,
          },
        ];
      });
      // A day on which nothing was bought leaves no invoice, but its place in the numbering stays
      // empty.
      if (lineas.length === 0) continue;

      // Puts discount and VAT back onto the unit prices and rounds once, at the end: 10 units at
      // 10526.3158 with 5 % off and 19 % VAT come to 119000.
      const total = Math.round(
        lineas.reduce(
          (sum, line) =>
            sum +
            (line.precioUnitario ?? 0) *
              (line.cantidad ?? 0) *
              (1 - (line.descuentoPorcentaje ?? 0) / 100) *
              (1 + (line.ivaPorcentaje ?? 0) / 100),
          0,
        ),
      );
      const weights = purchases.states.find(({ untilDay }) => untilDay >= daysAgo)?.weights ?? {};
      const estado = (drawKey(weights as Record<string, number>, chance) ||
        'PAGADO') as PurchaseInvoiceState;
      const paid = { PAGADO: total, PARCIAL: Math.round(total / 2), PENDIENTE: 0, ANULADO: 0 }[
        estado
      ];
      // Paid on the day the credit ends, or today if that still lies ahead. With 30 days of
      // credit, an invoice from 45 days ago was paid 15 days ago.
      const paidDay = calendar.day(-Math.max(0, daysAgo - (supplier.dias_credito ?? 0)));
      const createdAt = calendar.moment(calendar.day(-daysAgo), '10:15');
      const updatedAt = paid > 0 ? calendar.moment(paidDay, '07:45') : createdAt;
      // Suppliers may share a purchase day and thus the same 10:15 timestamp; the number of
      // invoices so far keeps their ids apart.
      const id = `FC-${createdAt.getTime() + invoices.length}`;
      // The oldest planned purchase bears firstNumber and each newer one 37 more, so of four the
      // newest bears firstNumber + 111.
      const invoice: FacturaCompra = {
        id,
        proveedorContactoId: supplier.codigo,
        proveedor: supplier.nombre,
        identificacionProveedor: supplier.nit ?? '',
        telefonoProveedor: supplier.celular ?? '',
        fechaCreacion: calendar.day(-daysAgo),
        fechaVencimiento: calendar.day((supplier.dias_credito ?? 0) - daysAgo),
        numeroFactura: `${plan.invoicePrefix}-${plan.firstNumber + (days.length - 1 - index) * 37}`,
        numeroRemision: '',
        tipoPago: plan.tipoPago,
        lineas,
        total,
        estado,
        montoPagado: paid,
        saldoPendiente: estado === 'ANULADO' ? 0 : total - paid,
        fechaUltimoAbono: paid > 0 ? paidDay : '',
        mercanciaRecibida: estado !== 'ANULADO',
        fechaRecepcion: estado === 'ANULADO' ? '' : createdAt.toISOString(),
        creadoPor: personName(world, BUYER),
        creadoPorId: BUYER,
        creadoPorNombre: personName(world, BUYER),
        updatedBy: personName(world, BUYER),
        updatedById: BUYER,
        createdAt,
        updatedAt,
        guardadoAt: createdAt,
      };
      invoices.push(invoice);
      // An invoice holds its id also as a field.
      world.records.set(`facturas_compra/${id}`, invoice);
      // Pending and voided invoices have no payment record.
      if (paid === 0) continue;
      const payment: PagoProveedor = {
        id: `pago-${id}`,
        facturaCompraId: id,
        monto: paid,
        fecha: updatedAt,
        observacion: paymentNote(),
        creadoPorId: BUYER,
        creadoPorNombre: personName(world, BUYER),
        wallet: 'COSTOS',
        createdAt: updatedAt,
        updatedAt,
      };
      world.records.put('pagos_proveedores', payment);
    }
  }
  // The searches below rely on newest first, since they take the first match.
  invoices.sort((a, b) => b.fechaCreacion.localeCompare(a.fechaCreacion));
  const model = invoices.find(({ lineas }) => lineas.some(({ sku }) => sku === 'MAS-007'));
  const newest = invoices.find(({ proveedor }) => proveedor === model?.proveedor);
  // The awaited invoice is stored but isn't part of the returned list.
  if (model && newest) layOutAwaitedPurchase(world, model, newest.numeroFactura);
  return invoices;
}
