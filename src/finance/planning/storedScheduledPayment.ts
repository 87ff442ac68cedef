import { createRecordReader } from '@/core/documents/fieldKinds';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';

/** A document of `pagos_programados`, with its id. */
export const readStoredScheduledPayment = createRecordReader<PagoProgramado>(
  {
    fechaProgramada: 'day',
    beneficiario: 'text',
    beneficiarioContactoId: 'text',
    concepto: 'text',
    codigoCuentaContable: 'text',
    nombreCuentaContable: 'text',
    monto: 'number',
    estado: 'text',
    observaciones: 'text',
    billetera: 'text',
    origenGasto: 'text',
    frecuencia: 'text',
    tipoObligacion: 'text',
    modalidadPago: 'text',
    capitalInicial: 'number',
    tasaInteresMensual: 'number',
    capitalProgramado: 'number',
    saldoCapital: 'number',
    modeloVersion: 'number',
    saldoPendiente: 'number',
    montoAbonado: 'number',
    montoPagado: 'number',
  },
  { fechaProgramada: '', beneficiario: '', monto: 0, estado: 'PENDIENTE' },
);
