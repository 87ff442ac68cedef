import { ListChecks, Plus } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import {
  ACTIVATION_CRITERIA,
  type ReglaActivacion,
  type RuleCombination,
  type RuleOperator,
} from '@/offers/record/activationRules';
import {
  type ActivationRuleDraft,
  buildActivationRule,
  emptyRuleDraft,
  valueKindOf,
} from './activationRuleDraft';
import styles from './PlanDialogs.module.css';
import { type Choice, FigureField, OptionField, UNCHOSEN } from './PlanFields';
import { PlanSectionModal, SectionButtons } from './PlanSectionModal';
import { RequiredProductField } from './RequiredProductField';
import { CombinationSwitch, masterChoices, RuleList, type RuleLists } from './RuleList';
import { categoryChoices, WEEKDAYS } from './ruleChoices';

export interface ActivationRulesEditorProps extends RuleLists {
  gruposInicial: ReglaActivacion[];
  operadorInicial: RuleCombination;
  /** Followed by `onClose`. */
  onSave: (rules: ReglaActivacion[], operador: RuleCombination) => void;
  onClose: () => void;
}

const CRITERIA = ACTIVATION_CRITERIA.map(({ id, label }): Choice => [id, label]);

const FIXED_CHOICES = new Map<string, Choice[]>([
  [
    'CONDICION_PAGO',
    [
      ['CONTADO', 'Contado'],
      ['CREDITO', 'Crédito'],
    ],
  ],
  ['DIA_SEMANA', WEEKDAYS.map((day) => [day, day])],
]);

const NUMBER_LABELS = new Map([
  ['PEDIDO_MIN_ITEMS', 'Cantidad de Items (SKUs diferentes)'],
  ['PEDIDO_MIN_UNIDADES', 'Cantidad de Unidades Totales'],
]);

export function ActivationRulesEditor({
  gruposInicial,
  operadorInicial,
  onSave,
  onClose,
  ...lists
}: ActivationRulesEditorProps) {
  const [rules, setRules] = useState(gruposInicial);
  const [combination, setCombination] = useState(operadorInicial);
  return (
    <PlanSectionModal
      title="Reglas de activacion"
      subtitle="Define condiciones logicas estrategicas para aplicar la oferta"
      icon={<ListChecks aria-hidden="true" />}
      maxWidth="760px"
      onClose={onClose}
      footer={<SectionButtons onClose={onClose} onSave={() => onSave(rules, combination)} />}
    >
      <CombinationSwitch value={combination} onChange={setCombination} />
      <NewRuleForm lists={lists} onAdd={(rule) => setRules([...rules, rule])} />
      <h3>Reglas Configuradas ({rules.length}):</h3>
      {rules.length === 0 && <p className="muted">Sin reglas (Oferta abierta a todos)</p>}
      <RuleList
        rules={rules}
        onChange={setRules}
        criteria={ACTIVATION_CRITERIA}
        lists={lists}
        showsPresentation
      />
    </PlanSectionModal>
  );
}

function NewRuleForm({ lists, onAdd }: { lists: RuleLists; onAdd(rule: ReglaActivacion): void }) {
  const [draft, setDraft] = useState(emptyRuleDraft('SKU_MIN_QTY', '>='));
  const { criterio, operador } = draft;
  const change = (fields: Partial<ActivationRuleDraft>) => setDraft({ ...draft, ...fields });
  const value = { value: draft.valor, onChange: (valor: string) => change({ valor }) };
  const kind = valueKindOf(criterio);
  const result = buildActivationRule(draft);
  // A client's greatest age is stored with ">=" like every other quantity.
  const operators: Choice<RuleOperator>[] = [
    ['>=', criterio === 'CLIENTE_NUEVO' ? '<=' : '>='],
    ['=', '='],
  ];

  const add = (event: FormEvent) => {
    event.preventDefault();
    if ('error' in result) return window.alert(result.error);
    onAdd(result.rule);
    setDraft(emptyRuleDraft(criterio, operador));
  };

  return (
    <form className={styles.box} onSubmit={add}>
      <div className={styles.fields}>
        <OptionField
          label="Tipo de Regla"
          isWide
          options={CRITERIA}
          value={criterio}
          onChange={(id) => setDraft(emptyRuleDraft(id, valueKindOf(id) === 'option' ? '=' : '>='))}
        />
        {kind !== 'option' && (
          <OptionField
            label="Op."
            options={operators}
            value={operador}
            onChange={(sign) => change({ operador: sign })}
          />
        )}
      </div>
      {kind === 'sku' && (
        <RequiredProductField
          catalogo={lists.catalogo}
          sku={draft.sku}
          onChange={(sku) => change({ sku })}
        />
      )}
      {kind === 'categoria' && (
        <OptionField
          label="Categoría Requerida"
          options={[UNCHOSEN, ...categoryChoices(lists.catalogo)]}
          value={draft.categoriaId}
          onChange={(categoriaId) => change({ categoriaId })}
        />
      )}
      <div className={styles.fields}>
        {(kind === 'sku' || kind === 'categoria') && (
          <FigureField {...value} label="Cantidad" placeholder="1" />
        )}
        {kind === 'number' && (
          <FigureField
            {...value}
            label={NUMBER_LABELS.get(criterio) ?? 'Valor (Días/Monto)'}
            placeholder="0"
          />
        )}
        {kind === 'option' && (
          <OptionField
            {...value}
            label="Valor de la Condición"
            options={[UNCHOSEN, ...(FIXED_CHOICES.get(criterio) ?? masterChoices(criterio, lists))]}
          />
        )}
        <button className="btn small secondary" type="submit" disabled={'error' in result}>
          <Plus aria-hidden="true" /> Agregar
        </button>
      </div>
    </form>
  );
}
