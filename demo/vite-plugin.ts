import type { Server } from 'node:http'
import { loadEnv, type Connect, type Plugin } from 'vite'
import { accounts, password } from './people.ts'
import { handle, upgrade } from './server.ts'

const attach = ({ middlewares, httpServer }: { middlewares: Connect.Server; httpServer: unknown }) => {
  middlewares.use((request, response, next) => void handle(request, response, next))
  ;(httpServer as Server | null)?.on('upgrade', upgrade)
}

/** The platform that `.env.local` names, if any. */
const platformOf = (mode: string) => loadEnv(mode, process.cwd()).VITE_SERVER

/** Serves the demo platform on the port of the app, while developing, in the preview and in tests. */
export const demoPlatform = (): Plugin => ({
  name: 'demo-platform',
  config: (_, { command, mode }) => ({
    define: {
      'import.meta.env.VITE_DEMO_ACCOUNTS':
        command === 'serve' && !platformOf(mode)
          ? accounts.map(({ postName, username }) => ({ name: postName, username, password }))
          : '[]',
    },
  }),
  /** Whoever tries the app out need not choose a server first. A platform that is named takes the place of the demo. */
  transformIndexHtml(_, { server }) {
    if (!server || process.env.VITEST) return undefined
    const platform = platformOf(server.config.mode)
    const address = platform ? JSON.stringify(JSON.stringify(platform)) : 'demo'
    const children = `{
      const demo = JSON.stringify(location.origin)
      if ((localStorage.ServiceIPKey ?? demo) === demo) localStorage.ServiceIPKey = ${address}
    }`
    return [{ tag: 'script', children }]
  },
  configureServer: attach,
  configurePreviewServer: attach,
})
