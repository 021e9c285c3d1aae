/*
 * Puts together the version gate for the running app, with its decisions kept in
 * version-policy.json among the personal files and the gate and its store logging under one label.
 */
import { app } from 'electron';
import type { VersionPolicyDecision } from '../../../bridge';
import { addresses } from '../../addresses';
import { logAs } from '../../log';
import type { PersonalFiles } from '../../storage/personalFiles';
import { fetchVersionPolicy } from './fetchVersionPolicy';
import { VersionPolicyGate } from './versionPolicy';
import { fileVersionPolicyStore } from './versionPolicyStore';

/** Whether this very build may still sign in. */
export const ownVersionPolicy = (
  files: PersonalFiles,
  onChange: (decision: VersionPolicyDecision) => void,
): VersionPolicyGate =>
  new VersionPolicyGate({
    currentVersion: app.getVersion(),
    // Passed as a function, so nothing is fetched while the options are put together.
    fetchPolicy: () => fetchVersionPolicy(addresses),
    store: fileVersionPolicyStore(files.path('version-policy.json'), logAs('[VersionPolicy]')),
    onChange,
    log: logAs('[VersionPolicy]'),
  });
