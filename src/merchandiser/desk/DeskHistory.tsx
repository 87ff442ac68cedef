/*
 * Works out a suggested order from one client's past orders and hands it to the billing history
 * panel, whose add button leads back to the desk. The suggestion and the panel get the same visit
 * frequency, so both rest on the same number of days.
 */
import styles from '@/merchandiser/desk/MerchandiserOrderDesk.module.css';
import type { DeskViewProps } from '@/merchandiser/desk/useMerchandiserOrderDesk';
import { suggestFromHistory, USUAL_FREQUENCY_DAYS } from '@/seller/indicators/purchaseSuggestion';
import { BillingHistoryPanel } from '@/seller/route-panels/BillingHistoryPanel';

/** The client's purchases; as the suggested order, under the last comment on the client. */
export function DeskHistory({ desk, inputs, client }: DeskViewProps) {
  const { allPedidos, allComentarios, catalogo, viewMode } = inputs;
  const { codigo } = client;
  // A frequency of 0 falls back to the usual one too, not just a missing value.
  const frequencyDays = client.frecuencia_dias || USUAL_FREQUENCY_DAYS;
  const { detalle, totalSugerido } = suggestFromHistory(
    allPedidos,
    codigo,
    frequencyDays,
    catalogo,
  );
  // Takes the first match, so the order of allComentarios decides which comment is shown as the
  // last.
  const comment = allComentarios.find(({ clienteCodigo }) => clienteCodigo === codigo)?.comentario;
  return (
    <>
      {viewMode === 'SUGERIDO' && comment && (
        <p className={`card card-content ${styles.comment}`}>
          <b>Último Comentario:</b>
          <i>"{comment}"</i>
        </p>
      )}
      <BillingHistoryPanel
        historialData={detalle}
        totalSugerido={totalSugerido}
        onAñadirSugerido={desk.handleAñadirSugerido}
        isOrdenLocked={desk.isOrdenLocked}
        frecuenciaVisitaCliente={frequencyDays}
        empaques={desk.empaques}
        catalogo={catalogo}
      />
    </>
  );
}
