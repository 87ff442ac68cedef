/*
 * Runs the check on two made-up modules, a set of rules and a component that imports them. Each
 * row puts another body into the component and says whether exactly one finding, or none, must
 * come back.
 */
import { expect, test } from 'vitest';
import { clockReadings } from './clockReadings.mjs';

/**
 * The clock is reached in different ways: by a default value, through a second function inside a
 * callback, and in an async function, which the check doesn't count.
 */
const RULES = `
  export const todayText = (now = new Date()) => now.toISOString();
  const dueOn = (days) => addTo(Date.now(), days);
  export function isDue(payment) { return payment.days.some((day) => dueOn(day) > 0); }
  export const save = async () => todayText();`;

const COMPONENT = (body: string) => `
  import { isDue, save, todayText as today } from '@/rules';
  export function PaymentList({ payments, day }) {
    ${body}
  }`;

// todayText needs one argument to stay off the clock: today() gives none and is named, today(day)
// gives one and isn't.
test.each([
  ['a reading', 'return <p>{new Date().getDate()}</p>;', true],
  ['one several calls deep', 'return payments.filter((payment) => isDue(payment)).length;', true],
  ['a function that is handed on', 'return payments.filter(isDue).length;', true],
  ['its own function, called', 'const text = () => today(); return <p>{text()}</p>;', true],
  ['a default that is used', 'return <p>{today()}</p>;', true],
  ['a default that is not used', 'return <p>{today(day)}</p>;', false],
  ['a date made of another', 'return <p>{new Date(day).getDate()}</p>;', false],
  ['a handler', 'return <button onClick={() => save(today())} />;', false],
  ['an effect', 'useEffect(() => { save(Date.now()); }, []); return null;', false],
  ['a first value', 'const [first] = useState(() => today()); return first;', false],
  ['a component that opts out', "'use no memo'; return <p>{today()}</p>;", false],
])('while a component draws, %s is named: %s', (_, body, isNamed) => {
  // The keys must be paths from the root with their endings, since '@/rules' is looked up as
  // src/rules.ts.
  const sources = new Map([
    ['src/rules.ts', RULES],
    ['src/PaymentList.tsx', COMPONENT(body)],
  ]);
  expect(clockReadings(sources)).toEqual(
    isNamed ? [expect.stringMatching(/^src\/PaymentList.tsx:4: PaymentList reads a clock/)] : [],
  );
});
