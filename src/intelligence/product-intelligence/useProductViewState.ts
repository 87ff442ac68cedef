import { useState } from 'react';
import type { Folding } from './FoldedList';
import type { ScopeChoice } from './scope/useSalesScope';

export type ProductTab = 'timeline' | 'kardex' | 'pareto';

/** What stays when another product is chosen. */
export interface ProductViewState {
  tab: ProductTab;
  setTab(tab: ProductTab): void;
  buyerLimit: number;
  setBuyerLimit(limit: number): void;
  /** Of the timeline and the kardex alike. */
  movementFolding: Folding;
  /** Folds again for another scope. */
  paretoFolding: Folding;
}

export function useProductViewState({ mode, selectionId }: ScopeChoice): ProductViewState {
  const [tab, setTab] = useState<ProductTab>('timeline');
  const [buyerLimit, setBuyerLimit] = useState(10);
  const [showsAllMovements, showAllMovements] = useState(false);
  const scope = `${mode} ${selectionId}`;
  /** The scope in which the Pareto was unfolded. */
  const [unfoldedIn, unfoldIn] = useState('');
  if (unfoldedIn && unfoldedIn !== scope) unfoldIn('');
  return {
    tab,
    setTab,
    buyerLimit,
    setBuyerLimit,
    movementFolding: {
      expanded: showsAllMovements,
      onToggle: () => showAllMovements(!showsAllMovements),
    },
    paretoFolding: {
      expanded: unfoldedIn === scope,
      onToggle: () => unfoldIn(unfoldedIn ? '' : scope),
    },
  };
}
