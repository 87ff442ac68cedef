/*
 * Applies a client's writes one after another within a single transaction and checks each against
 * the access rules once it is done. A refusal thrown for any of them leaves through the
 * transaction.
 */
import type { Caller } from '../../contract';
import type { AccessGuard } from '../accessGuard';
import type { Project } from '../project';
import { microsToText } from './time';
import { applyWrite, documentNameOf, type WireWrite } from './writes';

/** Does a client's writes together, or refuses all of them. */
export function commitWrites(
  project: Project,
  guard: AccessGuard,
  caller: Caller | null,
  writes: readonly WireWrite[],
) {
  return project.documents.transaction((pending) => {
    const writeResults = writes.map((write) => {
      const path = project.toPath(documentNameOf(write));
      // Has to be read before the write is applied. When a commit writes the same path twice, the
      // second write finds the first one's result here.
      const before = pending.get(path);
      const result = applyWrite(pending, path, write);
      if (!write.verify) {
        guard.requireWrite(pending, caller, path, before, pending.get(path), pending.at / 1000);
      }
      return result;
    });
    return { commitTime: microsToText(pending.at), writeResults };
  });
}
