/*
 * Pins down how test reports are reduced to two counts and the names of the failures, and how a
 * JSON reporter joins the arguments of a test command. The reports are small objects written by
 * hand.
 */
import path from 'node:path';
import { expect, test } from 'vitest';
import { root } from '../runningApp';
import { besideOwnReport, readEndToEndReport, readUnitReport } from './counts';

test('unit tests that failed are named, and so is a file that did not load', () => {
  const report = {
    numPassedTests: 3,
    numFailedTests: 1,
    testResults: [
      {
        name: path.join(root, 'main/log.test.ts'),
        status: 'failed',
        assertionResults: [
          { fullName: 'a line', status: 'passed' },
          { fullName: 'a name', status: 'failed' },
        ],
      },
      { name: path.join(root, 'main/texts.test.ts'), status: 'failed', assertionResults: [] },
    ],
  };
  // Two names stand beside `failed: 1`: the count is the report's own, and a file without any
  // assertion results is named by its path alone.
  const names = [`${path.join('main', 'log.test.ts')}: a name`, path.join('main', 'texts.test.ts')];
  expect(readUnitReport(report)).toEqual({ passed: 3, failed: 1, names });
});

test('end-to-end tests that failed are named, however deep they stand', () => {
  // This suite is placed inside another one below, so its failure is found only by descending.
  const inner = { specs: [{ title: 'signs in', file: 'signIn.spec.ts', ok: false }] };
  const report = {
    stats: { expected: 4, unexpected: 1, flaky: 0 },
    suites: [{ specs: [{ title: 'starts', file: 'start.spec.ts', ok: true }], suites: [inner] }],
  };
  expect(readEndToEndReport(report)).toEqual({ passed: 4, failed: 1, names: ['e2e/signIn.spec.ts: signs in'] });
});

test('the report that is counted stands beside the one that somebody asks for', () => {
  // With no reporter given, `line` stands in. One that is given keeps its place before `json`,
  // whether written with `=` or as two arguments.
  expect(besideOwnReport(['-g', 'Entwurf'])).toEqual(['--reporter=line,json', '-g', 'Entwurf']);
  expect(besideOwnReport(['--reporter=list', '-x'])).toEqual(['--reporter=list,json', '-x']);
  expect(besideOwnReport(['--reporter', 'dot', '-x'])).toEqual(['--reporter=dot,json', '-x']);
});
