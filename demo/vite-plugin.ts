import type { Server } from 'node:http'
import type { Connect, Plugin } from 'vite'
import { accounts, password } from './people.ts'
import { handle, upgrade } from './server.ts'

const attach = ({ middlewares, httpServer }: { middlewares: Connect.Server; httpServer: unknown }) => {
  middlewares.use((request, response, next) => void handle(request, response, next))
  ;(httpServer as Server | null)?.on('upgrade', upgrade)
}

/** Serves the demo platform on the port of the app, while developing, in the preview and in tests. */
export const demoPlatform = (): Plugin => ({
  name: 'demo-platform',
  config: (_, { command }) => ({
    define: {
      'import.meta.env.VITE_DEMO_ACCOUNTS':
        command === 'serve' ? accounts.map(({ postName, username }) => ({ name: postName, username, password })) : '[]',
    },
  }),
  /** Whoever tries the app out need not choose a server first. */
  transformIndexHtml: (_, { server }) =>
    server && !process.env.VITEST
      ? [{ tag: 'script', children: 'localStorage.ServiceIPKey ??= JSON.stringify(location.origin)' }]
      : undefined,
  configureServer: attach,
  configurePreviewServer: attach,
})
