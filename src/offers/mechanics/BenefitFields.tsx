/*
 * Builds the form fields for a plan's benefit from a list of field descriptions. The kind of each
 * description picks the control, and every control reads its value from `parametros` and reports
 * changes through `onUpdate` under the field's name. The values themselves belong to the caller;
 * only the comma list keeps a text of its own while it is being typed.
 */
import { useState } from 'react';
import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import styles from '@/offers/sections/PlanDialogs.module.css';
import { FigureField, OptionField, TextField, UNCHOSEN } from '@/offers/sections/PlanFields';
import type { BeneficioOferta, PriceByList, UpdateBenefit } from './beneficioOferta';
import type { BenefitField } from './benefitFamilies';
import { ProductPickerField } from './ProductPickerField';

export interface BenefitFormProps {
  parametros: BeneficioOferta;
  /** Called with a parameter's complete new value, never a part of it. */
  onUpdate: UpdateBenefit;
  catalogo: Producto[];
}

/** Built in: they don't follow the configured price lists. */
const BENEFIT_PRICE_LISTS = ['Ibague', 'Tolima', 'Huila'];

export function BenefitFields({
  fields,
  ...form
}: BenefitFormProps & { fields: readonly BenefitField[] }) {
  // The name is the key, so it must be unique among the fields given. A field that stays in the
  // list keeps its typed state.
  return fields.map((field) => <Parameter key={field.name} field={field} {...form} />);
}

function Parameter({
  field,
  parametros,
  onUpdate,
  catalogo,
}: BenefitFormProps & { field: BenefitField }) {
  const { label, helpText, placeholder } = field;
  const look = { label, helpText };
  // Testing `kind` also narrows the type, which ties each field name to a parameter of the fitting
  // type.
  if (field.kind === 'number') {
    // The suffix does more than decorate: '%' switches the input to percent, anything else to
    // decimals. `Number` makes 0 of an empty text.
    const { name, suffix } = field;
    return (
      <FigureField
        {...look}
        {...{ placeholder, suffix }}
        kind={suffix === '%' ? 'percent' : 'decimals'}
        value={parametros[name]}
        onChange={(value) => onUpdate(name, Number(value))}
      />
    );
  }
  if (field.kind === 'prices')
    return (
      <PriceByListField
        {...look}
        value={parametros[field.name]}
        onChange={(prices) => onUpdate(field.name, prices)}
      />
    );
  if (field.kind === 'commas')
    return (
      <CommaListField
        {...look}
        placeholder={placeholder}
        value={parametros[field.name]}
        onChange={(list) => onUpdate(field.name, list)}
      />
    );

  // The kinds left from here on hold a plain text, so they can share value and handler.
  const text = {
    ...look,
    value: parametros[field.name],
    onChange: (value: string) => onUpdate(field.name, value),
  };
  // The unchosen entry comes first, ahead of the field's own options.
  if (field.kind === 'option')
    return <OptionField {...text} options={[UNCHOSEN, ...Object.entries(field.options)]} />;
  if (field.kind === 'product') return <ProductPickerField {...text} catalogo={catalogo} />;
  // Takes the remaining kinds: 'lines' gets three rows, 'time' a time input, and others a plain
  // text field.
  return (
    <TextField
      {...text}
      placeholder={placeholder}
      rows={field.kind === 'lines' ? 3 : undefined}
      type={field.kind === 'time' ? 'time' : undefined}
    />
  );
}

interface Labelled {
  label: string;
  helpText?: string;
  placeholder?: string;
}

function CommaListField({
  value = [],
  onChange,
  ...look
}: Labelled & { value?: string[]; onChange(list: string[]): void }) {
  // Kept apart from the list, since writing the parsed list back would remove a comma or space
  // just typed. `value` is read only when the field mounts.
  const [text, setText] = useState(value.join(', '));
  const type = (typed: string) => {
    setText(typed);
    // Empty pieces vanish, because `flatMap` flattens `[]` to nothing: 'a, , b,' gives `['a',
    // 'b']`.
    onChange(typed.split(',').flatMap((piece) => piece.trim() || []));
  };
  return <TextField {...look} value={text} onChange={type} />;
}

/** A single number is the price of every list. */
function toPriceByList(value: number | PriceByList | undefined): PriceByList {
  // A record is used as it is, with any keys beyond the built-in lists. A missing value or 0
  // becomes an empty record, which leaves the inputs without a value.
  if (isRecord(value)) return value;
  return value
    ? Object.fromEntries(
        BENEFIT_PRICE_LISTS.map((name) => [name.toLowerCase(), toFiniteNumber(value)]),
      )
    : {};
}

function PriceByListField({
  label,
  helpText,
  value,
  onChange,
}: Labelled & { value?: number | PriceByList; onChange(prices: PriceByList): void }) {
  // The first edit turns a single price into a record. From 900, typing 950 for Tolima reports 900
  // for Ibague, 950 for Tolima and 900 for Huila. Spreading `prices` keeps the other lists, which
  // the caller would otherwise lose, and the keys are lower case while the labels are not.
  const prices = toPriceByList(value);
  return (
    <fieldset className="field">
      <legend>{label}</legend>
      <div className={styles.columns}>
        {BENEFIT_PRICE_LISTS.map((name) => (
          <FigureField
            key={name}
            label={name}
            suffix="COP"
            placeholder="0"
            kind="decimals"
            value={prices[name.toLowerCase()]}
            onChange={(price) => onChange({ ...prices, [name.toLowerCase()]: Number(price) })}
          />
        ))}
      </div>
      <small>{helpText}</small>
    </fieldset>
  );
}
