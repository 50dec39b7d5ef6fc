// The development server takes the app's settings from the local backend, which knows its own addresses.
export default { '/settings.js': { target: `http://127.0.0.1:${process.env.KALVORA_BACKEND_PORT}` } };
