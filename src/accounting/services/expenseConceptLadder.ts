import { stripAccents } from '@/core/text/foldText';

/** The first rung that matches decides, so the narrow ones stand before the wide ones. */
const LADDER: readonly (readonly [concept: RegExp, code: string])[] = [
  [/SUELDO|SALARIO/, '510506'],
  [/VIATIC/, '510521'],
  [/HONORARIO/, '511095'],
  [/IMPUEST/, '511595'],
  // A summary account: it groups expenses, and takes no voucher lines.
  [/ARREND/, '5120'],
  [/ACUEDUCT|ALCANTARILL|AGUA/, '513525'],
  [/ENERGIA|ELECTRIC/, '513530'],
  [/TELEFON|INTERNET|TELECOM/, '513535'],
  [/\bGAS\b/, '513555'],
  [/SERVICIO PUBLIC/, '513595'],
  [/TECNOLOG/, '513520'],
  [/^ENVASES Y EMPAQUES$|FLETE SOBRE COMPRA|FLETE DE COMPRA/, '51355001'],
  [/ENTREGA|ENVIO|LOGIST/, '51355002'],
  [/FLETE/, '51355001'],
  [/TRANSPORTE|ACARREO/, '51355003'],
  [/MARKETING|PUBLICIDAD/, '513560'],
  [/MANTENIMIENTO|REPARACION/, '514595'],
  [/COMBUSTIBLE|LUBRICANTE|GASOLINA/, '519535'],
  [/PEAJE/, '519585'],
  [/ASEO|CAFETERIA|LIMPIEZA/, '519525'],
  [/PAPEL|UTILES|FOTOCOP|TONER/, '519530'],
  [/ENVASE|EMPAQUE|BOLSA|CAJA/, '519540'],
  [/INSUMO|^OTROS$|OTRO GASTO/, '519595'],
];

/** Account code that a free text suggests for an expense, or "". */
export function expenseAccountCodeForConcept(concept: unknown): string {
  const text = stripAccents(String(concept ?? ''))
    .toUpperCase()
    .trim();
  return LADDER.find(([pattern]) => pattern.test(text))?.[1] ?? '';
}
