/*
 * Edits the limits on how often or how much a plan can be used. The limits are copied into local
 * state when the dialog opens; the small form appends to that copy and each row can be removed
 * from it. "Guardar" writes the whole copy into the plan's `limite_uso`, and closing in any other
 * way discards it. Each row can also unfold a sentence that explains it, one row at a time.
 */
import { Gauge } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import {
  LIMIT_OPERATOR_LABELS,
  type LimiteUso,
  type LimitOperator,
  readUsageLimits,
  USAGE_LIMIT_KINDS,
} from '@/offers/record/usageLimits';
import styles from './PlanDialogs.module.css';
import { type Choice, FigureField, OptionField, RemoveButton } from './PlanFields';
import { PlanSectionModal, SectionButtons } from './PlanSectionModal';
import type { PlanSectionEditorProps } from './sectionEditorProps';

const KINDS = USAGE_LIMIT_KINDS.map(({ id, label }): Choice => [id, label]);
/**
 * `as const` keeps the signs as literal types, so the choice fits `setOperador` without a cast.
 */
const OPERATORS = (['<=', '>=', '='] as const).map((sign) => [sign, sign] as const);
const RELATIONS = { '<=': 'menor o igual', '>=': 'mayor o igual', '=': 'exactamente igual' };

/**
 * Undefined for a stored code that isn't among the known kinds; the row then shows the code
 * itself.
 */
const kindOf = (code: string) => USAGE_LIMIT_KINDS.find(({ id }) => id === code);

/**
 * A limit of MAX_CLIENTE, "<=", 3 ends in "sea menor o igual a 3". An operator without an entry is
 * worded like "<=", so the sentence never contains "undefined".
 */
const explain = ({ criterio, operador, valor }: LimiteUso) =>
  `Esta regla restringe el uso basado en ${criterio}. El sistema validara que el valor actual sea ${RELATIONS[operador] ?? RELATIONS['<=']} a ${valor}.`;

export function UsageLimitsEditor({
  currentOferta: plan,
  setCurrentOferta,
  onClose,
}: PlanSectionEditorProps) {
  // The argument is evaluated on each render, but React uses just the first result, so unsaved
  // additions and removals survive a re-render.
  const [limits, setLimits] = useState(readUsageLimits(plan));
  const [criterio, setCriterio] = useState('MAX_CLIENTE');
  const [operador, setOperador] = useState<LimitOperator>('<=');
  // Kept as text so that an empty field can be told from a typed 0.
  const [value, setValue] = useState('');
  // Holds the limit object itself, because ids can be missing or shared. Adding and removing keep
  // the other objects as they are, so the explanation stays with its limit even when the row moves
  // up. Code that copies limits while editing would close it.
  const [explained, setExplained] = useState<LimiteUso | null>(null);

  // Runs on the form's submit, so Enter in the value field adds a limit just as the "+" button
  // does.
  const add = (event: FormEvent) => {
    // Without this the browser would submit the form itself and reload the page, losing the
    // unsaved limits.
    event.preventDefault();
    // Tests the text, not the number: '' is ignored, while "0" is a non-empty string and adds a
    // limit of 0.
    if (!value) return;
    setLimits([
      ...limits,
      {
        id: String(Date.now()),
        criterio,
        operador,
        valor: toFiniteNumber(value),
        campo: 'limite_uso',
      },
    ]);
    // The criterion and the operator stay as chosen, ready for a similar limit.
    setValue('');
  };
  // Replaces the plan's list as a whole. A value still in the form and not yet added isn't part of
  // it.
  const save = () => setCurrentOferta({ ...plan, limite_uso: limits });

  return (
    <PlanSectionModal
      title="Limites de uso"
      subtitle="Restricciones de cantidad para evitar abusos"
      icon={<Gauge aria-hidden="true" />}
      onClose={onClose}
      footer={<SectionButtons onClose={onClose} onSave={save} />}
    >
      <form className={styles.box} onSubmit={add}>
        <div className={styles.fields}>
          <OptionField
            label="Criterio"
            isWide
            options={KINDS}
            value={criterio}
            onChange={setCriterio}
          />
          <OptionField label="Op." options={OPERATORS} value={operador} onChange={setOperador} />
          <FigureField label="Valor" placeholder="0" value={value} onChange={setValue} />
          <button className="btn secondary" type="submit" title="Agregar límite">
            +
          </button>
        </div>
        <small className="muted">
          {LIMIT_OPERATOR_LABELS[operador]}
          <br />
          {kindOf(criterio)?.help}
        </small>
      </form>
      <h3>Limites activos</h3>
      {limits.length === 0 && <p className="muted">Sin limites configurados</p>}
      <ul className={styles.rows}>
        {limits.map((limit, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: stored limits may lack an id or share one
          <li key={place}>
            <div className={styles.line}>
              <span>
                {kindOf(limit.criterio)?.label ?? limit.criterio} {limit.operador}{' '}
                <b>{limit.valor}</b>
              </span>
              <button
                className="btn small"
                type="button"
                aria-expanded={limit === explained}
                onClick={() => setExplained(limit === explained ? null : limit)}
              >
                Info
              </button>
              <RemoveButton
                title="Eliminar límite"
                onClick={() => setLimits(limits.toSpliced(place, 1))}
              />
            </div>
            {limit === explained && <p className="muted">{explain(limit)}</p>}
          </li>
        ))}
      </ul>
    </PlanSectionModal>
  );
}
