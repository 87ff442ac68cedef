/*
 * Condenses a plan into a read-only box, with its texts, whether it combines with others, and its
 * rules and limits as bulleted lines. `ruleLine` and `limitLine` turn each stored entry into one
 * string, and `Terms` prints such a list under a counted heading. Empty texts and empty lists
 * leave no heading behind. Nothing here changes the plan.
 */
import { isRecord } from '@/core/documents/fieldKinds';
import type { PlanFormState } from '@/offers/plan/planForm';
import type { ReglaActivacion } from '@/offers/record/activationRules';
import type { LimiteUso } from '@/offers/record/usageLimits';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import styles from './PlanEditor.module.css';

/**
 * A criterion without an entry is shown under its stored code.
 */
const SHORT_LABELS = new Map([
  ['SKU_MIN_QTY', 'Mín. Producto'],
  ['PEDIDO_MIN_VAL', 'Mín. Pedido ($)'],
  ['CONDICION_PAGO', 'Pago'],
  ['MAX_CARTERA', 'Mora Máx.'],
  ['DIA_SEMANA', 'Día'],
  ['CLIENTE_NUEVO', 'Antigüedad'],
  ['CLIENTE_INACTIVO', 'Inactividad'],
  ['CATEGORIA_MIN_QTY', 'Mín. Categoría'],
  ['CLIENTE_SEGMENTO', 'Segmento'],
  ['CLIENTE_CANAL', 'Canal'],
  ['CLIENTE_RUTA', 'Ruta'],
  ['CLIENTE_LISTA_PRECIO', 'Lista'],
]);

const SIGNS = new Map([
  ['>=', '≥'],
  ['<=', '≤'],
]);

/**
 * Writes a rule's value. A plain value is printed as it is; of the records only two kinds have a
 * wording, and others become '...'. A `SKU_MIN_QTY` rule with operator '>=' and `{ cantidad: 6,
 * sku: 'A1' }` ends up as "Mín. Producto ≥ 6 un. (A1)".
 */
function valueText(criterio: string, value: unknown): string {
  if (!isRecord(value)) return String(value);
  if (criterio === 'SKU_MIN_QTY') return `${value.cantidad} un. (${value.sku})`;
  return criterio === 'CATEGORIA_MIN_QTY' ? `${value.cantidad} un. (${value.categoriaId})` : '...';
}

const ruleLine = ({ criterio, operador, valor }: ReglaActivacion) =>
  `${SHORT_LABELS.get(criterio) ?? criterio} ${SIGNS.get(operador) ?? '='} ${valueText(criterio, valor)}`;

const limitLine = ({ criterio, valor }: LimiteUso) =>
  `${criterio === 'MAX_CLIENTE' ? 'Máx/Cliente' : criterio}: ${valor}`;

/**
 * The lines are parted by '\n' within one paragraph, so they stay apart only while the styles
 * preserve line breaks.
 */
function Terms({ name, lines }: { name: string; lines: string[] }) {
  if (lines.length === 0) return null;
  return (
    <p className={`${styles.terms} ${styles.written}`}>
      <b>
        {name} ({lines.length}):
      </b>
      {lines.map((line) => `\n• ${line}`)}
    </p>
  );
}

export function PlanSummary({ plan }: { plan: PlanFormState }) {
  // Shown for a combinable plan only, and only above zero. The comparison matters: a bare
  // `exceptions &&` would print the 0.
  const exceptions = plan.ofertasIncompatibles.length;
  return (
    <div className={`${dialog.box} ${styles.summary}`}>
      <h3>Resumen del Plan</h3>
      {plan.descripcion && (
        <p>
          <b>Descripción:</b> {plan.descripcion}
        </p>
      )}
      {plan.etiqueta && (
        <p>
          <b>Etiqueta:</b> <span className="badge tag-oferta">{plan.etiqueta}</span>
        </p>
      )}
      {plan.beneficios_cliente && (
        <p>
          <b>Beneficios:</b> {plan.beneficios_cliente}
        </p>
      )}
      <p>
        <b>Combinable:</b>{' '}
        {plan.combinable ? (
          <span className={styles.combinable}>
            Sí{exceptions > 0 && ` (Excepto ${exceptions})`}
          </span>
        ) : (
          <span className={styles.exclusive}>No (Exclusiva)</span>
        )}
      </p>
      <Terms name="Reglas" lines={plan.regla_activacion.map(ruleLine)} />
      <Terms name="Límites" lines={plan.limite_uso.map(limitLine)} />
    </div>
  );
}
