import UIKit
import Capacitor
import CoreLocation
import WebKit

class MainViewController: CAPBridgeViewController {

    override func capacitorDidLoad() {
        closeToFrames()
        bridge?.registerPluginInstance(PositionAccuracyPlugin())
        listenInHostedPages()
    }

    /// Capacitor does what any frame asks for; within a hosted page that can be a stranger's.
    private func closeToFrames() {
        guard let controller = webView?.configuration.userContentController,
              let bridge = webView?.navigationDelegate as? WKScriptMessageHandler else { return }
        controller.removeScriptMessageHandler(forName: "bridge")
        controller.add(AppMessages(bridge: bridge), name: "bridge")
    }

    /// Hosted web pages hear the app's answers through this file.
    private func listenInHostedPages() {
        guard let file = Bundle.main.url(forResource: "hosted", withExtension: "js", subdirectory: "public"),
              let source = try? String(contentsOf: file, encoding: .utf8) else { return }
        let script = WKUserScript(source: source, injectionTime: .atDocumentStart, forMainFrameOnly: false)
        webView?.configuration.userContentController.addUserScript(script)
    }
}

/// Hands on what the app itself says, and nothing else.
private class AppMessages: NSObject, WKScriptMessageHandler {
    private let bridge: WKScriptMessageHandler

    init(bridge: WKScriptMessageHandler) {
        self.bridge = bridge
    }

    func userContentController(_ controller: WKUserContentController, didReceive message: WKScriptMessage) {
        if message.frameInfo.isMainFrame { bridge.userContentController(controller, didReceive: message) }
    }
}

/// Whether the app may know the exact position, or only the region; src/device/phone.ts is its other half.
@objc(PositionAccuracyPlugin)
class PositionAccuracyPlugin: CAPPlugin, CAPBridgedPlugin {
    let identifier = "PositionAccuracyPlugin"
    let jsName = "PositionAccuracy"
    let pluginMethods: [CAPPluginMethod] = [CAPPluginMethod(name: "get", returnType: CAPPluginReturnPromise)]

    @objc func get(_ call: CAPPluginCall) {
        call.resolve(["isExact": CLLocationManager().accuracyAuthorization == .fullAccuracy])
    }
}
