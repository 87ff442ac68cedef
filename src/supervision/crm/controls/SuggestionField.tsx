/*
 * Joins a text input to a list of suggestions. The caller holds the text and supplies the options
 * and callbacks, which go on to useCombobox; that hook gives back the open state and the props for
 * field, input, list and options. The list is drawn only while open, with a sentence in place of
 * options when there are none.
 */
import { type ComboboxInput, useCombobox } from '@/controls/useCombobox';
import styles from './crmControls.module.css';

export interface SuggestionFieldProps<T>
  extends Pick<ComboboxInput<T>, 'findOptions' | 'onType' | 'onChoose' | 'onClose'> {
  label: string;
  text: string;
  placeholder: string;
  nothingFound?: string;
  /**
   * The key must be unique among the options shown, since React tells the rows apart by it.
   */
  describe(option: T): { key: string; name: string; detail?: string };
  /** Shares its row of the form with another field. */
  isHalf?: boolean;
}

/**
 * Defined outside the component so that the ref stays the same between renders: React then calls
 * it when the list appears and, with null, when it goes, not on each keystroke.
 */
const bringIntoView = (list: HTMLElement | null) => list?.scrollIntoView?.({ block: 'nearest' });

/** A search field whose value is one of its suggestions. */
export function SuggestionField<T>({
  label,
  text,
  placeholder,
  nothingFound = 'No se encontraron resultados',
  describe,
  isHalf,
  ...input
}: SuggestionFieldProps<T>) {
  const search = useCombobox({ ...input, holdsEnter: true, takesOnlyOption: true });
  return (
    <div className={`field ${isHalf ? '' : 'whole'} ${styles.search}`} {...search.fieldProps}>
      <label htmlFor={search.inputProps.id}>{label}</label>
      <input
        className="input"
        placeholder={placeholder}
        value={text}
        {...search.inputProps}
        onClick={search.open}
      />
      {search.isOpen && (
        <div ref={bringIntoView} className="suggestions" {...search.listProps}>
          {search.options.map((option, place) => {
            const { key, name, detail } = describe(option);
            return (
              <div
                key={key}
                className="search-suggestion-item"
                {...search.optionProps(option, place)}
              >
                <div>
                  <strong>{name}</strong>
                  {detail && <small>{detail}</small>}
                </div>
              </div>
            );
          })}
          {search.options.length === 0 && <p>{nothingFound}</p>}
        </div>
      )}
    </div>
  );
}
