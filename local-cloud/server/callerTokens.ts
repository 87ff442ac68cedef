import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import type { Caller } from '../contract';

export interface TokenClaims {
  /** The project. */
  aud: string;
  /** The account. */
  sub: string;
  email?: string;
  /** Set in refresh tokens, which prove nothing but the right to new ones. */
  use?: 'refresh';
  [claim: string]: unknown;
}

const encode = (content: object) => Buffer.from(JSON.stringify(content)).toString('base64url');

/** Sign-in tokens of all projects, signed so that nobody can make one up. */
export class CallerTokens {
  constructor(private readonly key: string) {}

  private signatureOf(text: string): Buffer {
    return createHmac('sha256', this.key).update(text).digest();
  }

  /** No two are alike: the SDK ignores an answer whose token it already has, and all that comes with it. */
  make(claims: TokenClaims): string {
    const head = encode({ alg: 'HS256', typ: 'JWT' });
    const text = `${head}.${encode({ ...claims, jti: randomBytes(6).toString('hex') })}`;
    return `${text}.${this.signatureOf(text).toString('base64url')}`;
  }

  read(token: string): TokenClaims | null {
    const end = token.lastIndexOf('.');
    const signature = Buffer.from(token.slice(end + 1), 'base64url');
    const wanted = this.signatureOf(token.slice(0, end));
    if (signature.length !== wanted.length || !timingSafeEqual(signature, wanted)) return null;
    return JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString());
  }

  /** Who sends a request, by its authorization header; null without a valid token of this project. */
  callerOf(authorization: string | undefined, project: string): Caller | null {
    const claims = this.read(authorization?.split(' ').at(-1) ?? '');
    if (!claims || claims.use || claims.aud !== project) return null;
    return { uid: claims.sub, email: claims.email ?? '', anonymous: !claims.email };
  }
}
