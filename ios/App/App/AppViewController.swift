import UIKit
import Capacitor

/// The app's web view. A swipe from the left edge of the screen goes back.
class AppViewController: CAPBridgeViewController, UIGestureRecognizerDelegate {

    override func capacitorDidLoad() {
        let swipe = UIScreenEdgePanGestureRecognizer(target: self, action: #selector(goBack))
        swipe.edges = .left
        swipe.delegate = self
        webView?.addGestureRecognizer(swipe)
    }

    /// Emits the event of Android's back key, so that a swipe closes an open sheet first, and asks about unsaved changes.
    /// `allowsBackForwardNavigationGestures` would show the previous page before the app could do either.
    @objc private func goBack(_ swipe: UIScreenEdgePanGestureRecognizer) {
        // The user cancels the swipe by moving the finger back to the edge.
        guard swipe.state == .ended, swipe.velocity(in: view).x >= 0 else { return }
        bridge?.plugin(withName: "App")?.notifyListeners("backButton", data: nil)
    }

    // Otherwise the web view's own recognizers, which scroll pages, would cancel the swipe.
    func gestureRecognizer(_ gestureRecognizer: UIGestureRecognizer,
                           shouldRecognizeSimultaneouslyWith otherGestureRecognizer: UIGestureRecognizer) -> Bool {
        return true
    }
}
