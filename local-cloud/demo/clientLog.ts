/*
 * Fills `clientes_comentarios` in two passes that share `put`, which names the author and uses one
 * moment for all three dates. The first pass ties each typed text to a client, drawn by chance
 * from the author's own if there are some, and spaces the texts over about a year. The second
 * spreads invoice, incident and visit texts over orders of the last two months, dated by the
 * order's `updatedAt`, so deliveries have to be laid out first for those dates to follow the
 * stops.
 */
import type { Cliente } from '@/core/records/cliente';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import { seededChance } from './material/chance';
import type { DemoOrder } from './orders';
import { picture } from './pictures';
import { type DemoWorld, personName } from './world';

/** Entries of the client log: those that people type, spread over the year, and those that other screens leave. */
export function layOutClientLog(world: DemoWorld, orders: readonly DemoOrder[]): void {
  const { texts, clients } = world.files;
  const chance = seededChance(53);
  const put = (id: string, at: Date, author: string, entry: Omit<ClienteComentario, 'id'>) =>
    world.records.put('clientes_comentarios', {
      id,
      usuario: personName(world, author),
      usuarioId: author,
      ...entry,
      fecha: at.toISOString(),
      createdAt: at,
      updatedAt: at,
    });

  const open = clients.filter(({ activo }) => activo !== false);
  const about = (client: Cliente) => ({
    clienteCodigo: client.codigo,
    clienteId: client.codigo,
    clienteNombre: client.nombre_negocio ?? client.nombre,
  });
  for (const [index, { author, text, photo }] of texts.clientComments.entries()) {
    const own = open.filter(({ vendedor_id }) => vendedor_id === author);
    const candidates = own.length > 0 ? own : open;
    // An empty list gives index 0 and no client, so the text is left out and its number stays
    // unused.
    const client = candidates[Math.floor(chance() * candidates.length)];
    if (!client) continue;
    // With 36 texts, index 0 falls 1 day ago and index 35 falls 351 days ago.
    const daysAgo = 1 + Math.floor((index * 360) / texts.clientComments.length);
    const at = world.calendar.moment(
      world.calendar.day(-daysAgo),
      `${9 + (index % 8)}`.padStart(2, '0').concat(':20'),
    );
    put(`comentario-${index + 1}`, at, author, {
      ...about(client),
      comentario: text,
      ...(photo && { imageUrl: picture(photo) }),
    });
  }

  const recent = orders.filter(({ daysAgo, outcome }) => daysAgo > 0 && daysAgo < 60 && outcome);
  const incidents = recent.filter(({ outcome }) => outcome?.estadoFinal !== 'ENTREGADO_TOTAL');
  const fromOrder = (
    kind: string,
    author: string,
    origen: string,
    comments: readonly string[],
    source: readonly DemoOrder[],
  ) => {
    for (const [index, comentario] of comments.entries()) {
      // Picks at even steps: 4 texts over 10 orders take orders 0, 2, 5 and 7, while over 2 orders
      // they take 0, 0, 1 and 1.
      const entry = source[Math.floor((index * source.length) / comments.length)];
      if (!entry) return;
      const { order, client } = entry;
      put(`comentario-${kind}-${index + 1}`, order.updatedAt, author, {
        ...about(client),
        comentario,
        origen,
        pedidoId: order.id,
        facturaNum: order.facturaNum,
      });
    }
  };
  fromOrder('factura', 'luz-marina-ospina', 'COMENTARIO_FACTURA', texts.invoiceComments, recent);
  fromOrder('novedad', 'oscar-tafur', 'ENTREGAS_MANAGER', texts.incidentComments, incidents);
  fromOrder(
    'visita',
    'paula-rincon',
    'VISITA_MERCADERISTA',
    texts.visitReports.PROGRAMADA ?? [],
    recent,
  );
}
