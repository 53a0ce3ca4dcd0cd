/** The demo platform answers where the app comes from. */
const here = location.origin

/** What a build is made for: addresses, and the words of the brand. */
export const settings = {
  servers: [
    { id: 0, name: '澜洁环境', url: import.meta.env.VITE_SERVER || here },
    { id: 1, name: '凯翔环境', url: import.meta.env.VITE_SERVER_KX || here },
  ],
  /** Fixed pictures of the interface; ends in "/". */
  pictureServer: import.meta.env.VITE_PICTURE_SERVER || `${here}/server-images/`,
  /** Map pictures by their place, in the platform's own coordinates (GCJ-02). */
  mapTiles: import.meta.env.VITE_MAP_TILES || `${here}/server-tiles/street/{z}/{x}/{y}`,
  satelliteTiles: import.meta.env.VITE_SATELLITE_TILES || `${here}/server-tiles/satellite/{z}/{x}/{y}`,
  /** What a map shows until it knows better. */
  mapCenter: { lat: 39.915433, lng: 116.404125 },
  userAgreement: import.meta.env.VITE_USER_AGREEMENT || `${here}/server_images/other/agreement.html`,
  privacyPolicy: import.meta.env.VITE_PRIVACY_POLICY || `${here}/server_images/other/privacy.html`,

  /**
   * The servers of the vendors that vehicles' cameras belong to, by the vendor's number: address, account and secret with
   * commas between them. Where one is empty, its streams come through the platform.
   */
  videoServers: {
    20: import.meta.env.VITE_VIDEO_20 || '',
    21: import.meta.env.VITE_VIDEO_21 || '',
    22: import.meta.env.VITE_VIDEO_22 || '',
    40: import.meta.env.VITE_VIDEO_40 || '',
    60: import.meta.env.VITE_VIDEO_60 || '',
  } as Partial<Record<number, string>>,

  /** The script of a cloud service that cameras at gates and sites belong to, when it has a player of its own. */
  cameraPlayer: import.meta.env.VITE_CAMERA_PLAYER || '',

  /** Accounts that the demo platform offers; a build for real use has none. */
  demoAccounts: (import.meta.env.VITE_DEMO_ACCOUNTS ?? []) as { name: string; username: string; password: string }[],

  appName: '净巡通',
  signInHeading: 'dedoduraz',
  photoCaption: 'zivo已验证图片信息真实性',
}
