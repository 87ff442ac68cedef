import { journey } from './kit/journey';
import * as backOffice from './one-day/backOffice';
import { DELIVERER, MERCHANDISER, SELLER, SUPERVISOR } from './one-day/cast';
import { lookThroughEmptyOffice, signInToEmptyPhone } from './one-day/emptyScreens';
import * as evening from './one-day/evening';
import * as founding from './one-day/founding';
import * as planning from './one-day/planning';
import * as street from './one-day/street';

// The day, worked out by hand. Pesos; prices and costs include 19 % of VAT, which only the books take out.
//
//             cost (without VAT)   price (without VAT)   bought   Ana            Beto
//   Arroz     2,380 (2,000)         3,570 (3,000)        100      24 + 2 free    20
//   Aceite    9,520 (8,000)        11,900 (10,000)        50       5             10, of which 7 arrive

const PURCHASE = 714_000; // 100 × 2,380 + 50 × 9,520
const ANAS_ORDER = 145_180; // 24 × 3,570 + 5 × 11,900, paid by transfer
const BETOS_ORDER = 190_400; // 20 × 3,570 + 10 × 11,900
const NOT_DELIVERED = 35_700; // 3 × 11,900; they cost 28,560
const BETO_PAYS = 154_700; // in cash
const INVOICED = 335_580; // 145,180 + 190,400
const COLLECTED = 299_880; // 145,180 + 154,700
const COST_OF_INVOICED = 252_280; // 46 × 2,380 + 15 × 9,520
const COST_OF_KEPT = 223_720; // 252,280 − 28,560
const STOCK = { rice: 54, oil: 38 }; // 100 − 26 − 20 and 50 − 5 − 10 + 3

const DELIVERERS_PAY = 20_497; // 10,000 + 2.5 % of 299,880 + 2 shops × 1,500
const STATIONERY = 15_000;
const EXPENSES = 35_497; // both from the till
const PAID_TO_SUPPLIER = 100_000; // from the bank

// An invoice keeps its total after a partial delivery, and only the run, the books, the cash flow and the wallets read
// what arrived. So indicators, commission and profit count the three bottles as sold.
const COMMISSION = 16_779; // 5 % of 335,580; 1,785 of it on the three bottles
const NET_PROFIT = 47_803; // 335,580 − 252,280 − 35,497
const PROFIT_ON_COLLECTED = 76_160; // 299,880 − 223,720: 7,140 below the gross profit of 83,300
const BREAK_EVEN = 139_769; // 35,497 ÷ (76,160 ÷ 299,880)
const WALLET_FOR_SUPPLIERS = 123_720; // 223,720 − 100,000
const WALLET_FOR_EXPENSES = 40_663; // 76,160 − 35,497
const TILL_AND_BANK = 164_383; // the two wallets together

// 19,300 below the net profit: 7,140 of margin on the three bottles, and 12,160 of VAT in the remaining 76,160.
const RESULT_IN_THE_BOOKS = 28_503; // 252,000 − 188,000 − 35,497

/** Above 0 a debit, below 0 a credit; each side adds up to 913,880. */
const BALANCES = {
  1105: 119_203, // till: 154,700 − 35,497
  1110: 45_180, // bank: 145,180 − 100,000
  1305: 0, // clients owe nothing
  1435: 412_000, // goods, as in the warehouse: 54 × 2,000 + 38 × 8,000
  2205: -614_000, // supplier: 714,000 − 100,000
  240810: 114_000, // VAT of the purchase
  240899: -47_880, // VAT of the sales
  4135: -252_000, // sales: 44 × 3,000 + 12 × 10,000
  6135: 188_000, // their cost: 46 × 2,000 + 12 × 8,000
  519530: STATIONERY,
  51355002: DELIVERERS_PAY,
};

/** The purchase and its payment, two sales and their collections, two expenses. */
const VOUCHERS = 8;

journey('One day of the company comes out to the peso', async ({ company, arrive }) => {
  journey.setTimeout(15 * 60_000);
  company.role('administrador', ['admin:full_access']);
  const { name, password } = company.user({
    id: 'laura',
    name: 'Laura Gómez',
    roleId: 'administrador',
  });
  const laura = await arrive('desk');
  const carlos = await arrive('phone');
  const paula = await arrive('phone');
  const sofia = await arrive('phone');
  const jorge = await arrive('phone');

  await journey.step('The company is set up', async () => {
    await laura.goTo();
    await laura.signIn('Administrativo', name, password);
    await lookThroughEmptyOffice(laura);
    await founding.createRoles(laura, [SELLER, MERCHANDISER, SUPERVISOR, DELIVERER]);
    await founding.createUsers(laura, [SELLER, MERCHANDISER, SUPERVISOR, DELIVERER]);
    const enterSettings = async () => {
      await founding.enterTheCompany(laura);
      await founding.enterNumberings(laura);
      await founding.enterPriceList(laura);
      await founding.enterNoSaleReason(laura);
      await founding.enterDeliveryPay(laura);
      await founding.enterSellersPay(laura);
      await founding.designSalesCard(laura);
      await founding.activateTheBooks(laura);
    };
    // The phones begin their day in a company without price lists.
    await Promise.all([
      enterSettings(),
      signInToEmptyPhone(carlos, SELLER),
      signInToEmptyPhone(paula, MERCHANDISER),
      signInToEmptyPhone(sofia, SUPERVISOR),
      signInToEmptyPhone(jorge, DELIVERER),
    ]);
    await founding.importProducts(laura);
    await founding.importClients(laura);
    await founding.buyGoods(laura, PURCHASE);
  });

  await journey.step('The day is planned', async () => {
    await planning.drawZone(laura);
    await planning.publishRoute(laura);
    await planning.createOffer(laura);
    await planning.assignVisit(laura);
  });

  await journey.step('The street sells', async () => {
    const workTheRoute = async () => {
      await street.sellWithTheOffer(carlos, ANAS_ORDER);
      await street.sellWithoutSignal(carlos, BETOS_ORDER);
      await street.sendTheWaitingOrder(carlos);
      await street.recordNoSale(carlos);
    };
    await Promise.all([workTheRoute(), street.completeVisit(paula), street.auditShop(sofia)]);
  });

  await journey.step('The goods go out and the money comes in', async () => {
    await backOffice.dispatch(laura);
    await street.deliverInFull(jorge, ANAS_ORDER);
    await street.deliverInPart(jorge, BETO_PAYS);
    await street.closeTheDay(jorge);
    await backOffice.settleIncident(laura);
    await backOffice.paySupplier(laura, PAID_TO_SUPPLIER);
    await backOffice.bookExpense(laura, STATIONERY);
    await backOffice.postDrafts(laura, VOUCHERS);
  });

  await journey.step('Every screen tells the same day', async () => {
    await evening.readStock(laura, STOCK);
    await evening.readScreen(laura, 'Inicio', { 'Ventas Mes': INVOICED, 'Ventas Hoy': INVOICED });
    await evening.readScreen(laura, 'KPI', { GLOBAL: INVOICED, 'Meta:': 1_000_000 });
    await evening.readScreen(laura, 'Ventas', { 'Ventas de Junio': INVOICED });
    await evening.readCommission(laura, carlos, {
      'Ventas Aprobadas': INVOICED,
      'Comisiones Totales': COMMISSION,
    });
    await evening.readRun(laura, {
      Recaudo: COLLECTED,
      Parciales: NOT_DELIVERED,
      'Pago Entregador': DELIVERERS_PAY,
    });
    await evening.readScreen(laura, 'Gastos Generales', { 'Total Egresos (Gastos)': EXPENSES });
    await evening.readScreen(laura, 'Flujo Caja', {
      'Recaudo Real': COLLECTED,
      'Costo Mercancía': COST_OF_KEPT,
      'Utilidad Bruta': PROFIT_ON_COLLECTED,
    });
    await evening.readScreen(laura, 'Análisis financiero', {
      'Ventas Totales': INVOICED,
      'Costo de Ventas (COGS)': COST_OF_INVOICED,
      'Gastos Operacionales': EXPENSES,
      'Utilidad Neta': NET_PROFIT,
      'Meta de Venta': BREAK_EVEN,
    });
    await evening.readWallets(laura, {
      'Disponible para proveedores': WALLET_FOR_SUPPLIERS,
      'Disponible para gastos': WALLET_FOR_EXPENSES,
    });
    await evening.readBooks(laura, {
      'Caja y bancos': TILL_AND_BANK,
      'Resultado del periodo': RESULT_IN_THE_BOOKS,
    });
    await evening.readTrialBalance(laura, BALANCES);
    await evening.readAuditLog(laura, [
      ['F-77', 'ARZ', 100],
      ['F-77', 'ACE', 50],
      ['REM-1', 'ARZ', -26],
      ['REM-1', 'ACE', -5],
      ['REM-2', 'ARZ', -20],
      ['REM-2', 'ACE', -10],
      ['REM-2', 'ACE', 3],
    ]);
    await evening.readFieldReports(laura, INVOICED);
  });
});
