/*
 * Lays out the search, the scope controls and the client kardex button, either inside the screen
 * header or as a bar of their own. The tools are built once as an element and then placed in one
 * of the two spots, so both layouts share the same search and scope choice. The choice itself
 * belongs to the parent, which passes it in.
 */
import { History, UserSearch } from 'lucide-react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useIsMobile } from '@/core/viewport/viewportStore';
import styles from './HistorialProductos.module.css';
import { ProductSearch, type ProductSearchProps } from './ProductSearch';
import { ScopeModes, ScopeSelect, ScopeSwitch } from './scope/ScopeTools';
import type { ScopeChoice } from './scope/useSalesScope';

export interface ProductToolbarProps extends ProductSearchProps {
  choice: ScopeChoice;
  isEmbedded: boolean;
  onClientKardex?(): void;
}

/** The header with search and scope; embedded or on a phone the tools take a compact bar of their own. */
export function ProductToolbar(props: ProductToolbarProps) {
  const { catalogo, onPick, choice, isEmbedded, onClientKardex } = props;
  const isNarrow = useIsMobile();
  // Embedding and a narrow screen are kept apart because they differ in detail: both bring the
  // compact bar, but only embedding removes the header and only a phone drops the button's text.
  const isCompact = isEmbedded || isNarrow;
  // On a wide screen of its own the page shows ScopeModes; the compact bar has ScopeSwitch in that
  // place. ScopeSelect follows in both.
  const tools = (
    <div className={`layout-toolbar ${styles.tools}`}>
      {isCompact && onClientKardex ? (
        <button
          className="btn small"
          type="button"
          aria-label="Kardex Cliente"
          onClick={() => onClientKardex()}
        >
          <UserSearch aria-hidden="true" />
          {isNarrow ? null : 'Kardex Cliente'}
        </button>
      ) : null}
      <ProductSearch catalogo={catalogo} onPick={onPick} />
      {isCompact ? (
        <ScopeSwitch choice={choice} isNarrow={isNarrow} />
      ) : (
        <ScopeModes choice={choice} />
      )}
      <ScopeSelect choice={choice} />
    </div>
  );
  // Exactly one of the two conditions on isCompact places the tools. On a phone, not embedded, the
  // header stays with its title and the bar comes below it.
  return (
    <>
      {isEmbedded ? null : (
        <ScreenHeader
          icon={<History aria-hidden="true" />}
          title="Inteligencia de Productos"
          subtitle="Trazabilidad 360 · Predicción · Cross-selling"
        >
          {isCompact ? null : tools}
        </ScreenHeader>
      )}
      {isCompact ? tools : null}
    </>
  );
}
