/*
 * Holds the fixed labels, header texts, icons and colour of the accounting sections, in two tables
 * that use the same section ids. The order of the list matters beyond the bar: useAccountingBase
 * opens the first listed section that the user may see. The record of headers is typed over the
 * whole of AccountingSection, so leaving a section out of it is a type error, whereas the list has
 * no such check.
 */
import {
  ArrowLeftRight,
  BookOpen,
  Calculator,
  ChartColumn,
  FileCheck,
  ListTree,
  Settings,
  ShieldCheck,
} from 'lucide-react';
import type { ReactNode } from 'react';
import type { AccountingSection } from '@/core/permissions/accountingCapabilities';

export const ACCOUNTING_COLOR = '#047857';

/** In the order of the section bar. */
export const ACCOUNTING_SECTIONS: readonly { id: AccountingSection; label: string }[] = [
  { id: 'RESUMEN', label: 'Resumen' },
  { id: 'ESTADOS', label: 'Estados financieros' },
  { id: 'MOVIMIENTOS', label: 'Movimientos' },
  { id: 'AUXILIARES', label: 'Auxiliares' },
  { id: 'CATALOGO', label: 'Catálogo de cuentas' },
  { id: 'CONTROL', label: 'Control' },
  { id: 'ELECTRONICA', label: 'Documentos electrónicos' },
  { id: 'CONFIGURACION', label: 'Configuración' },
];

export interface AccountingSectionHeader {
  title: string;
  subtitle: string;
  color: string;
  icon: ReactNode;
}

/**
 * Takes the icon as a component and makes the element itself, so that every header gets the shared
 * colour and an icon hidden from screen readers, which already have the title.
 */
function header(title: string, subtitle: string, Icon: typeof Calculator) {
  return { title, subtitle, color: ACCOUNTING_COLOR, icon: <Icon aria-hidden="true" /> };
}

export const ACCOUNTING_SECTION_HEADERS: Readonly<
  Record<AccountingSection, AccountingSectionHeader>
> = {
  RESUMEN: header('Contabilidad', 'Control y trazabilidad contable', Calculator),
  ESTADOS: header('Estados financieros', 'Balances, resultados y libros', ChartColumn),
  MOVIMIENTOS: header('Movimientos contables', 'Comprobantes y asientos contables', ArrowLeftRight),
  AUXILIARES: header('Auxiliares contables', 'Detalle por cuenta contable', BookOpen),
  CATALOGO: header('Catálogo de cuentas', 'Cuentas y subcuentas', ListTree),
  CONTROL: header('Control contable', 'Períodos, pendientes e incidencias', ShieldCheck),
  ELECTRONICA: header('Documentos electrónicos', 'Integración contable con Alegra', FileCheck),
  CONFIGURACION: header('Configuración contable', 'Empresa y automatizaciones', Settings),
};
