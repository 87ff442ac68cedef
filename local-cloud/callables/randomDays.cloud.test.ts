// Days of work in no order that anybody planned: people sell, send out, deliver, settle, buy and repay through the
// application's own services, and after each deed its figures are compared with a notebook. SEEDS=1-500 plays those.
import { setLogLevel } from 'firebase/firestore';
import { beforeAll, expect, test, vi } from 'vitest';
import { activateAccounting } from '@/accounting/services/accountingOperations';
import { accountingPaths } from '@/accounting/services/accountingPaths';
import { buildAccountingActivation } from '@/accounting/services/companyActivation';
import { getErrorText } from '@/core/messages/errorText';
import {
  addPerson,
  layOut,
  removeDocuments,
  signInAs,
  storedIn,
  type TestPerson,
} from '../testing/testProject';
import { CATALOGUE, type Company } from '../testing/trial/company';
import { DEEDS } from '../testing/trial/deeds';
import { throwDice } from '../testing/trial/dice';
import { Notebook } from '../testing/trial/notebook';
import { BOOKS, findDifferences } from '../testing/trial/storedFigures';

setLogLevel('silent');

type Who = keyof typeof DEEDS;
let people: Record<Who, TestPerson>;

/** One deed: who does it, and the seed of its chances. What it comes to depends on what was done before. */
interface Step {
  who: Who;
  seed: number;
}

const numbering = (prefijo: string) => ({
  numeraciones: [{ id: 'n', prefijo, siguienteNum: 1, numFinal: 999, activa: true }],
});

const RECORDS = [
  ...['pedidos', 'manifiestos_entrega', 'registros_entregas', 'gastos_generales'],
  ...['facturas_compra', 'pagos_proveedores', 'pagos_programados', 'inventoryLogs'],
  ...['registros_rastreo', 'auditoria_ediciones_factura', accountingPaths(BOOKS).comprobantes],
];

/** On its first day it has goods in the store, and nothing else has happened. */
async function openCompany(): Promise<Company> {
  for (const name of RECORDS) {
    await removeDocuments(...(await storedIn(name)).map(({ id }) => `${name}/${id}`));
  }
  const notebook = new Notebook();
  await layOut({
    'configuracion/maestroNumeraciones': numbering('FV-'),
    'configuracion/maestroNumeracionesManifiestos': numbering('MAN-'),
    ...Object.fromEntries(
      CATALOGUE.map((product) => [
        `productos/${product.sku}`,
        { ...product, stock_disponible: notebook.opening },
      ]),
    ),
    // By their last purchase the books know that these goods bear no VAT.
    'facturas_compra/FC-0': {
      fechaCreacion: '2020-01-01',
      lineas: CATALOGUE.map(({ sku, costo }) => ({
        ...{ sku, cantidad: 1, precioUnitario: costo, ivaPorcentaje: 0 },
      })),
    },
  });
  const { office, seller, deliverer } = people;
  return { notebook, office: office.id, seller: seller.id, deliverer: deliverer.id };
}

interface Failure {
  story: string[];
  faults: string[];
}

/** Null when all went well. */
async function play(steps: readonly Step[]): Promise<Failure | null> {
  const company = await openCompany();
  const story: string[] = [];
  let present: Who | undefined;
  for (const { who, seed } of steps) {
    if (who !== present) await signInAs(people[who]);
    present = who;
    const dice = throwDice(seed);
    const deed = dice.oneOf(DEEDS[who]);
    try {
      const told = await deed(company, dice);
      if (!told) continue;
      story.push(`${who}: ${told}`);
      const faults = await findDifferences(company);
      if (faults.length) return { story, faults };
    } catch (error) {
      return { story: [...story, `${who}: ${deed.name}`], faults: [getErrorText(error)] };
    }
  }
  return null;
}

/** Some days: the seller is out, the office sends the orders, the deliverer brings them, the office settles. */
function planDays(seed: number): Step[] {
  const dice = throwDice(seed);
  const shift = (who: Who, most: number) =>
    Array.from({ length: 1 + dice.upTo(most) }, () => ({ who, seed: dice.upTo(2 ** 31) }));
  return Array.from({ length: 3 }, () => [
    ...shift('seller', 3),
    ...shift('office', 6),
    ...shift('deliverer', 6),
    ...shift('office', 8),
  ]).flat();
}

/** Leaves out whatever the failure doesn't need. */
async function shorten(steps: Step[], failure: Failure): Promise<Failure> {
  let shortest = { steps, failure };
  for (
    let size = Math.ceil(steps.length / 2);
    size >= 1;
    size = size > 1 ? Math.ceil(size / 2) : 0
  ) {
    for (let start = 0; start < shortest.steps.length; ) {
      const fewer = shortest.steps.toSpliced(start, size);
      const again = await play(fewer);
      if (again) shortest = { steps: fewer, failure: again };
      else start += size;
    }
  }
  return shortest.failure;
}

beforeAll(async () => {
  people = {
    office: await addPerson(['admin:full_access']),
    seller: await addPerson(['pedidos:crear']),
    deliverer: await addPerson(['entregas:registrar']),
  };
  await layOut({ 'configuracion/ajustesApp': { settings: { companyNit: '901.234.567-8' } } });
  await signInAs(people.office);
  const { empresa, configuracion } = buildAccountingActivation({
    ...{
      nombreEmpresa: 'Prueba',
      nit: '901.234.567-8',
      marco: 'GRUPO_3',
      propietarioId: people.office.id,
    },
    ...{ fechaInicio: `${new Date().getFullYear() - 1}-01-01`, revisionContadorConfirmada: true },
  });
  await activateAccounting(empresa, configuracion);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});

const [first = 1, last = first] = (process.env.SEEDS ?? '1-4').split('-').map(Number);
const seeds = Array.from({ length: last - first + 1 }, (_, place) => first + place);

test.each(seeds)('Days of seed %i: every figure is as written down by hand', async (seed) => {
  const steps = planDays(seed);
  const failure = await play(steps);
  if (!failure) return;
  const { story, faults } = await shorten(steps, failure);
  expect.fail([...story, '', ...faults].join('\n'));
});
