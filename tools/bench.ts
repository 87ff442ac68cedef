// npm run bench: the large company in a real browser. Each figure stands beside a plain measure of the same work in the
// same run, so that machines can be compared.
//
//   npm run bench -- crm      the rows whose name holds all the words
//   npm run bench -- goal     the rows that have a goal
//   PROFILE=1 npm run bench   also a processor profile of each row, in results/bench/; the code is then not minified
import { mkdirSync } from 'node:fs';
import { BOOKS_ROWS } from './bench/booksWork';
import { CODE_ROWS } from './bench/codeSizes';
import { FIELD_ROWS } from './bench/fieldWork';
import { INDICATOR_ROWS } from './bench/indicatorWork';
import { OFFICE_ROWS } from './bench/officeWork';
import { PURCHASE_ROWS } from './bench/purchaseWork';
import { describeFigure, type Row, TABLE_HEAD } from './bench/row';
import { SEARCH_ROWS } from './bench/searches';
import { RESULTS, Stage } from './bench/stage';
import { START_ROWS } from './bench/starts';

const ROWS: Row[] = [
  ...CODE_ROWS,
  ...START_ROWS,
  ...INDICATOR_ROWS,
  ...SEARCH_ROWS,
  ...FIELD_ROWS,
  ...OFFICE_ROWS,
  ...BOOKS_ROWS,
  ...PURCHASE_ROWS,
];

const words = process.argv.slice(2).map((word) => word.toLowerCase());
const chosen = ROWS.filter(({ what, goal }) =>
  words.every((word) => `${what} ${goal ? 'goal' : ''}`.toLowerCase().includes(word)),
);
if (!chosen.length) {
  console.error(['No row has these words. There are:', ...ROWS.map(({ what }) => what)].join('\n'));
  process.exit(1);
}

mkdirSync(RESULTS, { recursive: true });
console.log('Building the application and laying out the large company…');
const stage = await Stage.setUp();
console.log(TABLE_HEAD);
for (const row of chosen) {
  stage.row = row.what;
  try {
    console.log(describeFigure(row, await row.measure(stage)));
  } catch (error) {
    process.exitCode = 1;
    const reason = String(error).split('\n').slice(0, 3).join(' ');
    console.log(`${row.what}: FAILED, see its picture in ${RESULTS}. ${reason}`);
    await stage.takePicture();
  }
  await stage.closeTabs();
}
await stage.takeDown();
