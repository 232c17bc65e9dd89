// Tests run on Node, whose own randomness and digests stand in for the phone's.
const { createHash, randomBytes, randomUUID: uuid } = jest.requireActual('node:crypto');

export const CryptoDigestAlgorithm = { SHA256: 'SHA-256' };
export const randomUUID = (): string => uuid();
export const getRandomBytes = (count: number): Uint8Array => new Uint8Array(randomBytes(count));
export const digestStringAsync = async (_: string, text: string): Promise<string> =>
  createHash('sha256').update(text).digest('hex');
