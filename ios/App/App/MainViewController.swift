import UIKit
import Capacitor
import CoreLocation
import WebKit

class MainViewController: CAPBridgeViewController {

    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(PositionAccuracyPlugin())
        listenInHostedPages()
    }

    /// Hosted web pages hear the app's answers through this file.
    private func listenInHostedPages() {
        guard let file = Bundle.main.url(forResource: "hosted", withExtension: "js", subdirectory: "public"),
              let source = try? String(contentsOf: file, encoding: .utf8) else { return }
        let script = WKUserScript(source: source, injectionTime: .atDocumentStart, forMainFrameOnly: false)
        webView?.configuration.userContentController.addUserScript(script)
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
