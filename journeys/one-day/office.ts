import type { Page } from 'playwright';
import { expect } from 'playwright/test';
import type { Person } from '../kit/person';

// The handles that every step of the day uses.

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first();

export async function press({ page }: Person, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await button(page, name).click();
}

/** Fields by their labels. */
export async function fill({ page }: Person, fields: Record<string, string | number>) {
  for (const [label, value] of Object.entries(fields)) {
    await page.getByLabel(label).fill(String(value));
  }
}

/** An entry of the office's menu. */
export const open = (person: Person, screen: string) =>
  press(person, new RegExp(`^${screen}$`, 'i'));

/** A card of the reports, by the beginning of its name. */
export async function openReport(person: Person, report: string): Promise<void> {
  await open(person, 'Auditoría');
  await press(person, new RegExp(`^${report}.*\\.$`));
}

/** As the screens write an amount, with or without a blank after the sign. */
export const pesos = (amount: number): string => `$${amount.toLocaleString('es-CO')}`;

/** The screen's words on one line. */
const wordsOn = async (page: Page) =>
  (await page.locator('body').innerText()).replace(/\s+/g, ' ').replaceAll('$ ', '$');

/** Waits until the screen says each of the phrases, loads no more and shows nothing that was meant for a program. */
export async function expectToRead({ page }: Person, ...phrases: string[]): Promise<void> {
  await expect(async () => {
    const words = await wordsOn(page);
    // The blank keeps "$12" from passing for "$12.103".
    for (const phrase of phrases) expect(`${words} `).toContain(`${phrase} `);
    expect(words).not.toMatch(/Cargando|Calculando|Error (Sección|de Vista)/);
  }).toPass({ intervals: [100], timeout: 60_000 });
  expect(await wordsOn(page)).not.toMatch(
    /NaN|undefined|\bnull\b|Infinity|∞|Invalid|\[object|INVÁLIDO/,
  );
}

/** In the date picker that has no day yet. */
export async function chooseDay(person: Person, day: string): Promise<void> {
  await press(person, 'Fecha');
  await person.page.locator(`[data-day="${day}"] button`).click();
}
