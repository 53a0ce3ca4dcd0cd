import { createApp } from 'vue'
import './app.css'
import App from './App.vue'
import { pageServices } from './page-services'
import { routes } from './routes'
import { useRoutes } from './runtime/page-table'
import { start } from './start'

// Up to Chrome 83 and before iOS 14.5 there are none in a flex box.
const hasGaps = CSS.supports('inset', '0') || CSS.supports('ruby-position', 'over')
if (!hasGaps) void import('./flex-gaps').then(({ replaceAllGaps }) => replaceAllGaps())

useRoutes(routes)
const app = createApp(App)
Object.assign(app.config.globalProperties, pageServices)
app.mount('#app')
void start()
