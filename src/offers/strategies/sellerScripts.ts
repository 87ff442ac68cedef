/**
 * Gives sellers a ready-made pitch for each strategy family, together with the client's situation
 * that calls for it. The table is plain data, looked up by family key; its type makes a missing
 * family `undefined`, so a caller has to handle having no guide. The quotation marks belong to the
 * spoken text, and a note in square brackets before them says how to send it or whom to address,
 * as for REMATE and BILLETE. Figures in a pitch, such as thirteen units for the price of twelve
 * under DOCENA, are just wording and must be changed by hand if the offer changes.
 */
export interface GuiaAsesor {
  /** The client's situation in which the guide applies. */
  context: string;
  /** What the seller says. */
  script: string;
}

/** By strategy family. */
export const sellerScripts: Readonly<Partial<Record<string, GuiaAsesor>>> = {
  DOCENA: {
    context: 'El cliente se queja de los costos o de su margen estrecho.',
    script:
      '"Don Jorge, hagamos la cuenta: usted me paga doce unidades y yo le entrego trece. Esa última es ganancia limpia para su negocio, cada unidad le sale más barata y no tiene que subirle el precio a nadie. ¿Cuántas docenas le anoto?"',
  },
  COMBO: {
    context: 'El cliente duda en invertir en productos nuevos para su tienda.',
    script:
      '"Doña Marta, el producto que usted más vende viene hoy en combo con este nuevo, a un precio especial por los dos. Con el que ya conoce recupera la plata, y el otro lo prueba casi sin riesgo. ¿Le dejo un combo para empezar?"',
  },
  ESCALERA: {
    context: 'El cliente tiene solvencia, pero hace pedidos pequeños y frecuentes.',
    script:
      '"Don Hernán, usted me pide poquito varias veces al mes y así está dejando plata sobre la mesa. Si juntamos todo en una sola entrega, sube de escalón y el descuento le mejora de una vez. ¿Miramos cuánto le falta para llegar?"',
  },
  REMATE: {
    context: 'Se necesita efectivo con urgencia y hay que desocupar la bodega.',
    script:
      '[Enviar por WhatsApp] "Buenos días, doña Rosa. Solo por hoy tenemos un lote en remate, con un descuento que no se repite. Son pocas unidades y salen por orden de llegada. Respóndame con la cantidad y se la separo ya mismo."',
  },
  SEMILLA: {
    context: 'La tienda es pequeña y casi no tiene espacio en la estantería.',
    script:
      '"Doña Luz, sé que aquí cada centímetro cuenta. Le instalo sin costo este exhibidor pequeño, que cabe en cualquier rincón y no le quita estantería. Usted solo lo mantiene surtido y el producto se ofrece solo. ¿Dónde se lo pongo?"',
  },
  ARRIENDO: {
    context: 'Nuestro producto está mal ubicado y el comprador no lo ve.',
    script:
      '"Don Álvaro, allá abajo el producto no se ve y por eso rota despacio. Si me deja este espacio a la altura de los ojos, yo se lo reconozco cada mes con mercancía sin costo. Usted vende más y además cobra arriendo. ¿Lo acomodamos?"',
  },
  FACHADA: {
    context: 'Un cliente estratégico y concurrido necesita arreglar su local.',
    script:
      '"Don Gustavo, por esta esquina pasa todo el barrio y su negocio merece lucirse. Nosotros ponemos el aviso nuevo y la pintura, y usted nos da la exclusividad de la categoría. ¿Le parece si tomo las medidas de la fachada hoy mismo?"',
  },
  TOMA: {
    context: 'El cliente tiene mercancía represada y no tiene efectivo para pedir.',
    script:
      '"Doña Carmen, hoy no vengo a venderle, vengo a ayudarle a vender. Le traemos una impulsadora, música y degustación para sacar la mercancía que tiene quieta. Cuando recupere la plata hablamos del pedido. ¿Qué día le sirve más?"',
  },
  KIT: {
    context: 'Se acerca una temporada de fiestas o una fecha de regalos.',
    script:
      '"Doña Patricia, ya viene la temporada y la gente va a entrar buscando un detalle listo para regalar. Estos kits llegan armados y empacados, y le dejan más ganancia que los productos sueltos. ¿Cuántos le separo antes de que se agoten?"',
  },
  BILLETE: {
    context: 'El dueño no permanece en el negocio y vende el dependiente.',
    script:
      '[Dirigido al dependiente] "Usted es quien aconseja a los clientes, y eso queremos premiarlo. Recomiende nuestro producto y, al cumplir la meta de unidades, le entrego un incentivo solo para usted. ¿Empezamos a contar desde hoy?"',
  },
  IMPULSO: {
    context: 'A los compradores les quedan monedas de las vueltas en la caja.',
    script:
      '"Don Pedro, esas monedas de las vueltas se le están yendo por la puerta. Colguemos esta tira al lado de la caja: el cliente la ve mientras paga, se antoja y deja aquí el sencillo. No le ocupa espacio. ¿Ensayamos con una esta semana?"',
  },
  PASAPORTE: {
    context: 'El cliente compra de vez en cuando, sin un ritmo fijo.',
    script:
      '"Doña Gloria, le traje su pasaporte de compras. Cada pedido que pase del monto mínimo le da un sello, y al completar los sellos seguidos reclama su premio. Es surtir lo de siempre, pero ganando. ¿Le pongo el primero con el pedido de hoy?"',
  },
  MADRUGON: {
    context: 'La demanda está baja y hay que aprovechar mejor el reparto.',
    script:
      '"Don Ricardo, al que madruga le va mejor: si me confirma el pedido antes de la hora de corte, recibe un beneficio adicional y su mercancía sale de primera en la ruta. Así tiene la tienda surtida más temprano. ¿Lo dejamos listo ya?"',
  },
  BLINDAJE: {
    context: 'El cliente reparte su inventario entre muchas marcas de baja rotación.',
    script:
      '"Don Fabio, tiene mucha plata dormida en marcas que casi no salen. Si concentra la compra en las que más rotan, recupera el dinero más rápido y se le vence menos mercancía. Yo le ayudo a escogerlas. ¿Revisamos juntos la estantería?"',
  },
  BARRIDO: {
    context: 'El cliente dejó de comprarnos desde hace ya varias semanas.',
    script:
      '"Doña Inés, hace rato no sabemos de usted y queremos volver a atenderla. Cuénteme en qué le fallamos. Le propongo un pedido pequeño de prueba, con descuento de bienvenida, y usted decide si seguimos. ¿Qué le hace falta hoy?"',
  },
  EXHIBICION: {
    context: 'Un distribuidor o supermercado tiene espacio para exhibiciones adicionales.',
    script:
      '"Don Mauricio, este pasillo tiene mucho tráfico y le puede producir más. Le montamos una exhibición temática completa, con decoración y material por nuestra cuenta, para que nadie pase sin verla. ¿Me presta el espacio este mes?"',
  },
};
