/** For an account without a colour that can be read. */
export const NEUTRAL_ACCOUNT_COLOR = '#64748b';

/** Colours of well-known account codes. */
export const EXPENSE_ACCOUNT_COLORS: Readonly<Record<string, string>> = {
  '5305': '#0369a1',
  '5395': '#475569',
  '6135': '#b45309',
  '510506': '#159f87',
  '510521': '#65a30d',
  '511095': '#0e7490',
  '511595': '#db2777',
  '512010': '#6366f1',
  '513520': '#0891b2',
  '513525': '#0284c7',
  '513530': '#f59e0b',
  '513535': '#2563eb',
  '513555': '#f97316',
  '513560': '#7c3aed',
  '513595': '#e76f51',
  '514595': '#0d9488',
  '519525': '#16a34a',
  '519530': '#8b5cf6',
  '519535': '#dc2626',
  '519540': '#6474c4',
  '519585': '#9333ea',
  '519595': '#64748b',
  '51355001': '#0f766e',
  '51355002': '#ca8a04',
  '51355003': '#64748b',
};

/** 14 colours for the other codes. */
const EXPENSE_ACCOUNT_PALETTE: readonly string[] = [
  ...['#2a9d8f', '#6366f1', '#e07a5f', '#0891b2', '#d4813b', '#8b5cf6', '#c2185b'],
  ...['#5b72a8', '#7c8a3e', '#b85450', '#9c6fb0', '#d97706', '#64748b', '#0e7490'],
];

/** Always the same colour for one code. */
export function hashAccountColor(code: string): string {
  let hash = 0;
  for (let place = 0; place < code.length; place++) {
    hash = (hash * 31 + code.charCodeAt(place)) >>> 0;
  }
  return EXPENSE_ACCOUNT_PALETTE[hash % EXPENSE_ACCOUNT_PALETTE.length] ?? NEUTRAL_ACCOUNT_COLOR;
}

export const isHexColor = (text: string): boolean => /^#[\da-f]{6}$/i.test(text);

function hexToRgba(color: string, alpha = 0.12): string {
  const hex = isHexColor(color.trim()) ? color.trim() : NEUTRAL_ACCOUNT_COLOR;
  const channels = [1, 3, 5].map((start) => Number.parseInt(hex.slice(start, start + 2), 16));
  return `rgba(${channels.join(', ')}, ${alpha})`;
}

/** Words in an account's colour on its tint; a shade deeper, so that amber can be read too. */
export function accountColorStyle(color: string = NEUTRAL_ACCOUNT_COLOR) {
  return {
    color: `color-mix(in srgb, ${color} 70%, var(--ink))`,
    // Over white, whatever it stands on.
    background: `linear-gradient(${hexToRgba(color)} 0 0) var(--card)`,
  };
}
