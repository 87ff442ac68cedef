import { createTextSharing, shareTexts } from '@/core/lists/sharedTexts';
import { buildVendorCommercialIndex } from '@/seller/index/buildVendorCommercialIndex';
import { type IndexCommand, type IndexReply, sliceIndex } from '@/seller/index/indexMessages';
import { readStoredIndex, saveIndex } from '@/seller/index/indexStore';
import type { ProjectedRecord, SourceList } from '@/seller/index/vendorDataIndex';

const failed = (of: 'build' | 'save', error: unknown): IndexReply => ({
  kind: 'end',
  failure: { of, text: error instanceof Error ? error.message : String(error) },
});

/** The worker's side of one restore or one build; gives the function that takes the page's commands. */
export function answerIndexCommands(
  reply: (message: IndexReply) => void,
): (command: IndexCommand) => Promise<void> {
  const sources: Record<SourceList, ProjectedRecord[]> = {
    orders: [],
    visits: [],
    clients: [],
    products: [],
  };
  const shareText = createTextSharing();
  let slices: Iterator<IndexReply> | undefined;
  /** A built index is stored once the page has it: nobody waits for that. */
  let save = async () => {};

  async function sendNext(): Promise<void> {
    const slice = slices?.next();
    if (slice && !slice.done) return reply(slice.value);
    await save().then(
      () => reply({ kind: 'end' }),
      (error) => reply(failed('save', error)),
    );
  }

  async function answer(command: IndexCommand): Promise<void> {
    if (command.kind === 'sources') {
      shareTexts(command.records, shareText);
      sources[command.list].push(...command.records);
      return;
    }
    if (command.kind === 'restore') {
      const index = await readStoredIndex(command.recordKey, command.userId);
      if (index) slices = sliceIndex(index);
    }
    if (command.kind === 'build') {
      const { recordKey, userId, currentUser, userIds } = command;
      const index = buildVendorCommercialIndex({ ...sources, userId, currentUser, userIds });
      slices = sliceIndex(index);
      save = () => saveIndex(recordKey, index);
    }
    await sendNext();
  }

  return (command) => answer(command).catch((error) => reply(failed('build', error)));
}
