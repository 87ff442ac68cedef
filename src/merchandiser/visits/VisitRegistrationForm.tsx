/*
 * Collects the written report and one optional photo for the selected visit and hands them to the
 * completion callback. The outer component shows a hint until both visit and client are known; the
 * inner form holds the draft. The photo goes up before the visit is closed, because the completion
 * takes its address, and a failed upload travels on as a value to be shown at the end. The draft
 * is emptied only after the callback answers true.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { uploadPhoto } from '@/core/files/photoUpload';
import { showWarningAlert } from '@/core/messages/alertService';
import { getErrorText, NO_CONNECTION } from '@/core/messages/errorText';
import type { Cliente } from '@/core/records/cliente';
import type { CompleteVisit } from '@/merchandiser/visits/visitHandlers';
import type { VisitaRutaMercaderista } from '@/merchandiser/visits/visitRoute';
import { EvidencePhoto } from './EvidencePhoto';
import styles from './Visits.module.css';

export interface VisitRegistrationFormProps {
  visitaSeleccionada: VisitaRutaMercaderista | null;
  cliente: Cliente | null;
  onCompleteVisit: CompleteVisit;
}

/** Report and photo of a visit. */
export function VisitRegistrationForm({
  visitaSeleccionada: visit,
  cliente,
  onCompleteVisit,
}: VisitRegistrationFormProps) {
  if (!visit || !cliente)
    return <p className="card card-content">Seleccione una visita de su ruta para continuar.</p>;
  // The key remounts the form when another visit is selected, so a report or photo begun for one
  // visit can't be sent for the next.
  return (
    <ReportForm
      key={visit.visitaId}
      visitId={visit.visitaId}
      client={cliente}
      onComplete={onCompleteVisit}
    />
  );
}

/** A photo that can't be stored doesn't stop the visit. */
const uploadEvidence = (
  clientCode: string,
  photo: File,
): Promise<{ address?: string; failure?: string }> =>
  uploadPhoto('visitas', clientCode, photo).then(
    (address) => ({ address }),
    (error) => {
      console.error('Error subiendo foto:', error);
      // The sender compares this with undefined, so even an empty error text counts as a failure.
      return { failure: getErrorText(error) };
    },
  );

function ReportForm({
  visitId,
  client,
  onComplete,
}: {
  visitId: string;
  client: Cliente;
  onComplete: CompleteVisit;
}) {
  const [report, setReport] = useState('');
  const [photo, setPhoto] = useState<File | null>(null);
  const [isUploading, setIsUploading] = useState(false);
  const { isBusy, run } = useAction();
  const name = client.nombre_negocio || client.nombre;

  const send = async () => {
    // Bars blank text only; the report is passed on as typed, and the handler trims it.
    if (!report.trim()) return showWarningAlert('Debe ingresar un comentario de registro.');
    // Tested before the upload, so that without a connection nothing starts and the draft stays.
    if (!navigator.onLine) return showWarningAlert(NO_CONNECTION);
    setIsUploading(photo !== null);
    // Null without a photo. Both then and after a failed upload the address is undefined, and the
    // visit is closed without a picture.
    const evidence = photo && (await uploadEvidence(client.codigo, photo));
    setIsUploading(false);
    // On false the report and the photo stay in the form for another try.
    if (!(await onComplete(visitId, report, client.codigo, name, evidence?.address))) return;
    // Only now, or the completion's own notice would replace it.
    if (evidence?.failure !== undefined)
      showWarningAlert('VISITA_IMAGEN_SUBIDA_ERROR', [evidence.failure]);
    setReport('');
    setPhoto(null);
  };
  const busyLabel = isUploading ? 'Subiendo foto...' : 'Enviando...';

  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">Registrar Visita: {name}</h2>
      </header>
      <fieldset className={`card-content ${styles.fields}`} disabled={isBusy}>
        <label className="field">
          <span>Comentario de Registro (*)</span>
          <textarea
            rows={4}
            placeholder="Escriba aquí el reporte de la visita, novedades, etc..."
            value={report}
            onChange={(event) => setReport(event.target.value)}
          />
        </label>
        <EvidencePhoto photo={photo} onChange={setPhoto} />
      </fieldset>
      <div className={`action-bar ${styles.send}`}>
        <button className="btn primary" type="button" disabled={isBusy} onClick={() => run(send)}>
          {isBusy ? busyLabel : 'Completar y Enviar Registro'}
        </button>
      </div>
    </section>
  );
}
