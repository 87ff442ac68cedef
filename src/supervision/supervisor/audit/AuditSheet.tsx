import type { PreguntaChecklist } from '@/core/records/auditRecord';
import { TextField } from '@/supervision/crm/controls/TextField';
import { ChoiceField, ONE_TO_FIVE } from '../controls/ChoiceField';
import { DayField } from '../controls/DayField';
import { SaveButton } from '../controls/SaveButton';
import { SupervisorViewHeader } from '../controls/SupervisorViewHeader';
import { SUPERVISOR_LOOKS } from '../controls/supervisorLooks';
import { PRIORITY_LEVELS } from '../priorityLevels';
import styles from './Audit.module.css';
import { AUDIT_KINDS } from './auditDraft';
import { EvidencePhoto } from './EvidencePhoto';
import { type AuditInput, useAuditDraft } from './useAuditDraft';

function answersTo({ tipo, peso }: PreguntaChecklist, tone: string) {
  if (tipo !== 'BOOLEAN') return ONE_TO_FIVE.map((rating) => ({ ...rating, tone }));
  return [
    { value: true, label: `Sí (+${peso})`, tone: 'var(--success)' },
    { value: false, label: 'No', tone: 'var(--danger)' },
  ];
}

export function AuditSheet({ onChangeTarget, ...input }: AuditInput & { onChangeTarget(): void }) {
  const { type, target } = input;
  const { draft, score, isBusy, change, answer, choosePhoto, finish } = useAuditDraft(input);
  const kind = AUDIT_KINDS[type];
  const { color } = SUPERVISOR_LOOKS[type];
  const isShop = type === 'PDV';

  return (
    <>
      <SupervisorViewHeader
        look={type}
        title={kind.title}
        subtitle={isShop ? 'Revisión de punto de venta.' : `Vendedor: ${target.name}.`}
      >
        <button type="button" className="btn small" disabled={isBusy} onClick={onChangeTarget}>
          {kind.changeTarget}
        </button>
      </SupervisorViewHeader>

      <div className={`card card-content ${styles.summary}`}>
        {isShop && (
          <p className={styles.who}>
            <small>Cliente auditado</small>
            <strong>{target.name}</strong>
            <small>{target.id}</small>
          </p>
        )}
        <p className={styles.score}>
          <small>SCORE</small>
          <output style={{ color }}>{score}/100</output>
        </p>
      </div>

      <div className={`card card-content ${styles.checklist}`} inert={isBusy}>
        {draft.checklist.map((item) => (
          <ChoiceField<boolean | number>
            key={item.id}
            label={item.pregunta}
            options={answersTo(item, color)}
            value={item.valor}
            onChange={(value) => answer(item.id, value)}
          >
            {item.tipo !== 'BOOLEAN' && <small>Peso: {item.peso}</small>}
          </ChoiceField>
        ))}
      </div>

      <div className="card card-content form-grid" inert={isBusy}>
        {kind.fields.map((field) => {
          const { name, label } = field;
          if (field.kind === 'level') {
            return (
              <ChoiceField
                key={name}
                label={label}
                options={PRIORITY_LEVELS}
                value={draft.criticidad}
                onChange={(criticidad) => change({ criticidad })}
              />
            );
          }
          const entry = {
            label,
            value: draft[name] ?? '',
            onChange: (text: string) => change({ [name]: text }),
          };
          return field.kind === 'day' ? (
            <DayField key={name} {...entry} />
          ) : (
            <TextField key={name} kind={field.kind} placeholder={field.hint} {...entry} />
          );
        })}
        {isShop && <EvidencePhoto photo={draft.photo} onChoose={choosePhoto} />}
        <TextField
          kind="lines"
          {...kind.observations}
          value={draft.comentarios}
          onChange={(comentarios) => change({ comentarios })}
        />
      </div>

      <SaveButton label={kind.finish} isBusy={isBusy} onSave={finish} />
    </>
  );
}
