/** The choice that filters nothing out. */
export const ALL_CHOICE = 'TODOS';

/** A choice is 'TODOS', one name, or names joined by ','. 'TODOS' and '' give []. */
export function splitFilterChoice(choice: string): string[] {
  return choice && choice !== ALL_CHOICE ? choice.split(',') : [];
}

export const joinFilterChoice = (names: readonly string[]): string => names.join(',') || ALL_CHOICE;
