export default {
  appId: 'cn.yanfan.site',
  appName: '岩帆数字化管控',
  webDir: 'dist',
  zoomEnabled: true,
  // Users enter the server's URL at login. It often starts with "http:", so pages must be allowed to request it.
  server: { androidScheme: 'http', cleartext: true },
  android: { allowMixedContent: true },
  plugins: {
    // The phone sends the requests instead of the web view, so that servers without CORS headers can be used.
    CapacitorHttp: { enabled: true },
    SplashScreen: { launchAutoHide: false },
    // On iOS, the web view doesn't shrink when the keyboard opens. This plugin changes that, and needs no other code.
    Keyboard: { resize: 'native' }
  }
}
