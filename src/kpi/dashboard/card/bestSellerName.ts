/** "Ana - $ 1.000" gives "Ana"; "" when nobody is named. */
export function bestSellerName(valueText: string): string {
  const text = valueText.trim();
  if (text.toLowerCase() === 'sin datos') return '';
  const amountAt = text.lastIndexOf(' - $');
  const [name = ''] = amountAt > 0 ? [text.slice(0, amountAt)] : text.split(' - ');
  return name.trim();
}
