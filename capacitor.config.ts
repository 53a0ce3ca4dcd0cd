import type { CapacitorConfig } from '@capacitor/cli'

const everywhere = ['@capacitor/app', '@capacitor/splash-screen']

const config: CapacitorConfig = {
  appId: 'app.jingxuntong',
  appName: '净巡通',
  webDir: 'dist',
  // Platform servers speak plain http, so the app must not live on https.
  server: { androidScheme: 'http', cleartext: true },
  android: { includePlugins: everywhere },
  ios: {
    includePlugins: [
      ...everywhere,
      '@capacitor-community/media',
      '@capacitor/file-viewer',
      '@capacitor/filesystem',
      '@capacitor/geolocation',
    ],
  },
  plugins: {
    // Requests go through the phone's own client, which knows no cross-origin rules.
    CapacitorHttp: { enabled: true },
    SplashScreen: { launchAutoHide: false, backgroundColor: '#ffffff' },
  },
}

export default config
