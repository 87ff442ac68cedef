import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { Account, Accounts } from '../contract';
import type { DataFile } from './dataFile';

export const SHORTEST_PASSWORD = 6;

const deriveKey = promisify<string, string, number, { N: number }, Buffer>(scrypt);

/** What is kept of an account; times in milliseconds. */
export interface StoredAccount {
  uid: string;
  /** "" for an anonymous one. */
  email: string;
  displayName?: string;
  photoUrl?: string;
  /** Cost, salt and derived key of the password. */
  password?: { cost: number; salt: string; key: string };
  createdAt: number;
  lastSignInAt: number;
  /** Counts the changes of password; refresh tokens from before one no longer count. */
  generation: number;
}

/** From a row that holds nothing else. */
function readAccount(row: unknown): StoredAccount | null {
  const [about] = (row as [string] | undefined) ?? [];
  return about ? JSON.parse(about) : null;
}

/** The sign-in accounts of one project. */
export class AccountStore implements Accounts {
  private readonly statements;
  /** Passwords on their way through the derivation, which happens beside everything else. */
  private readonly underWay = new Map<string, Promise<void>>();

  /** `cost` is that of deriving a key from a password, a power of two. */
  constructor(
    file: DataFile,
    private readonly project: string,
    private readonly cost: number,
    private readonly now: () => number,
  ) {
    this.statements = {
      byUid: file.prepare('select about from accounts where project = ? and uid = ?').raw(),
      byEmail: file.prepare('select about from accounts where project = ? and email = ?').raw(),
      write: file.prepare('insert or replace into accounts values (?, ?, ?, ?)'),
      delete: file.prepare('delete from accounts where project = ? and uid = ?'),
    };
  }

  byUid(uid: string): StoredAccount | null {
    return readAccount(this.statements.byUid.get(this.project, uid));
  }
  byEmail(email: string): StoredAccount | null {
    return readAccount(this.statements.byEmail.get(this.project, email.trim().toLowerCase()));
  }
  write(account: StoredAccount): void {
    const { uid, email } = account;
    this.statements.write.run(this.project, uid, email || null, JSON.stringify(account));
  }

  /** Without an address the account is anonymous. */
  add(email: string, uid = randomBytes(14).toString('hex')): StoredAccount {
    const address = email.trim().toLowerCase();
    if (address && this.byEmail(address)) throw new Error(`${address} has an account already.`);
    const now = this.now();
    const account = { uid, email: address, createdAt: now, lastSignInAt: now, generation: 0 };
    this.write(account);
    return account;
  }
  create(email: string, password: string): Account {
    const account = this.add(email);
    this.setPassword(account.uid, password);
    return { uid: account.uid, email: account.email };
  }
  delete(uid: string): void {
    this.statements.delete.run(this.project, uid);
  }

  /** Takes effect a moment later; `settled` waits for it. */
  setPassword(uid: string, password: string): void {
    if (password.length < SHORTEST_PASSWORD) throw new Error('The password is too short.');
    const previous = this.underWay.get(uid);
    const work = (async () => {
      await previous;
      const salt = randomBytes(16).toString('hex');
      const key = await deriveKey(password, salt, 32, { N: this.cost });
      const account = this.byUid(uid);
      if (!account) return;
      const kept = { cost: this.cost, salt, key: key.toString('hex') };
      this.write({ ...account, password: kept, generation: account.generation + 1 });
    })();
    this.underWay.set(uid, work);
    void work.finally(() => {
      if (this.underWay.get(uid) === work) this.underWay.delete(uid);
    });
  }
  async settled(): Promise<void> {
    await Promise.all(this.underWay.values());
  }

  async hasPassword(email: string, password: string): Promise<boolean> {
    await this.settled();
    const known = this.byEmail(email)?.password;
    if (!known) return false;
    const key = await deriveKey(password, known.salt, 32, { N: known.cost });
    return timingSafeEqual(key, Buffer.from(known.key, 'hex'));
  }
}
