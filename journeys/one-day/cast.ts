import type { LoginCard } from '../kit/person';

export const PASSWORD = 'clave-1234';

export interface Employee {
  name: string;
  /** The name of the role, and of its card on the login screen. */
  role: LoginCard;
  /** Boxes of the role editor; a group's name ticks the whole group. */
  rights: string[];
}

export const SELLER: Employee = {
  name: 'Carlos Ruiz',
  role: 'Vendedor',
  rights: [
    'Ver Lista de Pedidos',
    'Crear Pedidos Nuevos',
    'Ver Catálogo de Productos',
    'Ver Lista de Clientes',
    'Visitas',
    'Ver Ofertas y Promociones',
    'Ver Tablero de Incentivos',
  ],
};
export const MERCHANDISER: Employee = {
  name: 'Paula Rincón',
  role: 'Mercaderista',
  rights: ['Visitas'],
};
export const SUPERVISOR: Employee = {
  name: 'Sofía Mejía',
  role: 'Supervisor',
  rights: ['Ver Lista de Clientes'],
};
export const DELIVERER: Employee = {
  name: 'Jorge Peña',
  role: 'Entregador',
  rights: ['Registrar Entregas Realizadas'],
};

export const ANA = 'Tienda Ana';
export const BETO = 'Bodega Beto';
export const CELIA = 'Granero Celia';
export const SUPPLIER = 'Molinos Andina';
export const OFFER = 'Arroz 12 + 1';
export const NO_SALE_REASON = 'SIN DINERO';
