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

  const server = createServer((request, response) => {
    if (request.method !== 'GET' && request.method !== 'HEAD') {
      response.writeHead(405, { Allow: 'GET, HEAD' }).end();
      return;
    }
    // Nothing here is read in parts, and sirv throws at a range that ends before it starts.
    delete request.headers.range;
    send(request, response);
  });

  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, 'localhost', () => resolve(server));
  });
}
