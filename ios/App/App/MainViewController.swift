import UIKit
import Capacitor
import WebKit

class MainViewController: CAPBridgeViewController {

    /// Hosted web pages hear the app's answers through this file.
    override func capacitorDidLoad() {
        guard let file = Bundle.main.url(forResource: "hosted", withExtension: "js", subdirectory: "public"),
              let source = try? String(contentsOf: file, encoding: .utf8) else { return }
        let script = WKUserScript(source: source, injectionTime: .atDocumentStart, forMainFrameOnly: false)
        webView?.configuration.userContentController.addUserScript(script)
    }
}
