import buttons from './buttons.css?inline';
import cardsAndLists from './cardsAndLists.css?inline';
import dialogs from './dialogs.css?inline';
import elements from './elements.css?inline';
import fields from './fields.css?inline';
import headersAndTabs from './headersAndTabs.css?inline';
import indicators from './indicators.css?inline';
import layout from './layout.css?inline';
import states from './states.css?inline';
import tables from './tables.css?inline';
import text from './text.css?inline';
import tokens from './tokens.css?inline';
import waiting from './waiting.css?inline';

/** The tokens come first: their file also fixes the order of the layers. */
const sheet = [
  tokens,
  elements,
  fields,
  buttons,
  cardsAndLists,
  text,
  waiting,
  states,
  tables,
  dialogs,
  headersAndTabs,
  indicators,
  layout,
].join('\n');

/**
 * The style sheet of the signed-in client and the login screen; the App's first child.
 * It is no linked file, so that pages with styles of their own stay free of it.
 */
export function GlobalStyles() {
  return <style>{sheet}</style>;
}
