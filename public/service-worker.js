// The framework's worker caches the app and announces new versions. The marketing service brings its push
// messages by a worker of its own, if the deployment names one.
self.window = self;
importScripts('./settings.js');
const pushWorker = self.kalvoraSettings?.braze?.pushWorker;
if (pushWorker) importScripts(pushWorker);
importScripts('./ngsw-worker.js');
