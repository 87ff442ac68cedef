/*
 * Builds the readers for two kinds of field report, the daily summary and the supervisor's audit.
 * Both separate calendar days, read as 'day', from instants such as `createdAt`, read as 'moment'.
 * Their second argument holds the fallbacks for the few fields that later code may rely on; the
 * rest can be missing.
 */
import { createRecordReader, listOf, recordOf } from '@/core/documents/fieldKinds';
import type { PreguntaChecklist, RegistroAuditoria } from '@/core/records/auditRecord';
import type { ResumenDiario } from '@/core/services/dailySummaries';

/**
 * An empty `vendedorId` or `fecha` means that the document had no usable one, so test for that
 * before grouping by seller or day.
 */
export const readStoredSummary = createRecordReader<ResumenDiario>(
  {
    vendedorId: 'text',
    usuarioNombre: 'text',
    rol: 'text',
    fecha: 'day',
    zona: 'text',
    estadoAnimo: 'text',
    comentarios: 'text',
    obstaculos: 'text',
    nivelSatisfaccion: 'number',
    createdAt: 'moment',
    supervisionTipoIntervencion: 'text',
    supervisionPrioridad: 'text',
    supervisionColaboradorNombre: 'text',
    supervisionClienteNombre: 'text',
    supervisionHallazgoClave: 'text',
    supervisionAccionCorrectiva: 'text',
    supervisionCompromisoClave: 'text',
    supervisionFechaSeguimiento: 'day',
    supervisionResultadoEsperado: 'text',
    supervisionResultadoObservado: 'text',
  },
  { vendedorId: '', fecha: '' },
);

/**
 * The checklist falls back to an empty list, so it can be looped over without a test. Its
 * questions have no fallbacks: `valor` or `peso` may be absent.
 */
export const readStoredAudit = createRecordReader<RegistroAuditoria>(
  {
    supervisorId: 'text',
    fecha: 'day',
    tipo: 'text',
    checklist: listOf(
      recordOf<PreguntaChecklist>({
        id: 'text',
        pregunta: 'text',
        tipo: 'text',
        valor: 'flag',
        peso: 'number',
      }),
    ),
    puntajeTotal: 'number',
    comentarios: 'text',
    createdAt: 'moment',
    clienteId: 'text',
    clienteNombre: 'text',
    hallazgoClave: 'text',
    criticidad: 'text',
    accionCorrectiva: 'text',
    responsableAccion: 'text',
    fechaCompromiso: 'day',
    fotoUrl: 'text',
    vendedorNombre: 'text',
    fortalezaObservada: 'text',
    brechaPrincipal: 'text',
    planMejora: 'text',
    compromisoClave: 'text',
    fechaSeguimiento: 'day',
    resultadoEsperado: 'text',
  },
  { supervisorId: '', fecha: '', checklist: [] },
);
