package com.getcapacitor.community.sslpinning;

import android.content.Context;
import android.content.res.AssetManager;
import com.getcapacitor.Bridge;
import java.io.InputStream;
import java.net.URL;
import java.security.KeyStore;
import java.security.cert.CertificateFactory;
import javax.net.ssl.SSLContext;
import javax.net.ssl.SSLSocketFactory;
import javax.net.ssl.TrustManagerFactory;

/** Capacitor's HTTP client looks for a class of this name, and asks it before each connection. */
public class SSLPinning {

    private static final String FOLDER = "certificates";
    /** The fragment by which the app marks an address as pinned. */
    private static final String MARK = "pinned";

    private static volatile SSLSocketFactory packaged;

    /** Binds marked addresses to the packaged certificates, or frees them. */
    public static void choose(Context context, boolean pinned) throws Exception {
        packaged = pinned ? load(context.getAssets()) : null;
    }

    private static SSLSocketFactory load(AssetManager assets) throws Exception {
        KeyStore store = KeyStore.getInstance(KeyStore.getDefaultType());
        store.load(null, null);
        for (String name : assets.list(FOLDER)) {
            try (InputStream file = assets.open(FOLDER + "/" + name)) {
                store.setCertificateEntry(name, CertificateFactory.getInstance("X.509").generateCertificate(file));
            }
        }
        if (store.size() == 0) throw new IllegalStateException("No certificates are packaged");
        TrustManagerFactory trust = TrustManagerFactory.getInstance(TrustManagerFactory.getDefaultAlgorithm());
        trust.init(store);
        SSLContext context = SSLContext.getInstance("TLS");
        context.init(null, trust.getTrustManagers(), null);
        return context.getSocketFactory();
    }

    public Boolean isDomainExcluded(Bridge bridge, URL url) {
        return packaged == null || !MARK.equals(url.getRef());
    }

    public SSLSocketFactory getSSLSocketFactory(Bridge bridge) {
        return packaged;
    }
}
