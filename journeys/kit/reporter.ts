import { stripVTControlCharacters } from 'node:util';
import type { FullResult, Reporter, TestCase, TestResult } from 'playwright/types/testReporter';

/** Colours are for terminals. */
const plain = (text: string) => (process.stdout.isTTY ? text : stripVTControlCharacters(text));

/** One line a journey, its faults below it, and at the end how many there were. */
export default class JourneyReporter implements Reporter {
  #passed = 0;
  #failed = 0;
  readonly #neededSecondTry: string[] = [];

  onTestEnd(journey: TestCase, result: TestResult): void {
    // The run was given up, and says so itself.
    if (result.status === 'skipped' || result.status === 'interrupted') return;
    const seconds = (result.duration / 1000).toFixed(1);
    if (result.status === 'passed') {
      this.#passed++;
      if (result.retry) this.#neededSecondTry.push(journey.title);
      console.log(`  ✓ ${journey.title} (${seconds} s)`);
      return;
    }
    const hasAnotherTry = result.retry < journey.retries;
    if (!hasAnotherTry) this.#failed++;
    console.log(`  ✗ ${journey.title} (${seconds} s)${hasAnotherTry ? ', once more' : ''}`);
    for (const { stack, message, value, snippet } of result.errors) {
      console.log(plain([stack ?? message ?? value, snippet].filter(Boolean).join('\n')));
    }
  }

  onError({ stack, message, value }: { stack?: string; message?: string; value?: string }): void {
    this.#failed++;
    console.log(stack ?? message ?? value);
  }

  onStdOut(text: string | Buffer): void {
    process.stdout.write(text);
  }

  onStdErr(text: string | Buffer): void {
    process.stderr.write(text);
  }

  onEnd(_result: FullResult): void {
    if (this.#neededSecondTry.length) {
      console.log('\nPassed only at the second try (see "results/TITLE first try"):');
      for (const title of this.#neededSecondTry) console.log(`  ${title}`);
    }
    console.log(`\n${this.#passed} passed, ${this.#failed} failed`);
  }

  printsToStdio(): boolean {
    return true;
  }
}
