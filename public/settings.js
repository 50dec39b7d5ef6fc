// The deployment's settings. Every value may be left out; see "Settings" in the README.
window.kalvoraSettings = {};
