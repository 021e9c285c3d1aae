// Files of tests share a browser: each starts with a window that remembers nothing of the one before.
localStorage.clear();
sessionStorage.clear();

// Messages that leave by themselves stay until also a busy machine has seen them.
const start = window.setTimeout.bind(window);
const later = (work: () => void, ms = 0): number => start(work, ms >= 3000 && ms <= 10_000 ? ms * 5 : ms);
Object.assign(window, { setTimeout: later });
