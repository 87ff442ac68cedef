/*
 * Reads the office's screens and reports after the day's work and compares them with amounts that
 * the caller worked out by hand. A reader goes to its screen, then waits through expectToRead
 * until the expected words stand there, so none of them changes the company's data. Most begin at
 * the office's menu, but readWallets and readTrialBalance go on from the screen that the reader
 * before them left open, so their place in the calls matters.
 */
import { expect } from 'playwright/test';
import type { Person } from '../kit/person';
import { pressInBar } from '../kit/sellerDay';
import { ANA, BETO, CELIA, NO_SALE_REASON, SELLER, SUPERVISOR } from './cast';
import { expectToRead, open, openReport, pesos, press } from './office';

/** Pesos, by the words that stand before them on the screen. */
type Figures = Record<string, number>;

/**
 * Turns { 'Ventas Hoy': 335_580 } into the phrase "Ventas Hoy $335.580". Label and amount must
 * stand next to each other on the screen, so a right amount under another label doesn't pass.
 */
const expectFigures = (person: Person, figures: Figures) =>
  expectToRead(
    person,
    ...Object.entries(figures).map(([label, amount]) => `${label} ${pesos(amount)}`),
  );

/** A screen of the office's menu. */
export async function readScreen(laura: Person, screen: string, figures: Figures) {
  await open(laura, screen);
  await expectFigures(laura, figures);
  await laura.picture(screen);
}

/**
 * The amounts are unit costs with VAT: 2,000 and 8,000 from the purchase, plus 19 %, give 2,380
 * and 9,520. Another purchase cost in buyGoods changes these phrases too.
 */
export async function readStock(laura: Person, units: { rice: number; oil: number }) {
  await open(laura, 'Inventario');
  await expectToRead(
    laura,
    `Arroz Unidad $2.380 ${units.rice}`,
    `Aceite Unidad $9.520 ${units.oil}`,
  );
}

export async function readRun(laura: Person, figures: Figures) {
  await open(laura, 'Entregas');
  await press(laura, 'Historial');
  await expectFigures(laura, figures);
}

export async function readCommission(laura: Person, carlos: Person, figures: Figures) {
  await pressInBar(carlos.page, 'DSH');
  await press(carlos, 'COMISIONES', 'Avance Real');
  await expectFigures(carlos, figures);

  await open(laura, 'Incentivos');
  await laura.page.getByTitle('Simular Flujo de Caja').click();
  await press(laura, 'Avance Real');
  await expectFigures(laura, figures);
  // The next reader starts with the office's menu, so the simulation is closed first.
  await press(laura, 'Cerrar');
}

/** From the financial summary. */
export async function readWallets(laura: Person, figures: Figures) {
  await press(laura, /Saldos y movimientos/);
  await expectFigures(laura, figures);
  await laura.picture('wallets');
}

export async function readBooks(laura: Person, figures: Figures) {
  await open(laura, 'Contabilidad');
  await laura.page.getByTitle('Abrir Resumen').click();
  await expectToRead(laura, 'Borradores pendientes 0', 'Incidencias abiertas 0');
  await expectFigures(laura, figures);
}

/** In the books. Closing balances by account code: above 0 a debit, below 0 a credit. */
export async function readTrialBalance(laura: Person, balances: Figures) {
  const { page } = laura;
  // Debit and credit of one balance: 45,180 gives $45.180 and $0, and -614,000 gives $0 and
  // $614.000. An amount of 0 gives $0 on both sides.
  const sides = (amount: number) => [Math.max(0, amount), Math.max(0, -amount)].map(pesos);
  await page.getByTitle('Abrir Estados financieros').click();
  await press(laura, 'Balance de prueba');
  // allInnerTexts takes the rows that are there and doesn't wait, so the totals have to be on the
  // screen first.
  await expectToRead(laura, 'Totales');
  const rows = await page.locator('tbody tr').allInnerTexts();
  // The inner text of a row parts its cells by tabs. The blank after the sign goes, because pesos
  // writes none.
  const shown = rows.map((row) => row.replace(/\$\s/g, '$').split('\t'));
  // The first cell is the account code and the last two are the closing sides. Whole objects are
  // compared, so an account too many fails as much as a missing one, while the order of the rows
  // is free.
  expect(Object.fromEntries(shown.map((cells) => [cells[0], cells.slice(-2)]))).toEqual(
    Object.fromEntries(Object.entries(balances).map(([code, amount]) => [code, sides(amount)])),
  );
  await laura.picture('trial balance');
}

/** Units above 0 into the warehouse, below 0 out of it. */
export async function readAuditLog(
  laura: Person,
  movements: [invoice: string, sku: string, units: number][],
) {
  const { page } = laura;
  await openReport(laura, 'BITÁCORA');
  await press(laura, 'Gestiones');
  await expectToRead(laura, `${BETO} Parcial`);

  await press(laura, 'Movimientos');
  await page.getByTitle('Expandir día').click();
  for (const [tab, sign] of Object.entries({ Ingresos: 1, Salidas: -1 })) {
    const ofTab = movements.filter(([, , units]) => Math.sign(units) === sign);
    // The count is part of the button's exact name. With the day's seven movements the tabs must
    // say 3 Ingresos and 4 Salidas.
    await press(laura, `${ofTab.length} ${tab}`);
    for (const [invoice, sku, units] of ofTab) {
      // For REM-1, ARZ and -26 the pattern is "REM-1 ARZ.*\-26\b". The backslash keeps the plus
      // sign literal, and the word boundary keeps +3 from passing for +30.
      const moved = `${invoice} ${sku}.*\\${sign > 0 ? '+' : '-'}${Math.abs(units)}\\b`;
      await expect(page.getByRole('row', { name: new RegExp(moved) })).toBeVisible();
    }
    await laura.picture(tab);
  }
}

/**
 * The counts are fixed to this day: two sales in three visits make 67 %. Another visit or sale on
 * the street changes this phrase.
 */
export async function readFieldReports(laura: Person, sold: number) {
  await openReport(laura, 'RESÚMENES');
  await expectToRead(
    laura,
    `Venta ${pesos(sold)} Efectividad 67% Visitas 3/3 Ventas 2 No Ventas 1`,
  );
  await openReport(laura, 'NO VENTA');
  // This report takes every visit with a reason, so the merchandiser's is its second record.
  await expectToRead(laura, `${CELIA} ${SELLER.name} ${NO_SALE_REASON}`, 'Total Registros 2');
  await openReport(laura, 'DESARROLLO');
  await expectToRead(laura, `${SUPERVISOR.name} Auditoría PDV ${ANA} 100/100`);
}
