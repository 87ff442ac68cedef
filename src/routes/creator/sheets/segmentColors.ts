/**
 * Gives each segment name a colour: the known names have a fixed one, and other names get one from
 * a small palette through a hash of their letters. The keys must be in upper case, since
 * `segmentColor` converts the name before it looks here.
 */
const SEGMENT_COLORS: Partial<Record<string, string>> = {
  TIENDA: '#3b82f6',
  DROGUERIA: '#10b981',
  MINIMERCADO: '#f59e0b',
  SUPERMERCADO: '#8b5cf6',
  AUTOSERVICIO: '#ec4899',
  RESTAURANTE: '#ef4444',
  FERRETERIA: '#b45309',
  CAFETERIA: '#6366f1',
  PANADERIA: '#f97316',
  MAYORISTA: '#0891b2',
  LICORERIA: '#be123c',
  DEPOSITO: '#0d9488',
  MISCELANEA: '#7c3aed',
  FARMACIA: '#059669',
  VETERINARIA: '#4f46e5',
  PAPELERIA: '#c026d3',
  CIGARRERIA: '#dc2626',
  GRANERO: '#65a30d',
  FRUVER: '#16a34a',
  CARNICERIA: '#e11d48',
  'SIN SEGMENTO': '#94a3b8',
};

/**
 * Changing the length or order gives many unlisted segments another colour.
 */
const OTHER_COLORS = [
  '#0ea5e9',
  '#d946ef',
  '#84cc16',
  '#14b8a6',
  '#f43f5e',
  '#a855f7',
  '#fb923c',
  '#06b6d4',
  '#e879f9',
  '#facc15',
] as const;

/** The same name always has the same colour. */
export function segmentColor(name: string): string {
  // Makes "Tienda" and "TIENDA" share one colour, in the table as well as in the hash.
  const key = name.toUpperCase();
  // Only the shift wraps at 32 bits, the sum doesn't.
  const hash = key.split('').reduce((sum, unit) => unit.charCodeAt(0) + (sum << 5) - sum, 0);
  // The shift can make the hash negative, hence `Math.abs`. For "A" the hash is 65, and 65 % 10
  // picks entry 5, '#a855f7'.
  return (
    SEGMENT_COLORS[key] ?? OTHER_COLORS[Math.abs(hash) % OTHER_COLORS.length] ?? OTHER_COLORS[0]
  );
}
