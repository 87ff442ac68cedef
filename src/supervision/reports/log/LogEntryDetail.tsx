/*
 * Shows one log entry in full and lets the user delete it. The entry's fields are first gathered
 * into lists of titled texts, and those lists then decide which sections are drawn and whether the
 * closing line about missing details appears. Colours come from the shared tones, so badges and
 * words match the table. Deleting goes through a confirmation to deleteFieldRecord; the component
 * itself doesn't take the entry off the screen, so that depends on the entries its parent passes
 * down.
 */
import { Trash2 } from 'lucide-react';
import { alertAndLog, useAction } from '@/controls/useAction';
import { safeExternalHref } from '@/core/links/safeExternalHref';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import controls from '@/supervision/supervisor/controls/supervisorControls.module.css';
import { type TitledText, TitledTexts } from '@/supervision/supervisor/controls/TitledTexts';
import { ToneBadge } from '@/supervision/supervisor/controls/ToneBadge';
import { formatSupervisorDate } from '@/supervision/supervisor/supervisorDates';
import { deleteFieldRecord } from '../deleteFieldReports';
import type { SupervisorLogEntry } from '../supervisorLogEntry';
import { TONES, type Tone } from '../tones';
import { answerBadge, priorityTone, RECORD_BADGES, wordColor } from './logTones';
import styles from './SupervisorLog.module.css';

/**
 * Titles that change with the record type, looked up by entry.recordType, so a new type needs its
 * own group here. For AUDITORIA_PDV the last two titles are the same: one heads the tracking label
 * among the facts, the other the date in the closing section.
 */
const TITLES = {
  INTERVENCION: {
    remarks: 'Observaciones del supervisor',
    commitment: 'Compromiso',
    tracking: 'Seguimiento',
    day: 'Fecha seguimiento',
  },
  AUDITORIA_PDV: {
    remarks: 'Resumen ejecutivo',
    commitment: 'Responsable / compromiso',
    tracking: 'Fecha compromiso',
    day: 'Fecha compromiso',
  },
  COACHING: {
    remarks: 'Desarrollo observado',
    commitment: 'Compromiso del vendedor',
    tracking: 'Seguimiento',
    day: 'Fecha seguimiento',
  },
};

/**
 * Builds the short labels under the headline in the order they are shown; a chip without a value
 * drops out.
 */
function chipsOf(entry: SupervisorLogEntry) {
  // The score is tested against undefined, not for truth, so a score of 0 still shows as "0/100",
  // while an intervention, which has no score, gets no chip. A criticality that priorityTone
  // doesn't know turns red, whereas an unknown priority is left without a tone.
  const chips: [title: string, value: string | undefined, tone?: Tone][] = [
    ['Prioridad: ', entry.prioridad, priorityTone(entry.prioridad)],
    ['Score: ', entry.score === undefined ? '' : entry.statusLabel, entry.statusStyle],
    ['Criticidad: ', entry.criticidad, priorityTone(entry.criticidad) ?? TONES.red],
    ['Colaborador: ', entry.colaboradorNombre],
    ['Cliente: ', entry.clienteNombre],
    ['Responsable: ', entry.responsable],
    ['Checklist: ', entry.checklist?.length ? `${entry.checklist.length} items` : ''],
  ];
  return chips.filter(([, value]) => value);
}

/**
 * A text may also be an element, such as the evidence link; an empty string, undefined or false
 * counts as no text.
 */
const hasText = (texts: TitledText[]) => texts.some(([, text]) => text);

/**
 * Gives false when none of its texts is filled, which React draws as nothing, so no empty card
 * with a lone heading is left.
 */
const section = (title: string, texts: TitledText[]) =>
  hasText(texts) && (
    <section className="card card-content layout-stack-md">
      <h3>{title}</h3>
      <TitledTexts texts={texts} className={styles.columns} />
    </section>
  );

export function LogEntryDetail({ entry }: { entry: SupervisorLogEntry }) {
  const deleting = useAction();
  const titles = TITLES[entry.recordType];
  const checklist = entry.checklist ?? [];
  // Without a usable result there is no link below, and the evidence then counts as missing in
  // hasText too.
  const evidence = safeExternalHref(entry.fotoUrl);
  const diagnosis: TitledText[] = [
    ['Hallazgo clave', entry.hallazgo],
    ['Fortaleza observada', entry.fortaleza],
    ['Brecha principal', entry.brecha],
    [titles.remarks, entry.comentarios],
    ['Riesgos / obstáculos', entry.obstaculos, TONES.red.text],
  ];
  const plan: TitledText[] = [
    ['Acción correctiva', entry.accion],
    ['Plan de mejora', entry.planMejora],
    [titles.commitment, entry.compromiso],
    ['Resultado esperado', entry.resultadoEsperado],
  ];
  const link = evidence && (
    <a href={evidence} target="_blank" rel="noopener noreferrer">
      Ver evidencia cargada
    </a>
  );
  // The follow-up date isn't in this list and is added only where the closing section is drawn.
  // The test for missing details therefore ignores it: a date alone opens that section but doesn't
  // count as a detail.
  const outcome: TitledText[] = [
    ['Resultado observado', entry.resultadoObservado],
    ['Evidencia', link],
  ];
  const record = <ToneBadge {...RECORD_BADGES[entry.recordType]} />;
  // These words stand without the tone's background. A mood tone has white text on a fill, so
  // wordColor takes the fill instead: "excelente" is written in #16a34a.
  const status = <b style={{ color: wordColor(entry.statusStyle) }}>{entry.statusLabel}</b>;
  const tracking = <b style={{ color: entry.trackingStyle.text }}>{entry.trackingLabel}</b>;

  const askToDelete = () => {
    // fromAudit leaves sourceId empty for an audit without an id. There is no document to name
    // then, so it stops before asking for confirmation.
    if (!entry.sourceId) return showErrorAlert('No se pudo identificar el registro a eliminar.');
    confirmAction(
      '¿Eliminar este registro de supervisión? Esta acción no se puede deshacer.',
      async () => {
        await deleting.run(
          async () => {
            // The success message waits for the delete to finish, so a rejected write never
            // reaches it.
            await deleteFieldRecord(entry.sourceCollection, entry.sourceId);
            showSuccessAlert('Registro eliminado.');
          },
          alertAndLog(
            'No se pudo eliminar el registro.',
            'Error eliminando registro de supervisión:',
          ),
        );
      },
    );
  };

  // The closing line needs an empty checklist as well as empty texts, since the questions alone
  // already give the reader something to see.
  return (
    <div className={`layout-section ${styles.detail}`}>
      <div className={controls.headline}>
        <h2>Detalle del registro</h2>
        <button
          type="button"
          className="btn small btn-danger"
          disabled={deleting.isBusy}
          onClick={askToDelete}
        >
          <Trash2 aria-hidden="true" />
          {deleting.isBusy ? 'Eliminando...' : 'Eliminar'}
        </button>
      </div>
      <div className={controls.chips}>
        {chipsOf(entry).map(([title, value, tone]) => (
          <ToneBadge key={title} tone={tone}>{`${title}${value}`}</ToneBadge>
        ))}
      </div>
      <TitledTexts
        className={`card card-content ${styles.facts}`}
        texts={[
          ['Registro', record],
          ['Cobertura', entry.coverage],
          ['Indicador principal', status],
          [titles.tracking, tracking],
        ]}
      />
      {section('Diagnóstico', diagnosis)}
      {checklist.length > 0 && (
        <section className="card card-content layout-stack-md">
          <h3>Evaluación realizada</h3>
          {checklist.map((item) => (
            <div key={item.id ?? item.pregunta} className={styles.answer}>
              <p>
                {item.pregunta}
                <small className="muted">
                  {item.tipo === 'BOOLEAN' ? 'Tipo: Sí / No · Peso ' : 'Tipo: Escala 1 a 5 · Peso '}
                  {item.peso}
                </small>
              </p>
              <ToneBadge {...answerBadge(item)} />
            </div>
          ))}
        </section>
      )}
      {section('Plan de acción', plan)}
      {section('Seguimiento y cierre', [
        [titles.day, formatSupervisorDate(entry.seguimientoFecha)],
        ...outcome,
      ])}
      {checklist.length === 0 && !hasText([...diagnosis, ...plan, ...outcome]) && (
        <p className="muted">Sin detalles adicionales</p>
      )}
    </div>
  );
}
