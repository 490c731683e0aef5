"""The web view of an iPhone, which shows the installed app at capacitor://localhost. The server in the first argument has the app's files,
and is the native side."""
import sys, threading, urllib.error, urllib.request
import gi
gi.require_version('Gtk', '3.0')
gi.require_version('WebKit2', '4.1')
from gi.repository import Gio, GLib, GObject, Gtk, Soup, WebKit2

server = sys.argv[1]
origin = 'capacitor://localhost'

def send(path, then, **given):
    """Sends a request, and calls `then` with the response, or with nothing if there is none."""
    def work():
        try:
            response = urllib.request.urlopen(urllib.request.Request(server + path, **given))
        except urllib.error.HTTPError as error:
            response = error
        except OSError:
            return GLib.idle_add(then, None, None)
        GLib.idle_add(then, response, response.read())
    threading.Thread(target=work, daemon=True).start()

def load(request):
    """WebViewAssetHandler.swift"""
    path = request.get_uri().removeprefix(origin)
    def finish(received, content):
        if received is None:
            return request.finish_error(GLib.Error('The file does not exist'))
        stream = Gio.MemoryInputStream.new_from_bytes(GLib.Bytes.new(content))
        kind = received.headers.get_content_type()
        # Sounds and videos have no headers.
        if kind.startswith(('audio/', 'video/')) and '_http_interceptor_' not in path:
            return request.finish(stream, len(content), kind)
        response = WebKit2.URISchemeResponse.new(stream, len(content))
        response.set_content_type(kind)
        response.set_status(received.status)
        headers = Soup.MessageHeaders.new(Soup.MessageHeadersType.RESPONSE)
        for name, value in received.headers.items():
            headers.append(name, value)
        response.set_http_headers(headers)
        request.finish_with_response(response)
    headers = {}
    request.get_http_headers().foreach(headers.__setitem__)
    send(path, finish, headers=headers)

def call(_, message):
    """WebViewDelegationHandler.swift"""
    def reply(_, result):
        if result:
            view.evaluate_javascript(f'Capacitor.fromNative({result.decode()})', -1, None, None, None, None)
    send('/call', reply, data=message.get_js_value().to_json(0).encode())

def add_script(name, frames):
    source = urllib.request.urlopen(f'{server}/{name}').read().decode()
    page.add_script(WebKit2.UserScript.new(source, frames, WebKit2.UserScriptInjectionTime.START, None, None))

context = WebKit2.WebContext.new_ephemeral()
context.register_uri_scheme('capacitor', load)
context.get_security_manager().register_uri_scheme_as_cors_enabled('capacitor')
context.set_automation_allowed(True)
context.connect('automation-started', lambda _, session: session.connect('create-web-view', lambda _: view))
page = WebKit2.UserContentManager()
add_script('test', WebKit2.UserContentInjectedFrames.ALL_FRAMES)
# JSExport.swift: "forMainFrameOnly: true"
add_script('bridge', WebKit2.UserContentInjectedFrames.TOP_FRAME)
page.connect('script-message-received::bridge', call)
page.register_script_message_handler('bridge')
view = GObject.new(WebKit2.WebView, web_context=context, user_content_manager=page, is_controlled_by_automation=True)
window = Gtk.Window(default_width=390, default_height=844)
window.add(view)
view.connect('close', Gtk.main_quit)
window.connect('destroy', Gtk.main_quit)
window.show_all()
Gtk.main()
