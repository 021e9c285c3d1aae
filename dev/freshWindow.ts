// Files of tests share a browser: each starts with a window that remembers nothing of the one before.
localStorage.clear();
sessionStorage.clear();
