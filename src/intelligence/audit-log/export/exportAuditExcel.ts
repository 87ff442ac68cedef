/*
 * Writes one AuditSheet to a dated .xlsx file and reports success, failure or a lack of rows
 * through alerts, so callers need no error handling of their own.
 */
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { downloadWorkbook } from '@/core/files/spreadsheet';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { AuditSheet } from '@/intelligence/audit-log/export/auditSheets';

/** Downloads a workbook and tells the user the outcome. */
export async function exportAuditExcel(sheet: AuditSheet): Promise<void> {
  const { name, filePrefix, whenEmpty, rows } = sheet;
  if (rows.length === 0) return showErrorAlert(whenEmpty);
  try {
    // Awaited so that a rejected download reaches the catch and the success message can't come too
    // early.
    await downloadWorkbook(`${filePrefix}${todayLocalISODate()}.xlsx`, [{ name, rows }]);
    showSuccessAlert('Archivo Excel generado.');
  } catch (error) {
    console.warn('[bitacora]', error);
    showErrorAlert('No fue posible generar el archivo Excel.');
  }
}
