/*
 * Shows the third wizard step, where activation rules are composed one at a time and collected in
 * the draft. The rule being typed is local state, so it is lost when the step is left, while added
 * rules stay in the wizard. The chosen criterion drives the form: it sets the operators on offer
 * and, through its value kind, the input fields. Submitting checks the typed rule, appends it and
 * clears the fields for the next one.
 */
import { type FormEvent, useState } from 'react';
import { foldText } from '@/core/text/foldText';
import { WIZARD_ACTIVATION_CRITERIA } from '@/offers/record/activationRules';
import {
  type ActivationRuleDraft,
  buildActivationRule,
  emptyRuleDraft,
  valueKindOf,
} from '@/offers/sections/activationRuleDraft';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import {
  type Choice,
  FigureField,
  OptionField,
  ProductSelect,
  UNCHOSEN,
} from '@/offers/sections/PlanFields';
import {
  CombinationSwitch,
  masterChoices,
  RuleList,
  type RuleLists,
} from '@/offers/sections/RuleList';
import { categoryChoices, WEEKDAYS } from '@/offers/sections/ruleChoices';
import type { WizardStepProps } from './wizardDraft';

const CRITERIA = WIZARD_ACTIVATION_CRITERIA.map(({ id, label }): Choice => [id, label]);

/**
 * Pairs the value to store with its label. The value passes through foldText first, while the
 * label is merely put in upper case, so "Crédito" is shown as "CRÉDITO" with its accent.
 */
const asCode = (word: string): Choice => [foldText(word).toUpperCase(), word.toUpperCase()];

/**
 * Criteria with options that do not depend on the loaded lists; other option criteria fall back to
 * masterChoices.
 */
const FIXED_CHOICES = new Map([
  ['CONDICION_PAGO', ['Contado', 'Crédito'].map(asCode)],
  ['DIA_SEMANA', WEEKDAYS.map(asCode)],
]);

/**
 * An unknown criterion gives an empty list, so the operator field has no options instead of
 * failing.
 */
const operatorsOf = (criterio: string) =>
  WIZARD_ACTIVATION_CRITERIA.find(({ id }) => id === criterio)?.operators ?? [];

export function RulesStep({ draft, onChange, lists }: WizardStepProps & { lists: RuleLists }) {
  const rules = draft.regla_activacion;
  // The opening operator has to be one that SKU_MIN_QTY offers, since the field below lists just
  // those.
  const [typed, setTyped] = useState(emptyRuleDraft('SKU_MIN_QTY', '>='));
  const { criterio, operador } = typed;
  const change = (fields: Partial<ActivationRuleDraft>) => setTyped({ ...typed, ...fields });

  // Without preventDefault the browser would submit the form itself and reload the page. A
  // rejected rule stays in the fields for correction; an accepted one goes into a new array, and
  // criterion and operator are kept so that similar rules can be entered quickly.
  const add = (event: FormEvent) => {
    event.preventDefault();
    const result = buildActivationRule(typed);
    if ('error' in result) return window.alert(result.error);
    onChange({ regla_activacion: [...rules, result.rule] });
    setTyped(emptyRuleDraft(criterio, operador));
  };

  // Choosing another criterion discards the typed values, which may not suit it. The operator
  // survives if the new criterion offers it: ">=" stays where ">=" is listed, otherwise it becomes
  // "=".
  return (
    <>
      <h3>Reglas de Activación</h3>
      <p className="muted">Define condiciones lógicas para aplicar la oferta</p>
      <CombinationSwitch
        value={draft.operadorRegla}
        onChange={(operadorRegla) => onChange({ operadorRegla })}
      />
      <form className={dialog.box} onSubmit={add}>
        <div className={dialog.fields}>
          <OptionField
            label="Tipo de Regla"
            isWide
            options={CRITERIA}
            value={criterio}
            onChange={(id) =>
              setTyped(emptyRuleDraft(id, operatorsOf(id).includes(operador) ? operador : '='))
            }
          />
          <OptionField
            label="Operador"
            options={operatorsOf(criterio).map((sign) => [sign, sign] as const)}
            value={operador}
            onChange={(sign) => change({ operador: sign })}
          />
        </div>
        <div className={dialog.fields}>
          <RuleValueFields typed={typed} onChange={change} lists={lists} />
          <button className="btn small secondary" type="submit">
            Agregar
          </button>
        </div>
      </form>
      {rules.length > 0 ? (
        <h4>Reglas Configuradas ({rules.length})</h4>
      ) : (
        <p className="muted">Sin reglas configuradas. La oferta aplicará para todos.</p>
      )}
      <RuleList
        rules={rules}
        onChange={(regla_activacion) => onChange({ regla_activacion })}
        criteria={WIZARD_ACTIVATION_CRITERIA}
        lists={lists}
      />
    </>
  );
}

interface RuleValueFieldsProps {
  typed: ActivationRuleDraft;
  onChange(fields: Partial<ActivationRuleDraft>): void;
  lists: RuleLists;
}

/**
 * Picks the inputs by the value kind of the criterion: a choice, a single figure, or a product or
 * category together with a quantity.
 */
function RuleValueFields({ typed, onChange, lists }: RuleValueFieldsProps) {
  const { criterio } = typed;
  const { catalogo } = lists;
  const kind = valueKindOf(criterio);
  // Shared by the option, the figure and the quantity, which all write to valor as text. Product
  // and category have fields of their own, so the quantity can stand beside them.
  const value = { value: typed.valor, onChange: (valor: string) => onChange({ valor }) };
  if (kind === 'option')
    return (
      <OptionField
        {...value}
        label="Valor"
        options={[UNCHOSEN, ...(FIXED_CHOICES.get(criterio) ?? masterChoices(criterio, lists))]}
      />
    );
  // Figures are either money, for PEDIDO_MIN_VAL, or days.
  if (kind === 'number')
    return (
      <FigureField
        {...value}
        label="Valor"
        placeholder={criterio === 'PEDIDO_MIN_VAL' ? 'Valor $' : 'Días'}
      />
    );
  // Offers "N/A" as soon as one product has an empty or missing category, and leaves it out when
  // the whole catalogue is categorised.
  const uncategorised: Choice[] = catalogo.some(({ categoria }) => !categoria)
    ? [['N/A', 'Sin Categoría']]
    : [];
  return (
    <>
      {kind === 'sku' ? (
        <ProductSelect
          label="Valor"
          isWide
          firstOption="Producto..."
          catalogo={catalogo}
          value={typed.sku}
          onChange={(sku) => onChange({ sku })}
        />
      ) : (
        <OptionField
          label="Valor"
          isWide
          options={[['', 'Categoría...'], ...categoryChoices(catalogo), ...uncategorised]}
          value={typed.categoriaId}
          onChange={(categoriaId) => onChange({ categoriaId })}
        />
      )}
      <FigureField {...value} label="Cantidad" placeholder="Cant" />
    </>
  );
}
