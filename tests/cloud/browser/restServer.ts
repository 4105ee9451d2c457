import { createServer, type IncomingMessage, type Server } from 'node:http';
import type { ServerAccess } from '@/platform/documents/embedded/types';
import { createEmbeddedServer } from '@/platform/server/embedded';
import type { ServerRequest } from '@/platform/server/types';
import { schedulerRoutes } from '@/start/schedulerRoutes';

const headers = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Headers': 'authorization, content-type',
  'Access-Control-Allow-Methods': 'GET, POST, PUT, DELETE',
  'Content-Type': 'application/json',
};

/** The emulator doesn't sign its tokens. */
function getOwnerOfToken(token: string): string | null {
  const [, claims = ''] = token.split('.');
  return claims ? JSON.parse(Buffer.from(claims, 'base64url').toString()).user_id : null;
}

async function readBody(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  return chunks.length > 0 ? JSON.parse(Buffer.concat(chunks).toString()) : undefined;
}

/** The planning service's REST server, with the embedded service's scheduler on the cloud's documents. */
export async function startRestServer(documents: ServerAccess, port: number): Promise<Server> {
  const answers = createEmbeddedServer({
    documents,
    getOwnerOfToken,
    isOnline: () => true,
    sendsEmail: () => true,
    routes: schedulerRoutes,
  });
  const server = createServer(async (request, response) => {
    const { method, url, headers: given } = request;
    const answer =
      method === 'OPTIONS'
        ? { status: 200, data: {} }
        : await answers
            .send({
              method: method as ServerRequest['method'],
              url: `http://127.0.0.1${url}`,
              headers: { Authorization: given.authorization ?? '' },
              body: await readBody(request),
              timeout: 0,
            })
            .catch(({ response: refusal }) => refusal ?? { status: 500, data: {} });
    response.writeHead(answer.status, headers).end(JSON.stringify(answer.data));
  });
  await new Promise<void>((resolve, reject) =>
    server.once('error', reject).listen(port, '127.0.0.1', resolve),
  );
  return server;
}
