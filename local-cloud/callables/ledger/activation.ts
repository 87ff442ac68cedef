/*
 * Activates accounting for the company in the settings by writing its company document, chart of
 * accounts and periods. The request is first rebuilt and checked as a whole, then its company id
 * is compared, and books that are already open end the call before anything is written.
 */
import { accountingPaths } from '@/accounting/services/accountingPaths';
import { buildAccountingActivation } from '@/accounting/services/companyActivation';
import { getErrorText } from '@/core/messages/errorText';
import { textOf } from '../../access/person';
import type { Fields, Transaction } from '../../contract';
import { recordOf } from '../orders/fieldReaders';
import { openBooks, requireCompanyId, settingsCompanyId } from './books';
import { requireChart, storeAccount } from './chart';
import { invalid, refused } from './requestChecks';

/** The form's own checks, once more; the periods follow from the start date. */
function readActivation(empresa: Fields, configuracion: Fields, ownerId: string) {
  // Whatever the builder throws reaches the caller as an invalid request with its text.
  try {
    return buildAccountingActivation({
      nombreEmpresa: textOf(empresa.name),
      nit: textOf(empresa.nit),
      marco: textOf(empresa.framework),
      fechaInicio: textOf(configuracion.fechaInicio),
      propietarioId: ownerId,
      revisionContadorConfirmada: true,
    });
  } catch (error) {
    throw invalid(getErrorText(error));
  }
}

/** Opens the books of the settings' company, empty. */
export function activateCompany(tx: Transaction, request: Fields, ownerId: string) {
  const sentCompany = recordOf(request.empresa);
  const sentSetup = recordOf(request.configuracion);
  const companyId = requireCompanyId(sentCompany.id);
  const { empresa, configuracion } = readActivation(sentCompany, sentSetup, ownerId);
  // The id sent must equal both the one in the settings and the one the builder gives. This runs
  // before the test for open books, so a mismatch is refused even when those exist.
  if (companyId !== settingsCompanyId(tx) || companyId !== empresa.id) {
    throw refused(
      'El NIT no coincide con el de Ajustes. Corrígelo allí antes de activar Contabilidad.',
    );
  }
  if (openBooks(tx, companyId)) return { estado: 'YA_CONFIGURADA' };

  const paths = accountingPaths(companyId);
  // Accounts and periods are split off because they become documents of their own; the rest of the
  // setup stays inside the company document.
  const { cuentas, periodos, ...configuracionContable } = configuracion;
  const { id, name, nit, currency, framework, ownerUserId, active } = empresa;
  tx.merge(paths.empresa, {
    ...{ id, name, nit, currency, framework, ownerUserId, active },
    configuracionContable,
    createdAt: tx.now,
    updatedAt: tx.now,
  });
  // The accounts come from the request, not from the builder's `cuentas`, and the whole chart is
  // checked before the first one is stored. The periods below do come from the builder.
  for (const account of requireChart(companyId, sentSetup.cuentas)) {
    storeAccount(tx, paths.cuentas, account);
  }
  for (const period of periodos) {
    tx.set(`${paths.periodos}/${period.id}`, { ...period, updatedAt: tx.now });
  }
  return { estado: 'CONFIGURADA' };
}
