package com.orvaneni.kalvora;

import android.webkit.JavascriptInterface;
import com.braze.Braze;
import com.braze.BrazeActivityLifecycleCallbackListener;
import com.braze.BrazeUser;
import com.getcapacitor.Plugin;
import com.getcapacitor.annotation.CapacitorPlugin;

/** Marketing messages: places the client in the web view, where the app finds it as `BrazePlugin`. */
@CapacitorPlugin(name = "Marketing")
public class MarketingPlugin extends Plugin {

    @Override
    public void load() {
        getBridge().getWebView().addJavascriptInterface(new Client(), "BrazePlugin");
    }

    private class Client {

        private boolean tracksSessions = false;

        @JavascriptInterface
        public void enableSdk() {
            Braze.enableSdk(getContext());
        }

        @JavascriptInterface
        public void disableSdk() {
            Braze.disableSdk(getContext());
        }

        @JavascriptInterface
        public void changeUser(String userId) {
            Braze.getInstance(getContext()).changeUser(userId);
        }

        @JavascriptInterface
        public void setPhoneNumber(String phoneNumber) {
            BrazeUser user = Braze.getInstance(getContext()).getCurrentUser();
            if (user != null) user.setPhoneNumber(phoneNumber);
        }

        @JavascriptInterface
        public void startSessionTracking() {
            getActivity().runOnUiThread(() -> {
                Braze.getInstance(getContext()).openSession(getActivity());
                if (tracksSessions) return;
                tracksSessions = true;
                new BrazeActivityLifecycleCallbackListener(true, false).registerOnApplication(getContext());
            });
        }
    }
}
