import { normalizeStatusCode } from '@/core/text/foldText';

/** Far above the spellings that a company has; only spoilt data gets there. */
const MAX_TEXTS = 1000;

/** Gives `read(text)`, worked out once for each distinct text. For states: few texts, on very many records. */
export function rememberByText<R>(read: (text: string) => R): (value: unknown) => R {
  const readings = new Map<string, R>();
  return (value) => {
    const text = typeof value === 'string' ? value : String(value ?? '');
    let reading = readings.get(text);
    if (reading === undefined) {
      if (readings.size >= MAX_TEXTS) readings.clear();
      reading = read(text);
      readings.set(text, reading);
    }
    return reading;
  };
}

/** `normalizeStatusCode` for loops over orders: "Entregado parcial" gives "ENTREGADO_PARCIAL". */
export const statusCode = rememberByText(normalizeStatusCode);
