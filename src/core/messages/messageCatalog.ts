import { BUILT_IN_MESSAGES } from '@/core/messages/builtInMessages';

/** Message key to text; "{0}", "{1}" … stand for the arguments. */
export type AppMessages = Record<string, string>;

const MESSAGE_KEY = /^[\p{Lu}\d_]+$/u;

let activeMessages: ReadonlyMap<string, unknown> = new Map(Object.entries(BUILT_IN_MESSAGES));

/** A copy of the built-in texts. */
export function getDefaultMessages(): AppMessages {
  return { ...BUILT_IN_MESSAGES };
}

/** The company's texts over the built-in ones; earlier overrides are dropped. */
export function applyMessageOverrides(overrides: AppMessages): void {
  activeMessages = new Map(Object.entries({ ...BUILT_IN_MESSAGES, ...overrides }));
}

/**
 * Text of a key with its arguments filled in; a key without a text gives the key itself, "_" as blanks.
 * Any other text stays as it is.
 */
export function resolveMessage(keyOrText: string, args: readonly unknown[] = []): string {
  const text = activeMessages.get(keyOrText);
  if (text && typeof text === 'string') {
    return text.replace(/\{(\d+)\}/g, (placeholder, index) => {
      const argument = args[Number(index)];
      return argument === undefined ? placeholder : String(argument ?? '');
    });
  }
  const plainText = String(keyOrText ?? '');
  return MESSAGE_KEY.test(plainText) ? plainText.replaceAll('_', ' ') : plainText;
}
