import type { Database, Trigger } from '../contract';
import type { ChangedPlace } from './database/documentStore';

/** Each in a transaction of its own. The write that set a trigger off stands, whatever becomes of it. */
export function runTriggers(
  triggers: readonly Trigger[],
  db: Database,
  changes: readonly ChangedPlace[],
): void {
  for (const { collection, id } of changes) {
    for (const trigger of triggers) {
      if (!trigger.collections.includes(collection)) continue;
      try {
        db.transaction((tx) => trigger.run(tx, id, collection));
      } catch (error) {
        console.error(`Fault in a trigger of ${collection}/${id}:`, error);
      }
    }
  }
}
