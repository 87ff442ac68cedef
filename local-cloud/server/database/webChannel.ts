// The stream on which the SDK keeps its live queries and its writes: what the server says goes down one long GET after
// the other, what the client says comes in POSTs.
import { randomBytes } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { readBody } from '../httpAnswers';

const HEARTBEAT = 25_000;
/** The client opens another GET when nothing came for one and a half times this long. */
const PROMISED_HEARTBEAT = HEARTBEAT + 5000;
/** A closed tab doesn't always say goodbye. */
const FORGOTTEN_AFTER = 60_000;
/** Characters in one chunk; the client takes small ones in faster than large ones. */
const CHUNK = 16 * 1024;
/** After so many characters a GET ends, so that the next one confirms them and they can be forgotten. */
const LINE = 8 * 1024 * 1024;

/** The length counts UTF-16 units, as the client cuts a JavaScript string by it. */
const toChunk = (text: string) => `${text.length}\n${text}`;
const textHeaders = { 'Content-Type': 'text/plain; charset=utf-8', 'Cache-Control': 'no-store' };

interface Message {
  id: number;
  text: string;
}

export class Channel {
  readonly id = randomBytes(12).toString('hex');
  onMessage: (text: string) => void = () => {};
  onClose: () => void = () => {};
  private isClosed = false;
  private lastReceived = -1;
  /** Messages without an id yet; long rows of them are made while the line takes them. */
  private readonly waiting: Iterator<string>[] = [];
  private lastId = 0;
  private unconfirmed: Message[] = [];
  private unconfirmedLength = 0;
  private lastSent = 0;
  private line: ServerResponse | null = null;
  private lineLength = 0;
  private isPolling = false;
  private isFlushPlanned = false;
  /** What the client said before its first GET was open; null from then on. */
  private early: URLSearchParams[] | null = null;
  private forgetting: NodeJS.Timeout | undefined;
  private readonly heartbeat = setInterval(() => {
    if (this.line) this.say('["noop"]');
  }, HEARTBEAT);

  /** `authorization` is the header with the caller's token, "" without one. */
  constructor(
    readonly project: string,
    readonly authorization: string,
  ) {
    this.forgetWhenAbandoned();
  }

  send(message: object): void {
    this.say(`[${JSON.stringify(message)}]`);
  }
  /** Messages as JSON texts, taken from the row no faster than the client reads them. */
  sendRow(messages: Iterable<string>): void {
    const inner = messages[Symbol.iterator]();
    this.queue({
      next() {
        const { done, value } = inner.next();
        return done ? { done, value: undefined } : { value: `[${value}]` };
      },
    });
  }
  private say(payload: string): void {
    this.queue([payload][Symbol.iterator]());
  }
  private queue(payloads: Iterator<string>): void {
    this.waiting.push(payloads);
    if (this.isFlushPlanned) return;
    this.isFlushPlanned = true;
    setImmediate(() => {
      this.isFlushPlanned = false;
      this.flush();
    });
  }

  private nextMessage(): Message | null {
    const first = this.unconfirmed[0];
    const again = first && this.unconfirmed[this.lastSent + 1 - first.id];
    if (again) return again;
    while (this.waiting[0]) {
      const { done, value } = this.waiting[0].next();
      if (done) {
        this.waiting.shift();
        continue;
      }
      const message = { id: ++this.lastId, text: `[${this.lastId},${value}]` };
      this.unconfirmed.push(message);
      this.unconfirmedLength += message.text.length;
      return message;
    }
    return null;
  }

  private nextChunk(): string {
    const texts: string[] = [];
    let length = 0;
    while (length < CHUNK) {
      const message = this.nextMessage();
      if (!message) break;
      texts.push(message.text);
      length += message.text.length;
      this.lastSent = message.id;
    }
    return texts.length ? toChunk(`[${texts.join(',')}]`) : '';
  }

  /** Writes what there is, as fast as the line takes it. */
  private flush(): void {
    const { line } = this;
    if (!line || line.writableNeedDrain) return;
    while (this.lineLength < LINE) {
      const chunk = this.nextChunk();
      if (!chunk) break;
      this.lineLength += chunk.length;
      if (!line.write(chunk)) {
        line.once('drain', () => this.flush());
        return;
      }
    }
    if (this.lineLength >= LINE || (this.isPolling && this.lineLength)) this.endLine();
  }
  private endLine(): void {
    this.line?.end();
    this.line = null;
    this.forgetWhenAbandoned();
  }

  private confirm(id: number): void {
    const first = this.unconfirmed[0];
    if (!first || id < first.id) return;
    for (const { text } of this.unconfirmed.splice(0, id + 1 - first.id)) {
      this.unconfirmedLength -= text.length;
    }
  }

  /** The client's GET, down which the messages go from now on. */
  takeLine(query: URLSearchParams, response: ServerResponse): void {
    this.line?.end();
    this.line = response;
    this.lineLength = 0;
    this.isPolling = query.get('CI') === '1';
    this.lastSent = Number(query.get('AID'));
    this.confirm(this.lastSent);
    clearTimeout(this.forgetting);
    response.writeHead(200, textHeaders).flushHeaders();
    response.on('close', () => {
      if (this.line !== response) return;
      this.line = null;
      this.forgetWhenAbandoned();
    });
    if (this.early) {
      this.say('["noop"]');
      setTimeout(() => {
        const forms = this.early ?? [];
        this.early = null;
        for (const form of forms) this.hear(form);
      }, 1);
    }
    this.flush();
  }

  /**
   * Messages that came with the opening wait for the first GET and a word on it: a client that hears nothing within
   * four times the duration of the opening takes the line for a buffering proxy, and polls from then on.
   */
  open(form: URLSearchParams): void {
    this.early = [form];
  }
  receive(query: URLSearchParams, form: URLSearchParams, response: ServerResponse): void {
    if (query.has('AID')) this.confirm(Number(query.get('AID')));
    const state = [this.line ? 1 : 0, this.lastSent, this.unconfirmedLength];
    response.writeHead(200, textHeaders).end(toChunk(JSON.stringify(state)));
    // On a busy machine the next POST may overtake the first GET.
    if (this.early) this.early.push(form);
    else this.hear(form);
  }
  private hear(form: URLSearchParams): void {
    const first = Number(form.get('ofs'));
    const count = Number(form.get('count'));
    for (let index = 0; index < count && !this.isClosed; index++) {
      const text = form.get(`req${index}___data__`);
      // A POST whose answer got lost comes again.
      if (text === null || first + index <= this.lastReceived) continue;
      this.lastReceived = first + index;
      this.onMessage(text);
    }
  }

  private forgetWhenAbandoned(): void {
    clearTimeout(this.forgetting);
    if (!this.isClosed) this.forgetting = setTimeout(() => this.close(), FORGOTTEN_AFTER);
  }
  /** Asks the client to come back soon; after a line that just broke it waits for many seconds. */
  stop(): void {
    this.say('["stop"]');
    this.flush();
    this.close();
  }
  /** Breaks the line without a word. */
  cut(): void {
    this.line?.destroy();
    this.close();
  }
  close(): void {
    if (this.isClosed) return;
    this.isClosed = true;
    clearInterval(this.heartbeat);
    clearTimeout(this.forgetting);
    this.line?.end();
    this.line = null;
    this.onClose();
  }
}

export class Channels {
  private readonly channels = new Map<string, Channel>();

  /** `accept` gives a new channel its handlers; `service` is "Listen" or "Write". */
  constructor(private readonly accept: (service: string, channel: Channel) => void) {}

  async answer(
    service: string,
    query: URLSearchParams,
    request: IncomingMessage,
    response: ServerResponse,
  ): Promise<void> {
    const form = new URLSearchParams(
      request.method === 'POST' ? (await readBody(request)).toString() : '',
    );
    const id = query.get('SID');
    if (!id) return this.open(service, query, form, response);
    const channel = this.channels.get(id);
    if (query.get('TYPE') === 'terminate') {
      channel?.close();
      response.writeHead(200).end();
    } else if (!channel) {
      // The client looks for these two words after the first character, and then opens a new channel at once.
      response.writeHead(400, textHeaders).end('Error: Unknown SID');
    } else if (request.method === 'GET') {
      channel.takeLine(query, response);
    } else {
      channel.receive(query, form, response);
    }
  }

  private open(
    service: string,
    query: URLSearchParams,
    form: URLSearchParams,
    response: ServerResponse,
  ): void {
    const project = query.get('database')?.split('/')[1] ?? '';
    const authorization = /^authorization:(.*)$/im.exec(form.get('headers') ?? '')?.[1] ?? '';
    const channel = new Channel(project, authorization.trim());
    this.accept(service, channel);
    const closed = channel.onClose;
    channel.onClose = () => {
      this.channels.delete(channel.id);
      closed();
    };
    this.channels.set(channel.id, channel);
    const created = [[0, ['c', channel.id, '', 8, 12, PROMISED_HEARTBEAT]]];
    response.writeHead(200, textHeaders).end(toChunk(JSON.stringify(created)));
    channel.open(form);
  }

  stopAll(): void {
    for (const channel of [...this.channels.values()]) channel.stop();
  }
  cutThoseOf(project: string): void {
    for (const channel of [...this.channels.values()])
      if (channel.project === project) channel.cut();
  }
}
