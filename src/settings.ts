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
  userAgreement: import.meta.env.VITE_USER_AGREEMENT || `${here}/server_images/other/agreement.html`,
  privacyPolicy: import.meta.env.VITE_PRIVACY_POLICY || `${here}/server_images/other/privacy.html`,

  /** Accounts that the demo platform offers; a build for real use has none. */
  demoAccounts: (import.meta.env.VITE_DEMO_ACCOUNTS ?? []) as { name: string; username: string; password: string }[],

  appName: '净巡通',
  signInHeading: 'dedoduraz',
  photoCaption: 'zivo已验证图片信息真实性',
}
