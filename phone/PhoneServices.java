import android.Manifest;
import android.content.Context;
import android.content.pm.PackageManager;
import android.location.Location;
import android.location.LocationManager;
import android.media.MediaScannerConnection;
import android.net.Uri;
import android.os.Build;
import android.provider.Settings;
import android.webkit.CookieManager;
import com.getcapacitor.JSObject;
import com.getcapacitor.PermissionState;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import com.getcapacitor.annotation.PermissionCallback;
import com.getcapacitor.community.sslpinning.SSLPinning;

/** Answers src/device/phoneServices.ts. */
@CapacitorPlugin(
    name = "PhoneServices",
    permissions = { @Permission(alias = "storage", strings = { Manifest.permission.WRITE_EXTERNAL_STORAGE }) }
)
public class PhoneServices extends Plugin {

    private static final String[] LOCATION_MODES = { "off", "deviceOnly", "batterySaving", "highAccuracy" };

    @PluginMethod
    public void mobileServices(PluginCall call) {
        // Without the settings of its project, Google's messaging ends the app as soon as it is asked for.
        int settings = getContext().getResources().getIdentifier("google_app_id", "string", getContext().getPackageName());
        JSObject answer = new JSObject();
        answer.put("google", settings != 0 && isEnabled("com.google.android.gms"));
        answer.put("huawei", isEnabled("com.huawei.hwid"));
        call.resolve(answer);
    }

    private boolean isEnabled(String name) {
        try {
            return getContext().getPackageManager().getApplicationInfo(name, 0).enabled;
        } catch (PackageManager.NameNotFoundException missing) {
            return false;
        }
    }

    @PluginMethod
    public void locationMode(PluginCall call) {
        int mode = Settings.Secure.getInt(getContext().getContentResolver(), Settings.Secure.LOCATION_MODE, 0);
        JSObject answer = new JSObject();
        answer.put("mode", LOCATION_MODES[Math.max(0, Math.min(mode, 3))]);
        call.resolve(answer);
    }

    @PluginMethod
    public void isPositionMocked(PluginCall call) {
        LocationManager manager = (LocationManager) getContext().getSystemService(Context.LOCATION_SERVICE);
        Location newest = null;
        try {
            for (String provider : manager.getProviders(true)) {
                Location known = manager.getLastKnownLocation(provider);
                if (known != null && (newest == null || known.getElapsedRealtimeNanos() > newest.getElapsedRealtimeNanos())) newest = known;
            }
        } catch (SecurityException refused) {
            call.reject("No permission");
            return;
        }
        JSObject answer = new JSObject();
        answer.put("mocked", newest != null && newest.isFromMockProvider());
        call.resolve(answer);
    }

    @PluginMethod
    public void setServerTrust(PluginCall call) {
        try {
            SSLPinning.choose(getContext(), "pinned".equals(call.getString("mode")));
            call.resolve();
        } catch (Exception failure) {
            call.reject(failure.getMessage(), failure);
        }
    }

    @PluginMethod
    public void storagePermission(PluginCall call) {
        boolean asks = Boolean.TRUE.equals(call.getBoolean("request", false));
        if (asks && storageState() != PermissionState.GRANTED) requestPermissionForAlias("storage", call, "storageAnswered");
        else storageAnswered(call);
    }

    @PermissionCallback
    private void storageAnswered(PluginCall call) {
        JSObject answer = new JSObject();
        answer.put("state", storageState().toString());
        call.resolve(answer);
    }

    /** From version 13 on there is nothing to ask for: an app may always write files of its own. */
    private PermissionState storageState() {
        return Build.VERSION.SDK_INT >= 33 ? PermissionState.GRANTED : getPermissionState("storage");
    }

    @PluginMethod
    public void indexFile(PluginCall call) {
        String path = Uri.parse(call.getString("path", "")).getPath();
        MediaScannerConnection.scanFile(getContext(), new String[] { path }, null, null);
        call.resolve();
    }

    @Override
    protected void handleOnDestroy() {
        // A session must not outlive the app.
        CookieManager.getInstance().removeAllCookies(null);
    }
}
