package app.jingxuntong;

import android.Manifest;
import android.content.ContentResolver;
import android.content.ContentValues;
import android.content.Intent;
import android.content.pm.PackageManager;
import android.net.Uri;
import android.os.Build;
import android.os.Environment;
import android.provider.MediaStore;
import android.provider.Settings;
import android.util.Base64;
import androidx.activity.result.ActivityResultLauncher;
import androidx.activity.result.contract.ActivityResultContracts;
import androidx.core.app.ActivityCompat;
import androidx.core.content.ContextCompat;
import androidx.core.content.FileProvider;
import androidx.webkit.WebViewCompat;
import androidx.webkit.WebViewFeature;
import com.getcapacitor.JSExport;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.OutputStream;
import java.util.ArrayList;
import java.util.Collections;
import java.util.Map;

/** What only the phone can do; src/device/phone.ts is its other half. */
@CapacitorPlugin(name = "Phone")
public class PhonePlugin extends Plugin {

    private ActivityResultLauncher<String[]> launcher;
    private PluginCall asking;

    @Override
    public void load() {
        launcher = getBridge().registerForActivityResult(new ActivityResultContracts.RequestMultiplePermissions(), this::answer);
        listenInHostedPages();
        removeOldPhotos();
    }

    /** The camera leaves each photo in the app's own folder, at full size. Those of an earlier run are of no use any more. */
    private void removeOldPhotos() {
        File folder = getContext().getExternalFilesDir(Environment.DIRECTORY_PICTURES);
        File[] photos = folder == null ? null : folder.listFiles();
        if (photos == null) return;
        execute(() -> {
            for (File photo : photos) photo.delete();
        });
    }

    /** Hosted web pages hear the app's answers through this file. */
    private void listenInHostedPages() {
        if (!WebViewFeature.isFeatureSupported(WebViewFeature.DOCUMENT_START_SCRIPT)) return;
        String script = JSExport.getMiscFileJS(new ArrayList<>(Collections.singleton("hosted.js")), getContext());
        WebViewCompat.addDocumentStartJavaScript(getBridge().getWebView(), script, Collections.singleton("*"));
    }

    /** Newer systems let every app put pictures into the album and know no permission for it. */
    private boolean isGranted(String name) {
        boolean isFree = Manifest.permission.WRITE_EXTERNAL_STORAGE.equals(name) && Build.VERSION.SDK_INT > Build.VERSION_CODES.P;
        return isFree || ContextCompat.checkSelfPermission(getContext(), name) == PackageManager.PERMISSION_GRANTED;
    }

    @PluginMethod
    public void isGranted(PluginCall call) {
        call.resolve(new JSObject().put("granted", isGranted(call.getString("name", ""))));
    }

    @PluginMethod
    public void request(PluginCall call) {
        if (asking != null) {
            call.reject("another permission is being asked for");
            return;
        }
        asking = call;
        String name = call.getString("name", "");
        // Newer systems ignore a question for the exact position that does not ask for the rough one too.
        String[] names = Manifest.permission.ACCESS_FINE_LOCATION.equals(name)
            ? new String[] { name, Manifest.permission.ACCESS_COARSE_LOCATION }
            : new String[] { name };
        getActivity().runOnUiThread(() -> launcher.launch(names));
    }

    private void answer(Map<String, Boolean> answers) {
        // The system may have ended the app behind its question; nobody waits for the answer then.
        if (asking == null) return;
        String name = asking.getString("name", "");
        boolean granted = Boolean.TRUE.equals(answers.get(name));
        boolean canAskAgain = ActivityCompat.shouldShowRequestPermissionRationale(getActivity(), name);
        asking.resolve(new JSObject().put("answer", granted ? "granted" : canAskAgain ? "denied" : "deniedForever"));
        asking = null;
    }

    @PluginMethod
    public void openSettings(PluginCall call) {
        Uri app = Uri.fromParts("package", getContext().getPackageName(), null);
        getActivity().startActivity(new Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app));
        call.resolve();
    }

    private static byte[] bytes(PluginCall call) {
        return Base64.decode(call.getString("data", ""), Base64.DEFAULT);
    }

    /** Hands a file to whatever the phone has for its type. */
    @PluginMethod
    public void openFile(PluginCall call) {
        String name = new File(call.getString("name", "file")).getName();
        File file = new File(getContext().getCacheDir(), name);
        try (FileOutputStream stream = new FileOutputStream(file)) {
            stream.write(bytes(call));
            Uri uri = FileProvider.getUriForFile(getContext(), getContext().getPackageName() + ".fileprovider", file);
            Intent view = new Intent(Intent.ACTION_VIEW).setDataAndType(uri, call.getString("type", "*/*"));
            getActivity().startActivity(view.addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION));
            call.resolve();
        } catch (IOException | RuntimeException error) {
            call.reject("文件无法打开", error);
        }
    }

    @PluginMethod
    public void savePicture(PluginCall call) {
        ContentValues values = new ContentValues();
        values.put(MediaStore.Images.Media.DISPLAY_NAME, call.getString("name"));
        values.put(MediaStore.Images.Media.MIME_TYPE, "image/jpeg");
        ContentResolver album = getContext().getContentResolver();
        try (OutputStream stream = album.openOutputStream(album.insert(MediaStore.Images.Media.EXTERNAL_CONTENT_URI, values))) {
            stream.write(bytes(call));
            call.resolve();
        } catch (IOException | RuntimeException error) {
            call.reject("图片保存失败", error);
        }
    }
}
