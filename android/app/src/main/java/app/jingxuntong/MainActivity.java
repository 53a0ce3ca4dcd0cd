package app.jingxuntong;

import android.os.Build;
import android.os.Bundle;
import android.view.View;
import android.view.ViewGroup.MarginLayoutParams;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowInsetsCompat;
import androidx.core.view.WindowInsetsCompat.Type;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
        registerPlugin(PhonePlugin.class);
        super.onCreate(savedInstanceState);
        // Without a web view there is no bridge. Up to Android 14 the system makes room by itself.
        if (bridge == null || Build.VERSION.SDK_INT < Build.VERSION_CODES.VANILLA_ICE_CREAM) return;
        ViewCompat.setOnApplyWindowInsetsListener(bridge.getWebView(), MainActivity::makeRoom);
    }

    /** Keeps the app clear of the system's bars and of the keyboard, however high that is. */
    private static WindowInsetsCompat makeRoom(View app, WindowInsetsCompat window) {
        Insets taken = window.getInsets(Type.systemBars() | Type.displayCutout() | Type.ime());
        MarginLayoutParams place = (MarginLayoutParams) app.getLayoutParams();
        place.setMargins(taken.left, taken.top, taken.right, taken.bottom);
        app.setLayoutParams(place);
        return WindowInsetsCompat.CONSUMED;
    }
}
