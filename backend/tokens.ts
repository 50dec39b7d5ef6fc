import { createPublicKey, createSign, createVerify, generateKeyPairSync } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import type { Json } from './answers';

const encode = (value: Json) => Buffer.from(JSON.stringify(value)).toString('base64url');

/** Signs and reads the identity provider's tokens. Everything a token stands for is written in it. */
export class Tokens {
  private readonly key: string;

  /** With a file the key outlives a restart, and whoever was signed in stays so. */
  constructor(keyFile?: string) {
    if (keyFile && existsSync(keyFile)) {
      this.key = readFileSync(keyFile, 'utf8');
      return;
    }
    this.key = generateKeyPairSync('rsa', { modulusLength: 2048 }).privateKey.export({
      type: 'pkcs8',
      format: 'pem',
    }) as string;
    if (keyFile) {
      mkdirSync(dirname(keyFile), { recursive: true });
      writeFileSync(keyFile, this.key, { mode: 0o600 });
    }
  }

  sign(claims: Json, lifetimeSeconds: number): string {
    const now = Math.floor(Date.now() / 1000);
    const text = `${encode({ alg: 'RS256', typ: 'JWT', kid: 'local' })}.${encode({ iat: now, exp: now + lifetimeSeconds, ...claims })}`;
    return `${text}.${createSign('RSA-SHA256').update(text).sign(this.key, 'base64url')}`;
  }

  /** The claims of a token signed here that has not expired, otherwise nothing. */
  read(token: string): Json | undefined {
    const [header, claims, signature] = token.split('.');
    if (!signature) return undefined;
    const genuine = createVerify('RSA-SHA256')
      .update(`${header}.${claims}`)
      .verify(createPublicKey(this.key), signature, 'base64url');
    if (!genuine) return undefined;
    const read = JSON.parse(Buffer.from(claims, 'base64url').toString());
    return read.exp * 1000 > Date.now() ? read : undefined;
  }

  publicKeys(): Json {
    return {
      keys: [{ ...createPublicKey(this.key).export({ format: 'jwk' }), kid: 'local', use: 'sig', alg: 'RS256' }],
    };
  }
}
