/** True for true, 1, "1", "true" and "TRUE". The sales screen takes the boolean alone and doesn't use it. */
export function isKpiFlagSet(flag: unknown): boolean {
  return flag === true || flag === 1 || flag === '1' || flag === 'true' || flag === 'TRUE';
}
