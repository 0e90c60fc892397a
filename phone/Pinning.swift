import Capacitor
import Foundation

/// The app's screen, which offers the plugin below to the page.
class PinningViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(PhoneServices())
    }
}

/// Answers src/device/phoneServices.ts, of which an iPhone needs only the choice of certificates.
@objc(PhoneServices)
class PhoneServices: CAPPlugin, CAPBridgedPlugin {
    let identifier = "PhoneServices"
    let jsName = "PhoneServices"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "setServerTrust", returnType: CAPPluginReturnPromise)
    ]

    @objc func setServerTrust(_ call: CAPPluginCall) {
        let isPinned = call.getString("mode") == "pinned"
        if isPinned && PackagedTrust.certificates.isEmpty {
            call.reject("No certificates are packaged")
            return
        }
        PinningHandler.isOn = isPinned
        call.resolve()
    }
}

/// Accepts a server whose name is right and whose chain ends in a packaged certificate.
private class PackagedTrust: NSObject, URLSessionDelegate {
    static let certificates: [SecCertificate] = {
        guard let file = Bundle.main.url(forResource: "PinnedCertificates", withExtension: "json"),
              let content = try? Data(contentsOf: file),
              let list = try? JSONDecoder().decode([Data].self, from: content)
        else { return [] }
        return list.compactMap { SecCertificateCreateWithData(nil, $0 as CFData) }
    }()

    private(set) var hasRefused = false

    func urlSession(
        _ session: URLSession,
        didReceive challenge: URLAuthenticationChallenge,
        completionHandler: @escaping (URLSession.AuthChallengeDisposition, URLCredential?) -> Void
    ) {
        guard challenge.protectionSpace.authenticationMethod == NSURLAuthenticationMethodServerTrust,
              let trust = challenge.protectionSpace.serverTrust
        else { return completionHandler(.performDefaultHandling, nil) }
        if SecTrustSetAnchorCertificates(trust, PackagedTrust.certificates as CFArray) == errSecSuccess,
           SecTrustSetAnchorCertificatesOnly(trust, true) == errSecSuccess,
           SecTrustEvaluateWithError(trust, nil) {
            completionHandler(.useCredential, URLCredential(trust: trust))
        } else {
            hasRefused = true
            completionHandler(.cancelAuthenticationChallenge, nil)
        }
    }
}

/// Capacitor's HTTP plugin looks for a class of this name, and hands it every request.
@objc(SSLPinningHttpRequestHandlerClass)
class PinningHandler: NSObject {
    /// Written and read on the bridge's one queue.
    static var isOn = false

    @objc(request:)
    static func request(_ given: [String: Any]) {
        guard let call = given["call"] as? CAPPluginCall else { return }
        let method = given["httpMethod"] as? String
        let config = given["config"] as? InstanceConfiguration
        do {
            if isOn && call.getBool("pinned", false) {
                try sendPinned(call, method ?? call.getString("method", "GET"), config)
            } else {
                try HttpRequestHandler.request(call, method, config)
            }
        } catch {
            call.reject(error.localizedDescription)
        }
    }

    private static func sendPinned(_ call: CAPPluginCall, _ method: String, _ config: InstanceConfiguration?) throws {
        let address = call.getString("url", "")
        // Before iOS 17 an address with a blank or a Thai letter is none.
        let allowed = CharacterSet.urlQueryAllowed.union(CharacterSet(charactersIn: "%"))
        guard let url = address.addingPercentEncoding(withAllowedCharacters: allowed).flatMap({ URL(string: $0) })
        else { throw URLError(.badURL) }
        let request = CapacitorUrlRequest(url, method: method)
        request.setRequestHeaders((call.getObject("headers") ?? [:]) as [String: Any])
        request.setTimeout((call.getDouble("connectTimeout") ?? 60_000) / 1000)
        if let body = call.options["data"] as? JSValue {
            try request.setRequestBody(body, call.getString("dataType"))
        }

        // A session of its own, without a cache: an open connection or a kept reply would pass unchecked.
        let settings = URLSessionConfiguration.default
        settings.urlCache = nil
        let trust = PackagedTrust()
        let session = URLSession(configuration: settings, delegate: trust, delegateQueue: nil)
        session.dataTask(with: request.getUrlRequest()) { data, response, error in
            if trust.hasRefused { return call.reject("The certificate is not a packaged one", "SSLPinning") }
            guard error == nil, let reply = response as? HTTPURLResponse else {
                return call.reject(error?.localizedDescription ?? "No reply", NSURLErrorDomain)
            }
            HttpRequestHandler.setCookiesFromResponse(reply, config)
            let type = ResponseType(string: call.getString("responseType"))
            call.resolve(HttpRequestHandler.buildResponse(data, reply, responseType: type))
        }.resume()
        session.finishTasksAndInvalidate()
    }
}
