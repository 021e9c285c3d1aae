#!/usr/bin/env node
throw new Error('This runtime is not there yet.');
export {};
