import { steadyNow } from '../platform/steadyClock';
import { ApiError, hasStatus, unclearAnswer } from './apiError';
import type { Role } from './buildConfig';
import { reportDriverNetwork } from './connection';
import { freeze } from './freeze';
import { createQueue } from './queue';
import { learnServiceTime, serviceNow } from './serviceTime';
import type { Session, SessionStore } from './session';

/** An answer's body, not yet checked: whoever reads it tests what it needs. */
export type Answer = Readonly<Record<string, unknown>>;
type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
type Options = {
  timeout?: number;
  /** For a call for help: it goes out with a token that is about to expire, and doesn't first wait for a new one. */
  urgent?: boolean;
};

export type DriverLoginChallenge = {
  email: string;
  challenge_token: string;
  otp_digits: 6;
  resend_after_seconds: number;
  challenge_expires_in_seconds: number;
};

const clientVersion = '0.99.0';
const renewBefore = 60_000;
/** For so long, an answer that was asked for `ahead` counts as fresh. */
const aheadFor = 5000;

/**
 * The app's only road to the backend. It owns the session; `epoch` counts sign-in attempts and sign-outs, so that
 * an answer which belongs to an earlier user is noticed and dropped.
 */
export class ApiClient {
  readonly base: string;
  readonly storage: SessionStore;
  readonly fetcher: typeof fetch;
  readonly timeout: number;
  session: Session | null = null;
  onSession: (session: Session | null) => void = () => {};
  /** Called before the app signs somebody out whose session the server no longer takes, so that they can read why. */
  onRefused: () => void = () => {};
  epoch = 0;
  private refreshFlight: Promise<void> | null = null;
  private restoreFlight: Promise<void> | null = null;
  /** One queue for the saved session, so that a late write never lands on a newer one. */
  private readonly inTurn = createQueue();
  private readonly lastAnswers = new Map<string, { text: string; body: unknown }>();
  private readonly askedAhead = new Map<string, { answer: Promise<Answer>; epoch: number; at: number }>();

  constructor(
    base: string,
    storage: SessionStore,
    fetcher: typeof fetch = (url, options) => fetch(url, options),
    timeout = 20_000,
  ) {
    if (!base.startsWith('https://')) throw new Error('The API must use HTTPS.');
    this.base = base;
    this.storage = storage;
    this.fetcher = fetcher;
    this.timeout = timeout;
  }

  async restore(): Promise<void> {
    if (this.session) return this.onSession(this.session);
    this.restoreFlight ??= this.load().finally(() => {
      this.restoreFlight = null;
    });
    return this.restoreFlight;
  }

  private async load() {
    const { epoch } = this;
    const saved = await this.inTurn(() => this.storage.get());
    if (epoch !== this.epoch) return;
    this.session = saved;
    this.onSession(saved);
  }

  /** Signs out on this phone; the deletion of the saved session comes last, so its failure keeps nobody signed in. */
  async clear(): Promise<void> {
    this.epoch += 1;
    this.session = null;
    this.lastAnswers.clear();
    this.askedAhead.clear();
    this.onSession(null);
    await this.inTurn(() => this.storage.set(null));
  }

  async persist(session: Session, epoch: number, renews?: Session): Promise<void> {
    await this.inTurn(async () => {
      if (epoch !== this.epoch) throw new ApiError('SESSION_CHANGED');
      // A password call has brought this user a newer session than the renewal.
      if (renews && renews !== this.session) return;
      await this.storage.set(session).catch((error) => {
        // The old session is void by now. If the phone can't save the new one, it is good until the app ends.
        if (!renews) throw error;
      });
      if (epoch !== this.epoch) {
        // The user changed during the save: what is held now counts, and a newer save waits for its turn.
        await this.storage.set(this.session);
        throw new ApiError('SESSION_CHANGED');
      }
      this.session = session;
      this.onSession(session);
    });
  }

  /** Ends a session that the server no longer takes, unless a newer one is there or just being saved. */
  private async refused(session: Session, epoch: number) {
    await this.inTurn(async () => {});
    if (epoch !== this.epoch || session !== this.session) return;
    this.onRefused();
    await this.clear();
  }

  sessionFrom(answer: Answer): Session {
    const user = Object(answer.user);
    const session = Object(answer.session);
    if (!user.id || !session.access_token || !session.refresh_token) {
      throw new ApiError('INVALID_SESSION_RESPONSE');
    }
    return {
      user,
      access_token: session.access_token,
      refresh_token: session.refresh_token,
      expires_at:
        session.expires_at ?? Math.floor(serviceNow() / 1000) + (Number(session.expires_in) || 3600),
    };
  }

  /** One exchange. Every failure leaves as an `ApiError`; a write that may have taken effect is `uncertain`. */
  async send(
    path: string,
    method: Method,
    body?: unknown,
    token?: string,
    { timeout = this.timeout }: Options = {},
  ): Promise<Answer> {
    const writes = method !== 'GET';
    const stop = new AbortController();
    const timer = setTimeout(() => stop.abort(), timeout);
    const sent = Date.now();
    try {
      const answer = await this.exchange(path, method, body, token, stop.signal);
      reportDriverNetwork('online');
      learnServiceTime(answer.headers.get('Date'), sent);
      const parsed = await answer
        .text()
        .then((text) => (writes ? JSON.parse(text) : this.recall(path, text)))
        .catch(() => null);
      if (parsed === null || typeof parsed !== 'object') {
        throw new ApiError('INVALID_SERVER_RESPONSE', answer.status, { uncertain: writes });
      }
      if (answer.ok && parsed.ok !== false) return parsed;
      throw new ApiError(
        typeof parsed.error === 'string' && parsed.error ? parsed.error : 'REQUEST_FAILED',
        answer.status,
        {
          uncertain: writes && answer.status >= 500,
          retryAfterSeconds: Math.min(3600, Math.max(0, Number(parsed.retry_after_seconds) || 0)),
        },
      );
    } finally {
      clearTimeout(timer);
    }
  }

  /** A screen asks the same again and again: an answer that says the same is not parsed anew, and stays the same object. */
  private recall(path: string, text: string): unknown {
    const last = this.lastAnswers.get(path);
    const body = last?.text === text ? last.body : freeze(JSON.parse(text));
    this.lastAnswers.delete(path);
    this.lastAnswers.set(path, { text, body });
    const [oldest = ''] = this.lastAnswers.keys();
    if (this.lastAnswers.size > 20) this.lastAnswers.delete(oldest);
    return body;
  }

  private async exchange(
    path: string,
    method: Method,
    body: unknown,
    token: string | undefined,
    signal: AbortSignal,
  ): Promise<Response> {
    const asked = steadyNow();
    try {
      return await this.fetcher(this.base + path, {
        method,
        signal,
        // A password or a token goes to this host alone.
        redirect: 'error',
        headers: {
          Accept: 'application/json',
          // Else phones write every answer into a cache that outlives the sign-out.
          'Cache-Control': 'no-store',
          'X-Vuro-Client-Version': clientVersion,
          ...(body === undefined ? null : { 'Content-Type': 'application/json' }),
          ...(token === undefined ? null : { Authorization: `Bearer ${token}` }),
        },
        body: body === undefined ? undefined : JSON.stringify(body),
      });
    } catch {
      reportDriverNetwork('offline', asked);
      throw new ApiError('CONNECTION_INTERRUPTED', 0, { uncertain: method !== 'GET' });
    }
  }

  /**
   * Makes a page's call before the page is there: as the app starts, it already asks for what the home will show. If the
   * page makes the same call soon, it is given this answer. Only for calls that change nothing.
   */
  ahead(path: string, method: Method = 'GET', body?: unknown): Promise<Answer> {
    const asked = { answer: this.call(path, method, body), epoch: this.epoch, at: Date.now() };
    // If it has failed by then, the page asks anew.
    asked.answer.catch(() => {
      asked.at = 0;
    });
    this.askedAhead.set(callName(path, method, body), asked);
    return asked.answer;
  }

  private takeAhead(path: string, method: Method, body: unknown): Promise<Answer> | undefined {
    if (this.askedAhead.size === 0) return undefined;
    const call = callName(path, method, body);
    const asked = this.askedAhead.get(call);
    this.askedAhead.delete(call);
    if (asked?.epoch === this.epoch && Math.abs(Date.now() - asked.at) < aheadFor) return asked.answer;
    // This call changes something: answers from before may be out of date.
    if (method !== 'GET') this.askedAhead.clear();
    return undefined;
  }

  /** A signed call: renews a token that is about to expire, and once more after a 401. */
  async request(path: string, method: Method = 'GET', body?: unknown, options?: Options): Promise<Answer> {
    return this.takeAhead(path, method, body) ?? this.call(path, method, body, options);
  }

  private async call(path: string, method: Method, body: unknown, options?: Options): Promise<Answer> {
    const { epoch } = this;
    const held = () => {
      if (!this.session || epoch !== this.epoch) throw new ApiError('SIGN_IN_REQUIRED', 401);
      return this.session;
    };
    const send = async () => {
      const answer = await this.send(path, method, body, held().access_token, options);
      if (epoch !== this.epoch) throw new ApiError('SESSION_CHANGED');
      return answer;
    };

    const spare = options?.urgent ? 0 : renewBefore;
    if (held().expires_at * 1000 < serviceNow() + spare) await this.refresh();
    if (epoch !== this.epoch) throw new ApiError('SESSION_CHANGED');
    const sent = held().access_token;
    try {
      return await send();
    } catch (error) {
      if (!hasStatus(error, 401) || epoch !== this.epoch) throw error;
    }
    // Another call may have renewed meanwhile; then its token is good for this one too.
    if (this.session?.access_token === sent) await this.refresh();
    const last = held();
    try {
      return await send();
    } catch (error) {
      if (hasStatus(error, 401)) await this.refused(last, epoch);
      throw error;
    }
  }

  /** An unsigned call of the sign-in pages. */
  async authRequest(path: string, method: Method = 'POST', body?: unknown): Promise<Answer> {
    if (!path.startsWith('/v1/auth/') && path !== '/health/client-auth') {
      throw new ApiError('INVALID_AUTH_PATH');
    }
    return this.send(path, method, body);
  }

  async refresh(): Promise<void> {
    this.refreshFlight ??= this.renew().finally(() => {
      this.refreshFlight = null;
    });
    return this.refreshFlight;
  }

  private async renew() {
    const { epoch, session } = this;
    if (!session) throw new ApiError('SIGN_IN_REQUIRED', 401);
    try {
      const answer = await this.send('/v1/auth/refresh', 'POST', { refresh_token: session.refresh_token });
      const renewed = this.sessionFrom(answer);
      if (renewed.user.id !== session.user.id) throw new ApiError('SESSION_IDENTITY_MISMATCH', 401);
      await this.persist(renewed, epoch, session);
    } catch (error) {
      if (hasStatus(error, 401)) await this.refused(session, epoch);
      // If a password call has brought a newer session meanwhile, it doesn't matter that the renewal failed.
      if (epoch !== this.epoch || session === this.session) throw error;
    }
  }

  async login(email: string, password: string): Promise<void> {
    await this.signIn('/v1/auth/login', { email: email.trim(), password }, () => true);
  }

  async startDriverLogin(email: string, password: string): Promise<DriverLoginChallenge> {
    return challenge(
      await this.send('/v1/auth/driver/login/start', 'POST', { email: email.trim(), password }),
    );
  }

  async resendDriverLogin(challengeToken: string): Promise<DriverLoginChallenge> {
    return challenge(
      await this.send('/v1/auth/driver/login/resend', 'POST', { challenge_token: challengeToken }),
    );
  }

  async verifyDriverLogin(challengeToken: string, code: string, email: string): Promise<void> {
    await this.signIn(
      '/v1/auth/driver/login/verify',
      { challenge_token: challengeToken, code: code.trim() },
      (answer) => answer.contract === 'VURO_DRIVER_LOGIN_OTP_1' && names(answer, email),
    );
  }

  /** One code confirms the address for both apps; the session is for the account of the app that asks. */
  async verifyRiderEmail(email: string, code: string, app: Role = 'rider'): Promise<void> {
    await this.signIn('/v1/auth/email/verify', { email: email.trim(), code, app }, (answer) =>
      names(answer, email),
    );
  }

  private async signIn(path: string, body: object, rightPerson: (answer: Answer) => boolean) {
    this.epoch += 1;
    const { epoch } = this;
    const answer = await this.send(path, 'POST', body);
    if (!rightPerson(answer)) throw new ApiError('SESSION_IDENTITY_MISMATCH', 401);
    await this.persist(this.sessionFrom(answer), epoch);
  }

  async changeRiderPassword(currentPassword: string, newPassword: string): Promise<void> {
    const body = { current_password: currentPassword, new_password: newPassword };
    await this.adopt('/v1/me/password/change', body, (answer) => answer.password_changed === true, changed);
  }

  async changeDriverPassword(currentPassword: string, newPassword: string): Promise<void> {
    const body = { current_password: currentPassword, new_password: newPassword };
    await this.adopt(
      '/v1/driver/phase8/password/change',
      body,
      (answer) => fromPhase8(answer) && answer.password_changed === true,
      changed,
    );
  }

  async confirmRiderPasswordChange(password: string): Promise<void> {
    await this.adopt(
      '/v1/me/password/session',
      { password },
      (answer) => answer.password_confirmed === true,
      { unconfirmed: 'PASSWORD_SESSION_UNAVAILABLE', unsaved: changed.unsaved },
    );
  }

  async confirmDriverPasswordSession(password: string): Promise<void> {
    await this.adopt(
      '/v1/driver/phase8/password/session',
      { password },
      (answer) => fromPhase8(answer) && answer.password_confirmed === true,
      { unconfirmed: 'PASSWORD_SESSION_UNAVAILABLE' },
    );
  }

  /** A signed password call whose answer hands out a fresh session for the same user. */
  private async adopt(
    path: string,
    body: object,
    confirmed: (answer: Answer) => boolean,
    codes: { unconfirmed: string; unsaved?: string },
  ) {
    const { epoch, session } = this;
    if (!session) throw new ApiError('SIGN_IN_REQUIRED', 401);
    const answer = await this.request(path, 'POST', body);
    if (!confirmed(answer)) throw unclearAnswer(codes.unconfirmed);
    const fresh = this.sessionFrom(answer);
    if (fresh.user.id !== session.user.id || epoch !== this.epoch) throw new ApiError('SESSION_CHANGED');
    try {
      await this.persist(fresh, epoch);
    } catch (error) {
      throw codes.unsaved ? new ApiError(codes.unsaved, 0, { uncertain: true }) : error;
    }
  }

  async requestDriverPasswordRecovery(email: string): Promise<Answer> {
    return this.send('/v1/auth/password/request', 'POST', { email });
  }

  async confirmDriverPasswordRecovery(email: string, code: string, password: string): Promise<Answer> {
    return this.send('/v1/auth/password/confirm', 'POST', { email, code, password });
  }
}

const changed = {
  unconfirmed: 'PASSWORD_CHANGE_UNCONFIRMED',
  unsaved: 'PASSWORD_CHANGED_SESSION_NOT_SAVED',
};

const callName = (...call: [path: string, method: Method, body: unknown]) => JSON.stringify(call);

const fromPhase8 = (answer: Answer) => answer.contract === 'VURO_DRIVER_PHASE8_V1';

function names(answer: Answer, email: string): boolean {
  const given = Object(answer.user).email;
  return typeof given === 'string' && given.trim().toLowerCase() === email.trim().toLowerCase();
}

function challenge(answer: Answer): DriverLoginChallenge {
  const { contract, email, challenge_token, otp_digits } = answer;
  if (
    contract !== 'VURO_DRIVER_LOGIN_OTP_1' ||
    typeof email !== 'string' ||
    typeof challenge_token !== 'string' ||
    Number(otp_digits) !== 6
  ) {
    throw new ApiError('INVALID_SERVER_RESPONSE');
  }
  return {
    email,
    challenge_token,
    otp_digits: 6,
    resend_after_seconds: Number(answer.resend_after_seconds) || 60,
    challenge_expires_in_seconds: Number(answer.challenge_expires_in_seconds) || 900,
  };
}
