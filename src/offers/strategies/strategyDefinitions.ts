/**
 * Holds the Spanish guidance texts on the purpose, meaning and use of a commercial strategy, as
 * constant data without logic. The keys are family names in the form that getStrategyFamily
 * returns, not template ids: DOCENA_13 leads to DOCENA, and REMATAZO contains REMAT, which becomes
 * REMATE. An id outside that function's word list, such as PASAPORTE, is its own key and has to
 * match exactly. Because the record is partial, a lookup can give undefined, which the caller has
 * to handle. The conditions are prose for a reader; numeric thresholds stand separately in the
 * templates' triggers.
 */
export interface DefinicionEstrategia {
  /** One to four words: the commercial purpose. */
  shortDef: string;
  /** One sentence: what the strategy is. */
  longDef: string;
  /** For which products or clients it is meant, and when. */
  logic: string;
}

/** By strategy family; "EXHIBICION" has none. */
export const strategyDefinitions: Readonly<Partial<Record<string, DefinicionEstrategia>>> = {
  DOCENA: {
    shortDef: 'Volumen con unidad gratis',
    longDef:
      'Una unidad extra sin costo por cada docena comprada, que le baja al cliente el costo unitario sin tocar el precio de lista.',
    logic:
      'Sugerirla para productos con inventario alto y buen margen, cuando haya que mover volumen en pocos días.',
  },
  COMBO: {
    shortDef: 'Arrastre de productos lentos',
    longDef:
      'El producto más vendido se ofrece amarrado a uno nuevo o de baja rotación, para que el primero le abra camino al segundo.',
    logic:
      'Cruza los productos con exceso de inventario con los más vendidos. Se ofrece al facturar el producto líder.',
  },
  ESCALERA: {
    shortDef: 'Descuento por cantidad',
    longDef:
      'Escalones de precio que premian al cliente por hacer un pedido más grande y recibirlo completo en una sola entrega.',
    logic:
      'Sugerirla a mayoristas y autoservicios. El descuento se aplica solo al superar las cantidades fijadas.',
  },
  REMATE: {
    shortDef: 'Caja inmediata',
    longDef:
      'Oferta táctica de lotes específicos de mercancía, enviada por mensaje a los clientes para convertir el inventario en efectivo de inmediato.',
    logic:
      'Sugerirla para productos que llevan mucho tiempo sin movimiento y todavía tienen existencias en bodega.',
  },
  SEMILLA: {
    shortDef: 'Presencia en tiendas pequeñas',
    longDef:
      'Exhibidores de bajo costo instalados en tiendas pequeñas para que la marca gane presencia sin quitarle espacio al tendero.',
    logic: 'Sugerirla a clientes con un ticket promedio bajo y una frecuencia de compra alta.',
  },
  ARRIENDO: {
    shortDef: 'Ubicación preferencial',
    longDef:
      'Se entrega producto al cliente a cambio de una ubicación permanente para la marca a la altura de los ojos del comprador.',
    logic:
      'Sugerirla a los clientes que el supervisor elija por su tráfico de compradores y su visibilidad.',
  },
  FACHADA: {
    shortDef: 'Marca en la calle',
    longDef:
      'Inversión en el aviso del negocio del cliente a cambio de su fidelidad y de la exclusividad de nuestras marcas en la categoría.',
    logic:
      'Sugerirla a los clientes de mayores ventas cuyo local queda en una esquina o en una calle concurrida.',
  },
  TOMA: {
    shortDef: 'Activación en tienda',
    longDef:
      'Jornada de activación dentro de la tienda, con impulso y degustación, que acelera la venta del producto al consumidor final.',
    logic:
      'Sugerirla en zonas con muchos clientes donde la rotación de los productos se ha estancado.',
  },
  KIT: {
    shortDef: 'Paquetes de temporada',
    longDef:
      'Paquetes especiales armados para las fechas del calendario en las que el consumidor busca un regalo listo para llevar.',
    logic:
      'Sugerirla en las semanas previas a las fechas festivas nacionales, agrupando productos que se complementan.',
  },
  BILLETE: {
    shortDef: 'Premio al mostrador',
    longDef:
      'Recompensa para las personas que atienden el mostrador y recomiendan nuestro producto cuando el comprador les pide consejo.',
    logic:
      'Sugerirla en negocios donde el dueño no atiende al público y la venta depende de sus empleados.',
  },
  IMPULSO: {
    shortDef: 'Compra por antojo',
    longDef:
      'Productos de bajo precio colgados junto a la caja, para que el comprador se los lleve por impulso con las vueltas.',
    logic:
      'Sugerirla para productos de precio unitario bajo, que el sistema encuentra automáticamente en el catálogo.',
  },
  PASAPORTE: {
    shortDef: 'Hábito de compra',
    longDef:
      'Beneficios que el cliente va ganando con cada compra repetida, hasta que hacernos su pedido se le vuelve una costumbre.',
    logic:
      'Sugerirla para premiar los pedidos consecutivos que superen un monto mínimo fijado de antemano.',
  },
  MADRUGON: {
    shortDef: 'Pedidos a primera hora',
    longDef:
      'Un beneficio para los pedidos hechos temprano en la mañana, que permite planear con tiempo la ruta de entrega del día.',
    logic: 'Sugerirla para los pedidos que entren al sistema antes de la hora de corte fijada.',
  },
  BLINDAJE: {
    shortDef: 'Portafolio concentrado',
    longDef:
      'Asesoría para que el cliente concentre su inventario en marcas de alta rotación y libere el dinero que tiene quieto en la estantería.',
    logic:
      'Sugerirla a clientes que compran grandes volúmenes repartidos entre muchas referencias de una misma categoría.',
  },
  BARRIDO: {
    shortDef: 'Recuperación de clientes',
    longDef:
      'Volver a ganar a los clientes inactivos con un pedido de prueba pequeño, que les permite regresar sin arriesgar su dinero.',
    logic:
      'Sugerirla a los clientes que completan el número de días fijado sin hacer ninguna compra.',
  },
};
