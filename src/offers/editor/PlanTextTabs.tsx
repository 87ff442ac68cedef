/*
 * Draws the guide, information and benefit tabs of the plan editor, and the line of icon and text
 * that serves as a heading. The guide tab switches between reading and writing by a draft that its
 * parent holds. The other two tabs show texts of the plan's type beside values of the form. Edits
 * leave through callbacks: `hCC` for the plan's description, `onUpdateScript` for the guide and
 * `handleOpenModal` for what has its own dialog.
 */
import type { PlanTypeEntry } from '@/offers/record/namedItem';
import dialog from '@/offers/sections/PlanDialogs.module.css';
import { TextField } from '@/offers/sections/PlanFields';
import { StrategyIcon } from '@/offers/strategies/StrategyIcon';
import type { GuiaAsesor } from '@/offers/strategies/sellerScripts';
import { BenefitSummary } from './BenefitSummary';
import type { PlanTabProps } from './PlanEditor';
import styles from './PlanEditor.module.css';

/**
 * Without a type there is no icon and the text stands alone.
 */
export function TypeLine({ type, text }: { type: PlanTypeEntry | undefined; text: string }) {
  return (
    <span className={styles.typeLine}>
      {type && <StrategyIcon name={type.icon} size={20} color={type.color} />}
      {text}
    </span>
  );
}

/**
 * An absent or empty text drops the heading too. `GuideTab` passes 'No definido' in its place, so
 * its two blocks stay visible.
 */
function TextBlock({ title, text }: { title: string; text: string | undefined }) {
  if (!text) return null;
  return (
    <div className={dialog.box}>
      <h4>{title}</h4>
      <p className={styles.written}>{text}</p>
    </div>
  );
}

interface GuideTabProps extends PlanTabProps {
  /** Null while the guide is only read. */
  draft: GuiaAsesor | null;
  onDraft(draft: GuiaAsesor | null): void;
}

/**
 * Reading and writing are two views of one guide. "Editar" hands over `scriptData` itself as the
 * draft, and each change replaces the draft with a new object, so the stored guide is not altered
 * while typing. "Cancelar" only has to set the draft back to null.
 */
export function GuideTab({ scriptData, onUpdateScript, draft, onDraft }: GuideTabProps) {
  // A draft is an object, so a guide whose texts are both empty still counts as being written.
  if (!draft) {
    return (
      <>
        <div className={dialog.line}>
          <h3>Guía del Asesor</h3>
          <button className="btn small" type="button" onClick={() => onDraft(scriptData)}>
            Editar
          </button>
        </div>
        <TextBlock title="Cuándo usarla" text={scriptData.context || 'No definido'} />
        <TextBlock title="Script Sugerido" text={scriptData.script || 'No definido'} />
      </>
    );
  }
  // Clearing the draft returns the tab to `scriptData`. The new text is seen there once the parent
  // passes the updated guide down.
  const save = () => {
    onUpdateScript(draft);
    onDraft(null);
  };
  return (
    <>
      <div className={dialog.line}>
        <h3>Guía del Asesor</h3>
        <button className="btn small" type="button" onClick={() => onDraft(null)}>
          Cancelar
        </button>
        <button className="btn small primary" type="button" onClick={save}>
          Guardar
        </button>
      </div>
      <TextField
        label="Cuándo usarla"
        rows={4}
        placeholder="Describe el contexto ideal para usar esta guía..."
        value={draft.context}
        onChange={(context) => onDraft({ ...draft, context })}
      />
      <TextField
        label="Script Sugerido"
        rows={8}
        placeholder="Escribe el guión sugerido para el asesor..."
        value={draft.script}
        onChange={(script) => onDraft({ ...draft, script })}
      />
    </>
  );
}

/**
 * Two descriptions meet here: the one of the type is only read, and the one of the plan is edited
 * under the field name 'descripcion'. For an unknown type its heading and texts fall away, and the
 * editable part remains.
 */
export function InfoTab({ type, formState, hCC, handleOpenModal }: PlanTabProps) {
  return (
    <>
      {type && (
        <h3>
          <TypeLine type={type} text={type.nombre} />
        </h3>
      )}
      {type?.descripcion && <p>{type.descripcion}</p>}
      <TextBlock title="Objetivo Estratégico" text={type?.objetivo} />
      <TextBlock title="Definición Técnica" text={type?.definicion_tecnica} />
      <TextField
        label="Contexto del Plan (Editable)"
        rows={4}
        placeholder="Escribe aquí el contexto específico o notas para este plan..."
        value={formState.descripcion}
        onChange={(value) => hCC({ target: { name: 'descripcion', value } })}
      />
      <button
        className={`btn small ${styles.link}`}
        type="button"
        onClick={() => handleOpenModal('beneficios_cliente')}
      >
        Beneficios para el cliente
      </button>
    </>
  );
}

/**
 * The benefit is only read here and is changed in the dialog under the key 'beneficios', which is
 * not the 'beneficios_cliente' that `InfoTab` opens. For an unknown type the heading shows the raw
 * `tipo`.
 */
export function BenefitTab({ type, formState, catalogo, handleOpenModal }: PlanTabProps) {
  return (
    <>
      <div className={dialog.line}>
        <div>
          <h3>
            <TypeLine type={type} text={type?.nombre ?? formState.tipo} />
          </h3>
          <small className="muted">Estrategia Comercial</small>
        </div>
        <button className="btn small" type="button" onClick={() => handleOpenModal('beneficios')}>
          Editar
        </button>
      </div>
      <BenefitSummary benefit={formState.beneficio} catalogo={catalogo} />
    </>
  );
}
