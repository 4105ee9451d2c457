import { readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import sirv from 'sirv';

/** The server only hands out what lies beside a file already compressed. */
function compress(folder) {
  for (const name of readdirSync(folder, { recursive: true })) {
    if (!/\.(css|html|js|json|map|svg|ttf)$/.test(name)) continue;
    const file = join(folder, name);
    const source = statSync(file);
    const compressed = statSync(`${file}.gz`, { throwIfNoEntry: false });
    if (!source.isFile() || (compressed && compressed.mtimeMs >= source.mtimeMs)) continue;
    writeFileSync(`${file}.gz`, gzipSync(readFileSync(file)));
  }
}

/** The page runs its own scripts only. Those of the cloud service load more, and its servers lie elsewhere. */
function getContentPolicy() {
  const isCloud = process.env.EXPO_PUBLIC_SERVICE === 'firebase';
  return [
    `default-src 'self'${isCloud ? ' https:' : ''}`,
    `connect-src ${isCloud ? '*' : "'self'"}`,
    "style-src 'self' 'unsafe-inline'",
    'img-src * data: blob:',
    "font-src 'self' data:",
    "object-src 'none'",
    "base-uri 'none'",
    "frame-ancestors 'none'",
  ].join('; ');
}

/** Serves a built app on this machine; resolves once it can be opened. */
export async function serve(folder, port) {
  compress(folder);
  const send = sirv(folder, {
    // Looks at the disk for each request, since a new build may replace the files while they are served.
    dev: true,
    single: true,
    gzip: true,
    etag: true,
    setHeaders(response, path) {
      // Built files carry their content's hash in their name; the page itself does not.
      if (/[.-][\da-f]{32}\./.test(path)) {
        response.setHeader('Cache-Control', 'public, max-age=31536000, immutable');
      }
    },
  });

  const contentPolicy = getContentPolicy();
  const server = createServer((request, response) => {
    if (request.method !== 'GET' && request.method !== 'HEAD') {
      response.writeHead(405, { Allow: 'GET, HEAD' }).end();
      return;
    }
    // Nothing here is read in parts, and sirv throws at a range that ends before it starts.
    delete request.headers.range;
    // It also leaves the file open when a download is given up, and throws when a build takes the file away.
    response.on('pipe', (file) => {
      file.on('error', () => response.destroy());
      response.on('close', () => file.destroy());
    });
    response.setHeader('Content-Security-Policy', contentPolicy);
    try {
      send(request, response);
    } catch {
      response.writeHead(503).end();
    }
  });

  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, 'localhost', () => resolve(server));
  });
}
