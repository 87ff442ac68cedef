/** Text under which SKUs are compared and looked up: trimmed, upper case; "" for a missing value. */
export function normalizeSkuKey(value: unknown): string {
  return String(value ?? '')
    .trim()
    .toUpperCase();
}
