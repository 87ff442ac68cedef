const within = (value: number, least: number, most: number) =>
  Math.min(most, Math.max(least, value));

/** Fixed position of the list, in pixels: below its field, or above where little room is left and more lies there. */
export function placeProductSuggestions(
  field: { left: number; top: number; bottom: number; width: number },
  viewport: { width: number; height: number },
) {
  const below = viewport.height - field.bottom - 12;
  const above = field.top - 12;
  const opensUp = below < 160 && above > below;
  const width = Math.max(field.width, 80);
  return {
    left: within(field.left, 0, viewport.width - width),
    width,
    maxHeight: within(opensUp ? above : below, 160, 340),
    ...(opensUp
      ? { bottom: Math.max(8, viewport.height - field.top + 4) }
      : { top: field.bottom + 4 }),
  };
}
