import type { Route } from 'playwright/test';
import type { Person } from './person';

/** The server does the work and nobody hears of it. Browsers ask again by themselves when only the line breaks. */
export async function loseAnswerOnce(person: Person, call: string) {
  person.expectErrors(new RegExp(call));
  const loseAnswer = async (route: Route) => {
    await route.fetch();
    await route.abort();
  };
  await person.page.route(`**/${call}`, loseAnswer, { times: 1 });
}
