export default {
  appId: 'cn.yanfan.site',
  appName: '岩帆数字化管控',
  webDir: 'dist',
  zoomEnabled: true,
  // The server's address is typed at login and often plain http: pages must be free to ask it.
  server: { androidScheme: 'http', cleartext: true },
  android: { allowMixedContent: true },
  plugins: {
    // Requests go through the phone, not the web view, so that a server without CORS headers answers too.
    CapacitorHttp: { enabled: true },
    SplashScreen: { launchAutoHide: false },
    // iOS doesn't shrink the web view above an open keyboard; the plugin does, and needs no other code.
    Keyboard: { resize: 'native' }
  }
}
