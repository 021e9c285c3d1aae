import type { Addresses } from '../../addresses';
import { readPolicySignature, updateKeysOf } from './signedFiles';
import { fetchSmallJson } from '../../network/smallJson';

/** The maker's word on which versions may still sign in; fails when it is not signed by one of the build's keys. */
export async function fetchVersionPolicy({ update, updateKeys }: Addresses): Promise<unknown> {
  const document = await fetchSmallJson(`${update}/tovilo/version-policy.sig.json`, {
    timeoutMs: 6000,
    mostCharacters: 8192,
    label: 'policy',
  });
  return readPolicySignature(document, updateKeysOf(updateKeys));
}
