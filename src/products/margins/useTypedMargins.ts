import { useState } from 'react';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { TypedMargins } from '@/products/margins/repricing';

const NOTHING_TYPED: TypedMargins = {};

/** The margins typed for the price lists; another set of lists starts from its own. */
export function useTypedMargins(priceLists: ListaPrecios[]) {
  const [typed, setTyped] = useState({ priceLists, margins: NOTHING_TYPED });
  const margins = typed.priceLists === priceLists ? typed.margins : NOTHING_TYPED;
  return {
    margins,
    typeMargin: ({ id }: ListaPrecios, margin: number) =>
      setTyped({ priceLists, margins: { ...margins, [id.toLowerCase()]: margin } }),
  };
}
