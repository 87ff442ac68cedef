/*
 * Walks through the screens of a company without data and checks that each says so in its own
 * words. The tables pair a screen, report or phone tile with the text expected there, and two
 * functions go through them, one for the office and one for the phones. The walk has to come
 * before anything is created, since a single order or product would replace these texts.
 */
import type { Person } from '../kit/person';
import { DELIVERER, type Employee, MERCHANDISER, PASSWORD, SELLER, SUPERVISOR } from './cast';
import { expectToRead, open, openReport, press } from './office';

// What each screen says to a company that has nothing yet.

const MENU = {
  KPI: 'No hay indicadores en esta vista.',
  Chart: 'Gráficos KPI',
  CRM: '0 oportunidades abiertas',
  Accion: 'PLANES ACTIVOS (0)',
  Ventas: 'Sin indicadores configurados',
  Pedidos: 'No hay pedidos guardados.',
  Cargue: 'No hay pedidos para esta fecha/filtro.',
  Entregas: 'No hay pedidos pendientes',
  Contactos: 'No se encontraron resultados.',
  Visitas: 'Aún no has creado ninguna ruta',
  Inventario: 'Stock Acción No hay productos.',
  Productos: 'Validación Acciones No hay productos.',
  Incentivos: 'No hay reglas configuradas.',
  Contabilidad: 'La contabilidad aún no está inicializada',
  'Análisis financiero': 'Utilidad Neta $0',
  Mercancia: 'Total $0',
  'Flujo Caja': 'No hay manifiestos para el rango seleccionado.',
  Gastos: 'No hay gastos registrados hoy',
  'Gastos Generales': 'No hay gastos registrados en el periodo seleccionado.',
  Compras: 'Aún no hay facturas registradas.',
  'Buzón ERP': 'No hay facturas en esta bandeja',
};

/** Without those that the menu has too. */
const REPORTS = {
  'REPORTE INVENTARIO': 'No hay productos para mostrar en esta clase.',
  BITÁCORA: 'No se han encontrado registros de cambios manuales.',
  'AUDITORÍA DE COSTOS': 'No hay desvíos de costos para mostrar.',
  'KARDEX PRODUCTO': 'Agrega productos al catalogo',
  'KARDEX CLIENTE': 'Busca un cliente',
  ASISTENTE: 'Selecciona un producto para analizar la compra',
  RESÚMENES: 'Sin ruta asignada para este día.',
  'ANÁLISIS ENTREGAS': 'No hay novedades registradas',
  'REPORTE DE DESEMPEÑO': 'Selecciona un colaborador',
  LOGÍSTICA: 'Manifiestos Creados 0',
  DESARROLLO: 'Sin registros',
  'NO VENTA': 'No se encontraron registros',
  'GESTIÓN FINANCIERA': 'No hay productos.',
};

/**
 * The key is the employee object itself, not its name, so a lookup works with the constants of the
 * cast and not with a copy of them.
 */
const TILES = new Map<Employee, Record<string, string>>([
  [
    SELLER,
    {
      'RUTA HOY': 'No hay clientes asignados a tu ruta para hoy.',
      AVANCE: 'Meta no disponible',
      'MIS PEDIDOS': 'No hay pedidos guardados.',
      OFERTAS: 'No hay ofertas activas en este momento.',
      'SIN STOCK': 'No hay productos cargados para verificar el stock.',
      INCENTIVOS: 'No tienes incentivos asignados en este momento.',
    },
  ],
  [MERCHANDISER, { VISITA: 'No hay visitas para la fecha seleccionada.', AVANCE: 'Hechas 0' }],
  [
    SUPERVISOR,
    {
      Actividad: 'Aún no hay actividad registrada en el módulo supervisor.',
      Auditoría: 'No se encontraron resultados',
    },
  ],
  [DELIVERER, { Entrega: 'Sin rutas asignadas' }],
]);

export async function lookThroughEmptyOffice(laura: Person) {
  // Read before the first screen is opened, as the dashboard figure belongs to the page shown
  // after sign-in.
  await expectToRead(laura, 'Ventas Mes $0');
  for (const [screen, missing] of Object.entries(MENU)) {
    await open(laura, screen);
    await expectToRead(laura, missing);
  }
  // Reports are reached by a different helper than the menu's screens, which is why they have a
  // table of their own.
  for (const [report, missing] of Object.entries(REPORTS)) {
    await openReport(laura, report);
    await expectToRead(laura, missing);
  }
}

/** Ends on the phone's first screen, where it stays open while the office fills the company. */
export async function signInToEmptyPhone(person: Person, employee: Employee) {
  await person.goTo();
  await person.signIn(employee.role, employee.name, PASSWORD);
  // An employee without an entry is signed in and left on the first screen, with no tile checked.
  for (const [tile, missing] of Object.entries(TILES.get(employee) ?? {})) {
    await press(person, tile);
    await expectToRead(person, missing);
    // The way back goes by one of three names, and the pattern takes whole names so that no other
    // button matches. It also runs after the last tile, which is what leaves the phone on its
    // first screen.
    await press(person, /^(DSH|Dash|Inicio)$/);
  }
}
