import type { Page } from 'playwright';

/** Print dialogs open no window here: what would be printed is kept instead. */
export async function keepPrints(page: Page): Promise<() => Promise<string[]>> {
  await page.addInitScript(() => {
    const top = window.top as Window & { printed?: string[] };
    window.print = () => {
      top.printed = [...(top.printed ?? []), document.documentElement.outerHTML];
    };
  });
  return () => page.evaluate(() => (window as Window & { printed?: string[] }).printed ?? []);
}
