import { resolve } from 'node:path'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'
import { componentTypes, resolveComponent } from './build/component-names.ts'
import { numberFields } from './build/number-fields.ts'
import { olderViews } from './build/older-views.ts'
import { rpx } from './build/rpx.ts'
import { demoPlatform } from './demo/vite-plugin.ts'
import app from './package.json' with { type: 'json' }

export default defineConfig({
  plugins: [
    // Fixed pictures are named where they are shown; as imports each would be a download of its own.
    vue({ template: { transformAssetUrls: { includeAbsolute: false } } }),
    componentTypes(),
    components({ resolvers: [resolveComponent], dirs: [], dts: false }),
    demoPlatform(),
  ],
  resolve: { alias: { '@': resolve(import.meta.dirname, 'src') } },
  define: {
    __APP_VERSION__: JSON.stringify(app.version),
    __APP_VERSION_CODE__: JSON.stringify(app.versionCode),
    __NUMBER_FIELDS__: JSON.stringify(numberFields()),
  },
  css: { postcss: { plugins: [olderViews, rpx] } },
  // Its controls are found while pages load; optimising them then would reload the app.
  optimizeDeps: {
    exclude: ['vant'],
    include: [
      'dompurify',
      'dayjs',
      'gcoord',
      'zxing-wasm/reader',
      'leaflet',
      'mpegts.js',
      'qrcode',
      'echarts/core',
      'echarts/charts',
      'echarts/components',
      'echarts/renderers',
    ],
  },
  build: {
    target: 'es2019',
    cssTarget: ['chrome80', 'ios14'],
    // Charts are large, and load when the first one is shown.
    chunkSizeWarningLimit: 600,
    rollupOptions: { input: ['index.html', 'hybrid/html/car-video-playback.html'] },
  },
})
