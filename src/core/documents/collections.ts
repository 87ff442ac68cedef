export const ROLES_COLLECTION = 'roles';
export const OPTIMIZED_ROUTES_COLLECTION = 'rutas_optimizadas';
export const OPTIMIZED_ROUTE_SUMMARIES_COLLECTION = 'rutas_optimizadas_resumen';
