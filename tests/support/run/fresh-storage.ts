// Test files take turns in one browser: what an earlier one stored, such as its language, goes.
localStorage.clear();
sessionStorage.clear();
