import type { ResumenDiario } from '@/core/services/dailySummaries';
import { getRoleCategory } from '@/core/users/roleCategories';
import { type DemoWorld, pastMoment, personName, takeInTurn } from './world';

const FIELD_WORKERS = ['carlos-ruiz', 'diana-salas', 'paula-rincon', 'jorge-pena', 'ivan-molina'];

/** How the field workers' days went, one summary each for every working day from `first` to `last` working days ago. */
export function layOutDaySummaries(world: DemoWorld, first: number, last: number): void {
  const { texts } = world.files;
  for (const [place, id] of FIELD_WORKERS.entries()) {
    const rol = getRoleCategory(world.users.get(id)?.roleId);
    const entries = texts.daySummaries[rol] ?? [];
    // Two people of one role don't tell the same on the same day.
    const next = takeInTurn([...entries.slice(place % 2), ...entries.slice(0, place % 2)]);
    for (let day = first; day <= last; day += 1) {
      const fecha = world.calendar.workingDay(-day);
      const summary: ResumenDiario = {
        ...next(),
        id: `${id}_${fecha}`,
        vendedorId: id,
        usuarioNombre: personName(world, id),
        rol,
        fecha,
        createdAt: pastMoment(world, fecha, '17:50'),
      };
      world.records.put('resumenes_diarios', summary);
    }
  }
}
