import {
  type RuleEditor,
  type RuleWords,
  ruleControls,
} from '@/kpi/dashboard/payroll/rules/ruleControls';
import styles from './PayrollRules.module.css';

const WORDS: RuleWords = {
  simulate: 'Simular Flujo de Caja',
  frequency: 'FRECUENCIA',
  monthly: 'Mensual',
  fortnightly: 'Quincenal',
  salary: 'SUELDO BASE',
  quota: 'CUOTA VENTA',
};

export function PayrollRuleRow({ editor }: { editor: RuleEditor }) {
  const { name, role, workingDays } = editor;
  const { simulate, remove, fields } = ruleControls(editor, WORDS);
  const days = workingDays === null ? '' : `${workingDays} Días Hábiles`;
  return (
    <tr aria-label={name}>
      <td>
        <div className={styles.line}>
          <div className={styles.name}>
            <strong>{name}</strong>
            <small className="muted">{[role, days].filter(Boolean).join(' · ')}</small>
          </div>
          {simulate}
        </div>
      </td>
      {fields.map(({ label, control }) => (
        <td key={label}>{control}</td>
      ))}
      <td>{remove}</td>
    </tr>
  );
}
