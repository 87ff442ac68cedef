import { foldText } from '@/core/text/foldText';

/** "Arroz - 500 g"; the name alone when the presentation says nothing new. */
export function productLabelWithPresentation(name: string, presentation: string): string {
  const label = name.trim() || 'Sin nombre';
  const folded = foldText(presentation);
  const isKnown = folded === 'estandar' || foldText(label).includes(folded);
  return isKnown ? label : `${label} - ${presentation.trim()}`;
}
