/*
 * Signs accounts of one project up and in, reads and changes them, and issues the tokens that say
 * who is calling. The operation's name picks the work in answer, while refresh serves renewals;
 * what is turned down is thrown as a SignInRefusal. ID and refresh tokens both come from
 * tokensFor, and a later request sends the ID token back, from which accountOf finds the account.
 * No list of sessions is kept here: the account's generation decides whether a refresh token still
 * counts.
 */
import { type AccountStore, SHORTEST_PASSWORD, type StoredAccount } from './accounts';
import type { CallerTokens, TokenClaims } from './callerTokens';

const TOKEN_SECONDS = 3600;

/** Refused with one of the words from which the SDK makes its "auth/…" codes. */
export class SignInRefusal extends Error {
  get answer() {
    return { error: { code: 400, message: this.message } };
  }
}

/**
 * A field left out differs from an empty one: an update stores an empty displayName, but keeps the
 * old name when there is none.
 */
export interface SignInRequest {
  idToken?: string;
  email?: string;
  password?: string;
  displayName?: string;
  photoUrl?: string;
  deleteAttribute?: string[];
  returnSecureToken?: boolean;
}

/** What the SDK's sign-in does with the accounts of one project. */
export class SignIn {
  constructor(
    private readonly project: string,
    private readonly accounts: AccountStore,
    private readonly tokens: CallerTokens,
    private readonly now: () => number,
  ) {}

  private tokensFor(account: StoredAccount) {
    const { uid, email, displayName } = account;
    // The clock gives milliseconds, the claims take whole seconds: 1,700,000,000,999 gives iat
    // 1,700,000,000 and exp 1,700,003,600.
    const seconds = Math.floor(this.now() / 1000);
    // auth_time is the last sign-in, not this moment, so a renewed token keeps it. An empty email
    // makes the token an anonymous one.
    const claims: TokenClaims = {
      iss: `https://securetoken.google.com/${this.project}`,
      aud: this.project,
      sub: uid,
      user_id: uid,
      auth_time: Math.floor(account.lastSignInAt / 1000),
      iat: seconds,
      exp: seconds + TOKEN_SECONDS,
      ...(email && { email, email_verified: false }),
      ...(displayName && { name: displayName }),
      firebase: {
        identities: email ? { email: [email] } : {},
        sign_in_provider: email ? 'password' : 'anonymous',
      },
    };
    // The use claim makes accountOf turn this token away as an ID token, and generation lets
    // refresh turn it away after a password change.
    const refresh: TokenClaims = {
      aud: this.project,
      sub: uid,
      use: 'refresh',
      generation: account.generation,
    };
    return {
      idToken: this.tokens.make(claims),
      refreshToken: this.tokens.make(refresh),
      expiresIn: String(TOKEN_SECONDS),
    };
  }

  private accountOf({ idToken = '' }: SignInRequest): StoredAccount {
    const claims = this.tokens.read(idToken);
    if (!claims || claims.aud !== this.project || claims.use) {
      throw new SignInRefusal('INVALID_ID_TOKEN');
    }
    const account = this.accounts.byUid(claims.sub);
    if (!account) throw new SignInRefusal('USER_NOT_FOUND');
    return account;
  }

  /**
   * update passes its own uid, so sending the address an account already has is no conflict; for a
   * sign-up, whoever holds the address is one.
   */
  private checkNew({ email, password }: SignInRequest, ownUid = ''): void {
    if (email !== undefined) {
      if (!/^\S+@\S+$/.test(email.trim())) throw new SignInRefusal('INVALID_EMAIL');
      const other = this.accounts.byEmail(email);
      if (other && other.uid !== ownUid) throw new SignInRefusal('EMAIL_EXISTS');
    }
    if (password !== undefined && password.length < SHORTEST_PASSWORD) {
      throw new SignInRefusal(
        `WEAK_PASSWORD : Password should be at least ${SHORTEST_PASSWORD} characters`,
      );
    }
  }

  private async signUp(request: SignInRequest) {
    const { email, password } = request;
    // No address at all makes an anonymous account; an address without a password is refused here,
    // before checkNew could call an empty one weak.
    if (email !== undefined && !password) throw new SignInRefusal('MISSING_PASSWORD');
    this.checkNew(request);
    // Added after the checks with no await between, so two requests for one address cannot both
    // pass them.
    const account = this.accounts.add(email ?? '');
    if (email && password) this.accounts.setPassword(account.uid, password);
    // setPassword is not awaited itself, so this wait comes before the tokens take the account's
    // generation.
    await this.accounts.settled();
    return { localId: account.uid, email: account.email || undefined, ...this.tokensFor(account) };
  }

  private async signInWithPassword({ email = '', password = '' }: SignInRequest) {
    const isRight = await this.accounts.hasPassword(email, password);
    // Looked up after the wait, since the account may be deleted meanwhile.
    const account = this.accounts.byEmail(email);
    if (!isRight || !account) throw new SignInRefusal('INVALID_LOGIN_CREDENTIALS');
    // Set before tokensFor, which reads it as auth_time.
    account.lastSignInAt = this.now();
    this.accounts.write(account);
    return {
      localId: account.uid,
      email: account.email,
      displayName: account.displayName ?? '',
      registered: true,
      ...this.tokensFor(account),
    };
  }

  private lookUp(request: SignInRequest) {
    const account = this.accountOf(request);
    const { uid, email, displayName, photoUrl, createdAt, lastSignInAt } = account;
    const identity = { providerId: 'password', email, federatedId: email, rawId: email };
    return {
      users: [
        {
          localId: uid,
          email: email || undefined,
          displayName,
          photoUrl,
          emailVerified: false,
          // An account with neither address nor password counts as anonymous.
          passwordHash: account.password && 'kept',
          createdAt: String(createdAt),
          lastLoginAt: String(lastSignInAt),
          providerUserInfo: email ? [{ ...identity, displayName, photoUrl }] : [],
        },
      ],
    };
  }

  private async update(request: SignInRequest) {
    const { uid } = this.accountOf(request);
    this.checkNew(request, uid);
    if (request.password !== undefined) this.accounts.setPassword(uid, request.password);
    await this.accounts.settled();
    // Read again after the wait: the account may be gone by now, and the changes below must go to
    // what is stored at this point.
    const account = this.accountOf(request);
    const removed = request.deleteAttribute ?? [];
    // Trimmed and in lower case, so that one address has one spelling. An empty address changes
    // nothing.
    if (request.email) account.email = request.email.trim().toLowerCase();
    if (request.displayName !== undefined) account.displayName = request.displayName;
    if (request.photoUrl !== undefined) account.photoUrl = request.photoUrl;
    // Removal comes after setting, so it wins when a request asks for both.
    if (removed.includes('DISPLAY_NAME')) delete account.displayName;
    if (removed.includes('PHOTO_URL')) delete account.photoUrl;
    this.accounts.write(account);
    const { email, displayName, photoUrl } = account;
    return {
      localId: uid,
      email,
      displayName,
      photoUrl,
      ...(request.returnSecureToken && this.tokensFor(account)),
    };
  }

  /** `operation` is the last part of the request's path. */
  async answer(operation: string, request: SignInRequest): Promise<object> {
    switch (operation) {
      case 'accounts:signUp':
        return this.signUp(request);
      case 'accounts:signInWithPassword':
        return this.signInWithPassword(request);
      case 'accounts:lookup':
        return this.lookUp(request);
      case 'accounts:update':
        return this.update(request);
      case 'accounts:delete':
        this.accounts.delete(this.accountOf(request).uid);
        return {};
      case 'accounts:sendOobCode':
        // No mail leaves this machine.
        return { email: request.email };
      default:
        throw new SignInRefusal('OPERATION_NOT_ALLOWED');
    }
  }

  /** New tokens for a refresh token, unless the password changed since. */
  refresh(token: string): object {
    const claims = this.tokens.read(token);
    // An ID token has no use claim and is turned away here, the reverse of the check in accountOf.
    if (!claims || claims.aud !== this.project || claims.use !== 'refresh') {
      throw new SignInRefusal('INVALID_REFRESH_TOKEN');
    }
    const account = this.accounts.byUid(claims.sub);
    if (!account) throw new SignInRefusal('USER_NOT_FOUND');
    // With the account at generation 2, a token of generation 1 is refused, and one made since the
    // change passes.
    if (claims.generation !== account.generation) throw new SignInRefusal('TOKEN_EXPIRED');
    const { idToken, refreshToken, expiresIn } = this.tokensFor(account);
    return {
      id_token: idToken,
      access_token: idToken,
      refresh_token: refreshToken,
      expires_in: expiresIn,
      token_type: 'Bearer',
      user_id: account.uid,
      project_id: this.project,
    };
  }
}
