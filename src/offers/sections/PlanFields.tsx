import { Trash2 } from 'lucide-react';
import { type ComponentProps, type ReactNode, useId, useState } from 'react';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { NumberField, type NumberFieldProps } from '@/controls/NumberField';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/core/records/producto';
import styles from './PlanDialogs.module.css';

interface FieldLook {
  label: string;
  helpText?: ReactNode;
  /** The unit, after the control. */
  suffix?: string;
  /** Takes most of a row of fields. */
  isWide?: boolean;
}

interface ValueProps<Value> extends FieldLook {
  value: Value | undefined;
  onChange(value: Value): void;
}

type InputLook = Pick<ComponentProps<'input'>, 'placeholder' | 'maxLength' | 'autoFocus'>;

function Field({
  label,
  helpText,
  suffix,
  isWide,
  children,
}: FieldLook & { children(id: string): ReactNode }) {
  const id = useId();
  return (
    <div className={isWide ? `field ${styles.wide}` : 'field'}>
      <label htmlFor={id}>{label}</label>
      <div className={styles.line}>
        {children(id)}
        {suffix && <span className="muted num">{suffix}</span>}
      </div>
      {helpText && <small>{helpText}</small>}
    </div>
  );
}

interface TextFieldProps extends ValueProps<string>, InputLook {
  type?: 'time';
  /** Makes it a box of several lines. */
  rows?: number;
}

export function TextField({
  label,
  helpText,
  suffix,
  isWide,
  value = '',
  onChange,
  rows,
  ...input
}: TextFieldProps) {
  const { placeholder, autoFocus } = input;
  return (
    <Field {...{ label, helpText, suffix, isWide }}>
      {(id) =>
        rows ? (
          <textarea
            {...{ id, rows, value, placeholder, autoFocus }}
            onChange={(event) => onChange(event.target.value)}
          />
        ) : (
          <input
            {...input}
            id={id}
            className="input"
            value={value}
            onChange={(event) => onChange(event.target.value)}
          />
        )
      }
    </Field>
  );
}

interface FigureFieldProps
  extends FieldLook,
    Pick<NumberFieldProps, 'kind' | 'placeholder' | 'least' | 'value' | 'onChange'> {}

/** Shows 0 as empty. */
export function FigureField({
  label,
  helpText,
  suffix,
  isWide,
  value,
  ...input
}: FigureFieldProps) {
  return (
    <Field {...{ label, helpText, suffix, isWide }}>
      {(id) => <NumberField {...input} id={id} value={value || ''} />}
    </Field>
  );
}

export type Choice<Code extends string = string> = readonly [code: Code, text: string];

interface OptionFieldProps<Code extends string> extends FieldLook {
  value: string | undefined;
  onChange(code: NoInfer<Code>): void;
  options: readonly Choice<Code>[];
  disabled?: boolean;
}

/** The entry that chooses nothing. */
export const UNCHOSEN: Choice = ['', 'Seleccionar...'];

export function OptionField<Code extends string>({
  value = '',
  onChange,
  options,
  disabled,
  ...look
}: OptionFieldProps<Code>) {
  return (
    <Field {...look}>
      {(id) => (
        <select
          {...{ id, value, disabled }}
          onChange={({ target }) => {
            const chosen = options[target.selectedIndex];
            if (chosen) onChange(chosen[0]);
          }}
        >
          {options.map(([code, text]) => (
            <option key={code} value={code}>
              {text}
            </option>
          ))}
        </select>
      )}
    </Field>
  );
}

/** "SKU - name / presentation". */
export const describeProduct = ({ sku, nombre, presentacion }: Producto) =>
  `${sku} - ${nombre ?? ''}${presentacion ? ` / ${presentacion}` : ''}`;

const optionsNamedBy = (name: (product: Producto) => string) =>
  rememberForList((catalogo: readonly Producto[]) =>
    catalogo.map((product) => (
      <option key={product.sku} value={product.sku}>
        {name(product)}
      </option>
    )),
  );
const namedOptions = optionsNamedBy(({ nombre, sku }) => nombre || sku);
const describedOptions = optionsNamedBy(describeProduct);

interface ProductSelectProps extends ValueProps<string> {
  catalogo: readonly Producto[];
  firstOption: string;
  showsSku?: boolean;
}

/** Thousands of options take a browser long to lay out, and a form may hold a dozen selects. */
const OPTIONS_UNTIL_USED = 200;

/** The whole catalogue; its options are built once, and all are drawn when somebody reaches for them. */
export function ProductSelect({
  value = '',
  onChange,
  catalogo,
  firstOption,
  showsSku,
  ...look
}: ProductSelectProps) {
  const [isUsed, setIsUsed] = useState(false);
  const all = (showsSku ? describedOptions : namedOptions)(catalogo);
  const options = isUsed
    ? all
    : all.filter(({ key }, place) => place < OPTIONS_UNTIL_USED || key === value);
  return (
    <Field {...look}>
      {(id) => (
        <select
          id={id}
          value={value}
          onPointerDown={() => setIsUsed(true)}
          onFocus={() => setIsUsed(true)}
          onChange={(event) => onChange(event.target.value)}
        >
          <option value="">{firstOption}</option>
          {options}
        </select>
      )}
    </Field>
  );
}

interface PeriodFieldProps extends FieldLook {
  start: string;
  end: string;
  onChangeStart(day: string): void;
  onChangeEnd(day: string): void;
}

export function PeriodField({ label, helpText, ...period }: PeriodFieldProps) {
  return (
    <fieldset className="field">
      <legend>{label}</legend>
      <DateRangePickerButton
        {...period}
        buttonLabel="Fecha inicio - Fecha final"
        active={Boolean(period.start || period.end)}
        minWidth={170}
      />
      {helpText && <small>{helpText}</small>}
    </fieldset>
  );
}

export function ChoiceButtons<Code extends string>({
  label,
  helpText,
  value,
  onChange,
  options,
}: OptionFieldProps<Code>) {
  return (
    <fieldset className="field">
      <legend>{label}</legend>
      <div className={styles.chips}>
        {options.map(([code, text]) => (
          <button
            key={code}
            className={code === value ? 'btn small secondary' : 'btn small'}
            type="button"
            aria-pressed={code === value}
            onClick={() => onChange(code)}
          >
            {text}
          </button>
        ))}
      </div>
      {helpText && <small>{helpText}</small>}
    </fieldset>
  );
}

export function RemoveButton({ title, onClick }: { title: string; onClick(): void }) {
  return (
    <button
      className="icon-btn danger"
      type="button"
      title={title}
      aria-label={title}
      onClick={() => onClick()}
    >
      <Trash2 aria-hidden="true" />
    </button>
  );
}

/** Appended when absent, removed otherwise. */
export const toggled = (ids: readonly string[], id: string) =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];
