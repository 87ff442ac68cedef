import type { Page } from 'playwright';

/** The longest pause of a seller's page, in milliseconds, while the index is built again. */
export async function measureSellerIndex(
  page: Page,
): Promise<{ inWorker: number; onPage: number }> {
  await page.goto('/journeys/pages/?page=SellerIndex');
  await page.getByText('pedidos indexados').waitFor();
  // The lists are stored when nobody does anything, and that is not the index's work.
  await page.waitForTimeout(20_000);

  const measure = async (name: string, ending: string) => {
    await page.getByRole('button', { name, exact: true }).click();
    return Number.parseFloat(await page.getByText(ending).innerText());
  };
  return {
    inWorker: await measure('rebuild', 'ms in the worker'),
    onPage: await measure('buildHere', 'ms on the page'),
  };
}
