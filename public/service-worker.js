// The framework's worker caches the app and announces new versions.
importScripts('./ngsw-worker.js');
