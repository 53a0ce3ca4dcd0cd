import { createApp } from 'vue'
import './app.css'
import App from './App.vue'
import { pageServices } from './page-services'
import { routes } from './routes'
import { useRoutes } from './runtime/page-table'
import { start } from './start'

useRoutes(routes)
const app = createApp(App)
Object.assign(app.config.globalProperties, pageServices)
app.mount('#app')
void start()
