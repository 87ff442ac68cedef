/** Telephone numbers, negative amounts and a lone dash: they can call nothing. */
const PLAIN_NUMBER = /^[+-][\d\s().,-]*$/;

/** For a CSV field: an apostrophe before a text that a spreadsheet would run as a formula. */
export function defuseFormula(text: string): string {
  return /^\s*[=+@-]/.test(text) && !PLAIN_NUMBER.test(text) ? `'${text}` : text;
}
