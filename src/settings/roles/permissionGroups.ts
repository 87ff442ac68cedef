/*
 * Arranges the flat permission catalogue into named groups, each split into headed sections for
 * display. A table of subdivisions gives some groups their headings and the patterns that sort
 * keys under them; a group that isn't in the table gets one section without a heading. The
 * catalogue is sorted once by label, and the later filters keep that order within each section.
 */
import type { PermissionCatalogEntry } from '@/core/permissions/permissionCatalog';

export interface PermissionSection {
  /** Null: shown without a heading. */
  heading: string | null;
  permissions: PermissionCatalogEntry[];
}

export interface PermissionGroup {
  name: string;
  /** Never empty ones. */
  sections: PermissionSection[];
}

interface Subdivision {
  /** In the order in which they are shown. */
  headings: readonly (string | null)[];
  /** The first pattern that a key matches names its heading. */
  patterns: readonly (readonly [RegExp, string])[];
  /**
   * Heading for keys that match no pattern. It has to be among the headings, as do those of the
   * patterns, or the keys sent to it would appear in no section.
   */
  rest: string | null;
}

const UNDIVIDED: Subdivision = { headings: [null], patterns: [], rest: null };

/**
 * Pattern order matters where two overlap: "facturas_venta_electronicas:ver" fits both the first
 * and the last pattern of Contabilidad and so lands in "Compatibilidad".
 */
const SUBDIVISIONS: Readonly<Record<string, Subdivision>> = {
  CRM: {
    headings: [null, 'Tareas', 'Oportunidades', 'Actividades', 'Campañas'],
    patterns: [
      [/^tareas:/, 'Tareas'],
      [/^crm:oportunidades_/, 'Oportunidades'],
      [/^crm:actividades_/, 'Actividades'],
      [/^crm:campanas_/, 'Campañas'],
    ],
    rest: null,
  },
  Contabilidad: {
    headings: ['Vistas', 'Operación', 'Configuración', 'Documentos electrónicos', 'Compatibilidad'],
    patterns: [
      [
        /^(contabilidad:(ver|crear_borradores|configurar)|facturas_venta_electronicas:ver)$/,
        'Compatibilidad',
      ],
      [/^contabilidad:ver_/, 'Vistas'],
      [/^contabilidad:(configurar|administrar)_/, 'Configuración'],
      [/^(facturas_venta_electronicas|documentos_electronicos):/, 'Documentos electrónicos'],
    ],
    rest: 'Operación',
  },
};

const { compare } = new Intl.Collator('es', { sensitivity: 'base' });

/** The catalogue as the role editor shows it: groups and keys in Spanish alphabetical order. */
export function groupPermissions(catalog: readonly PermissionCatalogEntry[]): PermissionGroup[] {
  // Sorts a copy, since sort works in place and the catalogue belongs to the caller.
  const sorted = [...catalog].sort((a, b) => compare(a.label, b.label));
  const groupOf = ({ group }: PermissionCatalogEntry) => group || 'General';
  return [...new Set(catalog.map(groupOf))].sort(compare).map((name) => {
    const { headings, patterns, rest } = SUBDIVISIONS[name] ?? UNDIVIDED;
    const headingOf = (id: string) => patterns.find(([pattern]) => pattern.test(id))?.[1] ?? rest;
    const entries = sorted.filter((entry) => groupOf(entry) === name);
    const sections = headings.map((heading) => ({
      heading,
      permissions: entries.filter(({ id }) => headingOf(id) === heading),
    }));
    return { name, sections: sections.filter(({ permissions }) => permissions.length) };
  });
}
