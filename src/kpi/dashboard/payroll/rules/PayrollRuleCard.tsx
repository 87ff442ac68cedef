import {
  type RuleEditor,
  type RuleWords,
  ruleControls,
} from '@/kpi/dashboard/payroll/rules/ruleControls';
import styles from './PayrollRules.module.css';

const WORDS: RuleWords = {
  simulate: 'Ver flujo de pagos',
  frequency: 'FRECUENCIA PAGO',
  monthly: 'Mensual (Estándar)',
  fortnightly: 'Quincenal (Básico Dividido)',
  salary: 'BASE MENSUAL',
  quota: 'META MES',
};

export function PayrollRuleCard({ editor }: { editor: RuleEditor }) {
  const { name, role, workingDays } = editor;
  const { simulate, remove, fields } = ruleControls(editor, WORDS);
  const days = workingDays === null ? '' : `Días Hábiles: ${workingDays}`;
  return (
    <article className={`card ${styles.card}`} aria-label={name}>
      <header className={styles.line}>
        <div className={styles.name}>
          <strong>{name}</strong>
          <small className="muted">{[role, days].filter(Boolean).join(' · ')}</small>
        </div>
        {simulate}
        {remove}
      </header>
      {fields.map(({ label, control }) => (
        <div key={label} className="field">
          <span>{label}</span>
          {control}
        </div>
      ))}
    </article>
  );
}
