/*
 * Answers the write batches that arrive on one channel. Each message is chained to a shared
 * promise, so a batch starts only after the one before it has been answered or refused. A message
 * without writes is greeted with the stream's id; the others may first meet a planned failure and
 * are then committed. The first refusal, or the channel's closing, ends the stream for batches
 * still waiting.
 */
import type { AccessGuard } from '../accessGuard';
import { delayOf, refusalOf } from '../failures';
import type { Project } from '../project';
import { toRefusal } from '../refusal';
import { commitWrites } from './commits';
import type { Channel } from './webChannel';
import { documentNameOf, type WireWrite } from './writes';

/** Takes a client's batches one after the other, in the order in which they were made. */
export class WriteStream {
  private answers = 0;
  private turn: Promise<void> = Promise.resolve();
  /** After a refusal the client sends what followed again, on a new stream. */
  private isOver = false;

  constructor(
    private readonly project: Project,
    private readonly guard: AccessGuard,
    private readonly channel: Channel,
  ) {
    channel.onMessage = (text) => {
      const { writes }: { writes?: WireWrite[] } = JSON.parse(text);
      this.turn = this.turn.then(() => (writes ? this.write(writes) : this.greet()));
    };
    channel.onClose = () => {
      this.isOver = true;
    };
  }

  private answer(message: object): void {
    // The token is the running count of answers: the first is "1", sent as "MQ==".
    const streamToken = Buffer.from(String(++this.answers)).toString('base64');
    this.channel.send({ streamToken, ...message });
  }
  private greet(): void {
    this.answer({ streamId: this.channel.id });
  }

  private async write(writes: WireWrite[]): Promise<void> {
    // Checked when the turn comes, not on arrival, because an earlier batch may have been refused
    // meanwhile.
    if (this.isOver) return;
    try {
      const caller = this.project.callerOf(this.channel.authorization);
      const failure = this.project.failures?.take({
        call: 'write',
        paths: writes.map((write) => this.project.toPath(documentNameOf(write))),
        uid: caller?.uid ?? '',
        content: writes,
      });
      if (failure?.how === 'refuse') throw refusalOf(failure);
      const result = commitWrites(this.project, this.guard, caller, writes);
      // The commit stands here, and the client merely doesn't learn of it; a refusal above comes
      // before anything is written.
      if (failure?.how === 'loseAnswer') return this.channel.cut();
      await delayOf(failure ?? null);
      this.answer(result);
    } catch (error) {
      this.isOver = true;
      this.channel.send(toRefusal(error).answer);
    }
  }
}
