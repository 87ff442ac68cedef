/*
 * Draws a product search field with a floating list of matches. The parent owns the text and the
 * choice: it filters through `findOptions`, hears typing through `onType` and gets the picked
 * product through `onChoose`. `useCombobox` runs the list's open state and options, while
 * `useFloatingPanel` places the list next to the input. The list is rendered into the page's body,
 * so it is positioned in window coordinates and not by the surrounding layout.
 */
import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { useCombobox } from '@/controls/useCombobox';
import { useFloatingPanel } from '@/controls/useFloatingPanel';
import type { Producto } from '@/core/records/producto';
import { createProductSearch } from '@/products/record/productSearch';
import styles from './PlanDialogs.module.css';

/**
 * Matches on these three fields. A parent calls it with its own list and search text inside
 * `findOptions`, so the box itself never filters.
 */
export const searchProducts = createProductSearch('nombre', 'sku', 'presentacion');

export const NO_PRODUCTS = 'No se encontraron productos';
/**
 * Pixels kept free between the list and the window's edge.
 */
const EDGE = 8;

interface ProductSearchBoxProps {
  label: string;
  /**
   * Shown as it is given: if the parent doesn't store what `onType` reports, the input doesn't
   * change.
   */
  text: string;
  /**
   * Marks the option with this SKU as the selected one; it has no effect on the text in the box.
   */
  chosenSku?: string;
  findOptions(): readonly Producto[];
  onType(text: string): void;
  onChoose(product: Producto): void;
  onClose?(): void;
  describe(product: Producto): ReactNode;
  /**
   * Gets the number of listed options. With none, the "not found" text takes its place and this
   * isn't called.
   */
  heading?(count: number): string;
  /** Beside the box. */
  tool?: ReactNode;
  /** Below the box. */
  children?: ReactNode;
}

/** Its list lies over the page, so that no dialog's edge cuts it off. */
export function ProductSearchBox({
  label,
  text,
  chosenSku,
  describe,
  heading,
  tool,
  children,
  ...search
}: ProductSearchBoxProps) {
  // `search` holds the finder and the callbacks left over from the props. Starting at the first
  // option lets Enter take the top match without arrow keys, as when "arr" and Enter choose
  // "Arroz".
  const box = useCombobox({ ...search, holdsEnter: true, startsAtFirst: true });
  // The input plays the part of the hook's button: the list is placed by its edges.
  const { buttonRef, panelRef } = useFloatingPanel<HTMLInputElement>({
    open: box.isOpen,
    onPressOutside: box.close,
    // In a window 1000 wide and 800 high, a 400 × 300 list for an input at left 700, top 660,
    // bottom 700 gets left min(700, 592) = 592. Below it would end at 1000, past 800, so it goes
    // above: 660 - 300 - 2 = 358. The outer `Math.max` keeps the left and top edges visible when
    // the list is larger than the room.
    place: ({ button, panel, viewport }) => ({
      left: Math.max(EDGE, Math.min(button.left, viewport.width - panel.width - EDGE)),
      top:
        button.bottom + panel.height < viewport.height
          ? button.bottom + 2
          : Math.max(EDGE, button.top - panel.height - 2),
    }),
  });
  // In the DOM the list is a child of the body, not of this element, so styles scoped to this
  // element don't reach it; React events from it still bubble up here. Options are keyed by SKU,
  // so `findOptions` must give each SKU once.
  return (
    <div className={`field ${styles.wide}`} {...box.fieldProps}>
      <label htmlFor={box.inputProps.id}>{label}</label>
      <div className={styles.line}>
        <input
          {...box.inputProps}
          ref={buttonRef}
          className={`input ${styles.search}`}
          placeholder="Buscar"
          value={text}
          onClick={box.open}
        />
        {tool}
      </div>
      {children}
      {box.isOpen &&
        createPortal(
          <div
            {...box.fieldProps}
            {...box.listProps}
            ref={panelRef}
            className={styles.suggestions}
            data-floating-panel
          >
            {box.options.length === 0 ? (
              <p>{NO_PRODUCTS}</p>
            ) : (
              heading && <p>{heading(box.options.length)}</p>
            )}
            {box.options.map((product, place) => (
              <button
                key={product.sku}
                {...box.optionProps(product, place, product.sku === chosenSku)}
                className="search-suggestion-item"
                type="button"
              >
                {describe(product)}
              </button>
            ))}
          </div>,
          document.body,
        )}
    </div>
  );
}
