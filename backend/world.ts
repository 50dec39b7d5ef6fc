import { createServer, type IncomingMessage, type RequestListener, type Server, type ServerResponse } from 'node:http';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import {
  config,
  refuse,
  type Answer,
  type Area,
  type Call,
  type Json,
  type OutsideCall,
  type OutsidePages,
} from './answers';
import { serveApp } from './app-files';
import { requestIdOf } from './request-id';
import { createState, type ShopUser, type State } from './state';
import { Tokens } from './tokens';

const here = dirname(fileURLToPath(import.meta.url));
const apiPath = '/ni';
const generationHeader = 'x-cache-expiration-date';
/** Calls that the app makes before anybody has signed in, and scripts, which the browser fetches by itself. */
const withoutToken = new Set(['OPTIONS /ping', 'GET /app/versions/configuration', 'GET /components/shop-guide.js']);

export interface WorldOptions {
  /** The first of three ports in a row; without it any free ports. */
  port?: number;
  /** The built app to serve. */
  appDir?: string;
  /** Where the app runs when something else serves it, such as the development server. */
  appOrigin?: string;
  production?: boolean;
  /** Further members of `window.kalvoraSettings`, over the local ones. */
  settings?: Record<string, Json>;
  /** Keeps the signing key across restarts, and with it whoever is signed in. */
  keyFile?: string;
}

export interface LoggedRequest {
  method: string;
  /** Below the API's base, such as "/sales/balance". */
  path: string;
  query: Record<string, string>;
  headers: IncomingMessage['headers'];
  body: Json;
}

export interface NextAnswer extends Answer {
  /** Milliseconds to wait first. */
  delay?: number;
  /** Breaks the connection without an answer. */
  drop?: boolean;
  /** Does what was asked for, then breaks the connection in place of the answer. */
  lose?: boolean;
  /** Waits until `release` is called. */
  hold?: boolean;
  /** How many calls this is for; 1 unless given. */
  times?: number;
}

export interface NextCall {
  /** Resolves when the first such call has come. */
  arrived: Promise<void>;
  /** Lets held calls go on and ends the arrangement. */
  release(): void;
}

interface Arrangement {
  call: string;
  answer: NextAnswer;
  left: number;
  arrived: () => void;
  released: Promise<void>;
}

/** One shop with its backend, its identity provider and its outside pages, apart from every other world. */
export class World {
  /** Origin of the app. */
  app = '';
  /** Base address of the API. */
  api = '';
  /** Origin of the identity provider and of every other page that is not the app's. */
  outside = '';

  readonly state: State = createState();
  /** Further settings of the deployment; an app takes them up when it starts. */
  settings: Record<string, Json>;
  readonly tokens: Tokens;
  /** Every call of the API and of the identity provider in order, without the browsers' own preflights. */
  readonly requests: LoggedRequest[] = [];
  /** Calls that nothing here answers. */
  readonly unknown: string[] = [];
  /** The generation of the configuration that every answer of the API names. */
  generation = Date.now();

  private readonly servers: Server[] = [];
  private readonly documents = new Map<string, Json>();
  private readonly arrangements: Arrangement[] = [];
  /** The first answers to accepted orders, by path and request id. */
  private readonly accepted = new Map<string, Answer>();
  private sessionsFrom = 0;
  private readonly kept = new Map<() => unknown, unknown>();

  constructor(private readonly options: WorldOptions) {
    this.tokens = new Tokens(options.keyFile);
    this.settings = { ...options.settings };
  }

  /** The requests of a path or of a "METHOD /path", in order. */
  calls(call: string): LoggedRequest[] {
    return this.requests.filter((request) => matches(call, request));
  }

  /**
   * Arranges how the next call of a path or of a "METHOD /path" goes. Without a status and a body
   * the usual answer comes, late if so arranged.
   */
  next(call: string, answer: NextAnswer): NextCall {
    let release!: () => void;
    let arrived!: () => void;
    const released = new Promise<void>((resolve) => (release = resolve));
    const first = new Promise<void>((resolve) => (arrived = resolve));
    const arrangement = { call, answer, left: answer.times ?? 1, arrived, released };
    this.arrangements.push(arrangement);
    return {
      arrived: first,
      release: () => {
        arrangement.left = 0;
        release();
      },
    };
  }

  /** Tells the app that the configuration has changed, as the next answers' header. */
  raiseGeneration(value = this.generation + 1): void {
    this.generation = value;
  }

  /** The configuration document of a path, to change in place or to replace, for this world only. */
  document(path: string, replacement?: Json): Json {
    if (replacement !== undefined) this.documents.set(path, replacement);
    else if (!this.documents.has(path)) this.documents.set(path, readDocument(path));
    return this.documents.get(path);
  }

  /** An area's own data: made by `create` when first asked for, then the same object for this world's life. */
  keep<T>(create: () => T): T {
    if (!this.kept.has(create)) this.kept.set(create, create());
    return this.kept.get(create) as T;
  }

  /** Ends every session at the identity provider: no token given out until now is taken any more. */
  endSessions(): void {
    this.sessionsFrom = Date.now() + 1;
  }

  /** The user of a token of the given use, while the session that it came from stands. */
  userOf(token: string, use: 'access' | 'refresh'): ShopUser | undefined {
    const claims = this.tokens.read(token);
    if (claims?.use !== use || claims.session < this.sessionsFrom) return undefined;
    return this.findUser(claims.sub);
  }

  findUser(id: string): ShopUser | undefined {
    return [...this.state.users, ...this.state.linkable].find((user) => user.profile.user_id === id);
  }

  settingsScript(): string {
    const settings = {
      production: this.options.production ?? true,
      apiBase: this.api,
      auth: { domain: this.outside, audience: this.outside, clientId: 'KalvoraLocalDevelopmentClient000' },
      ...this.settings,
    };
    return `window.kalvoraSettings = ${JSON.stringify(settings, null, 2)};\n`;
  }

  async open(): Promise<this> {
    const { port, appDir = join(here, '../dist'), appOrigin } = this.options;
    const listen = async (offset: number, listener: RequestListener) => {
      const server = createServer(listener);
      this.servers.push(server);
      await new Promise<void>((resolve, reject) => {
        server.once('error', reject);
        server.listen(port ? port + offset : 0, '127.0.0.1', resolve);
      });
      return `http://localhost:${(server.address() as AddressInfo).port}`;
    };
    try {
      const [areas, outside] = await Promise.all([load<Area>('areas'), load<OutsidePages>('outside')]);
      const served = await listen(0, (request, response) =>
        serveApp(appDir, () => this.settingsScript(), request, response),
      );
      this.app = appOrigin ?? served;
      this.api =
        (await listen(1, (request, response) => this.serve(request, response, (call) => this.answerApi(areas, call)))) +
        apiPath;
      this.outside = await listen(2, (request, response) =>
        this.serve(request, response, (call) => this.answerOutside(outside, call)),
      );
    } catch (error) {
      await this.close();
      throw error;
    }
    return this;
  }

  async close(): Promise<void> {
    await Promise.all(
      this.servers.map((server) => {
        const closed = new Promise((resolve) => server.close(resolve));
        server.closeAllConnections();
        return closed;
      }),
    );
  }

  private async serve(
    request: IncomingMessage,
    response: ServerResponse,
    answerTo: (call: OutsideCall) => Promise<Answer>,
  ): Promise<void> {
    const address = new URL(request.url ?? '/', 'http://backend');
    response.setHeader('access-control-allow-origin', '*');
    response.setHeader('access-control-expose-headers', generationHeader);
    if (request.method === 'OPTIONS' && request.headers['access-control-request-method']) {
      response
        .writeHead(204, {
          'access-control-allow-methods': 'GET, POST, PUT, DELETE, OPTIONS',
          'access-control-allow-headers': request.headers['access-control-request-headers'] ?? '*',
          'access-control-max-age': '600',
        })
        .end();
      return;
    }
    try {
      const logged: LoggedRequest = {
        method: request.method ?? 'GET',
        path: address.pathname.startsWith(`${apiPath}/`) ? address.pathname.slice(apiPath.length) : address.pathname,
        query: Object.fromEntries(address.searchParams),
        headers: request.headers,
        body: await readBody(request),
      };
      this.requests.push(logged);
      const call: OutsideCall = { ...logged, world: this, query: address.searchParams };
      const arranged = this.arrangements.find((one) => one.left > 0 && matches(one.call, call));
      if (arranged) {
        arranged.left--;
        arranged.arrived();
        if (arranged.answer.delay) await new Promise((resolve) => setTimeout(resolve, arranged.answer.delay));
        if (arranged.answer.hold) await arranged.released;
        if (arranged.answer.drop) {
          request.socket.destroy();
          return;
        }
      }
      const answer = (arranged && replaced(arranged.answer)) ?? (await answerTo(call));
      if (arranged?.answer.lose) request.socket.destroy();
      else send(response, answer);
    } catch (error) {
      console.error(`[backend] ${request.method} ${address.pathname} failed:`, error);
      if (!response.headersSent) send(response, refuse(500, { message: 'Error del servidor local' }));
    }
  }

  private async answerApi(areas: Area, call: OutsideCall): Promise<Answer> {
    const name = `${call.method} ${call.path}`;
    const answer = await this.findAnswer(areas, name, call);
    return { ...answer, headers: { [generationHeader]: String(this.generation), ...answer.headers } };
  }

  private async findAnswer(areas: Area, name: string, call: OutsideCall): Promise<Answer> {
    const user = this.userOf(String(call.headers['authorization'] ?? '').replace(/^Bearer /, ''), 'access');
    if (!user && !withoutToken.has(name)) return refuse(401, { message: 'Tu sesión terminó. Ingresa de nuevo.' });
    if (Object.hasOwn(areas, name)) return this.answerOnce(name, call, () => areas[name]({ ...call, user } as Call));
    if (call.method === 'GET' && call.path.endsWith('/configuration')) {
      const document = this.documents.get(call.path) ?? readDocument(call.path);
      if (document !== undefined) return config(document);
    }
    return this.notFound(name);
  }

  /** An order that comes again, such as from a browser whose connection broke, gets its first answer and no other. */
  private async answerOnce(name: string, { body }: OutsideCall, work: () => Answer | Promise<Answer>): Promise<Answer> {
    const id = requestIdOf(name, body);
    const key = `${name} ${id}`;
    const answer = (id && this.accepted.get(key)) || (await work());
    if (id && (answer.status ?? 200) < 400) this.accepted.set(key, answer);
    return answer;
  }

  private async answerOutside(pages: OutsidePages, call: OutsideCall): Promise<Answer> {
    const name = `${call.method} ${call.path}`;
    if (Object.hasOwn(pages, name)) return pages[name](call);
    return call.path === '/favicon.ico' ? { status: 204 } : this.notFound(name);
  }

  private notFound(name: string): Answer {
    this.unknown.push(name);
    console.error(
      `\n[backend] NOTHING ANSWERS ${name} (a handler in backend/areas or a document in backend/documents)\n`,
    );
    return refuse(404, { message: 'No encontramos lo que buscas' });
  }
}

export function startWorld(options: WorldOptions = {}): Promise<World> {
  return new World(options).open();
}

/** Status, headers and body of an arranged answer; nothing when the usual answer is to come. */
function replaced({ status, body, headers }: NextAnswer): Answer | undefined {
  if (body !== undefined) return { status, body, headers };
  if (status === undefined) return undefined;
  return status < 400 ? { status, headers } : { ...refuse(status), headers };
}

function matches(call: string, request: { method: string; path: string }): boolean {
  return call === request.path || call === `${request.method} ${request.path}`;
}

function readDocument(path: string): Json | undefined {
  const folder = join(here, 'documents');
  const file = join(folder, `${path.replace(/\/configuration$/, '')}.json`);
  if (!file.startsWith(folder) || !existsSync(file)) return undefined;
  return JSON.parse(readFileSync(file, 'utf8'));
}

/** Every file of a folder is an area; its default export holds the handlers. */
async function load<T>(folder: string): Promise<T> {
  const files = readdirSync(join(here, folder)).filter((file) => file.endsWith('.ts'));
  const parts = await Promise.all(files.map((file) => import(pathToFileURL(join(here, folder, file)).href)));
  const handlers = parts.flatMap((part) => Object.entries(part.default));
  const names = handlers.map(([name]) => name);
  const twice = names.filter((name, place) => names.indexOf(name) !== place);
  if (twice.length) throw new Error(`Two files in backend/${folder} answer ${twice.join(', ')}`);
  return Object.fromEntries(handlers) as T;
}

async function readBody(request: IncomingMessage): Promise<Json> {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part as Buffer);
  const text = Buffer.concat(parts).toString('utf8');
  if (!text) return undefined;
  const type = String(request.headers['content-type']);
  if (type.includes('json')) return JSON.parse(text);
  return type.includes('urlencoded') ? Object.fromEntries(new URLSearchParams(text)) : text;
}

function send(response: ServerResponse, { status = 200, headers = {}, body }: Answer): void {
  const isText = typeof body === 'string';
  response.writeHead(status, {
    'content-type': isText ? 'text/plain; charset=utf-8' : 'application/json',
    'cache-control': 'no-store',
    ...headers,
  });
  response.end(body === undefined ? undefined : isText ? body : JSON.stringify(body));
}
