package com.orvaneni.kalvora;

import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.medallia.digital.mobilesdk.MDExternalError;
import com.medallia.digital.mobilesdk.MDResultCallback;
import com.medallia.digital.mobilesdk.MedalliaDigital;
import java.util.HashMap;
import java.util.Iterator;

/** Customer surveys. */
@CapacitorPlugin(name = "MedalliaDigital")
public class SurveyPlugin extends Plugin {

    @PluginMethod
    public void initialize(PluginCall call) {
        MedalliaDigital.init(
            getActivity().getApplication(),
            call.getString("apiKey", ""),
            new MDResultCallback() {
                @Override
                public void onSuccess() {
                    call.resolve();
                }

                @Override
                public void onError(MDExternalError error) {
                    call.reject(error.getMessage());
                }
            }
        );
        // A sign-out stops the SDK for later starts of the app too, not just for this one.
        MedalliaDigital.revertStopSDK();
    }

    @PluginMethod
    public void setCustomParameters(PluginCall call) {
        JSObject parameters = call.getObject("parameters", new JSObject());
        HashMap<String, Object> values = new HashMap<>();
        for (Iterator<String> names = parameters.keys(); names.hasNext();) {
            String name = names.next();
            values.put(name, parameters.isNull(name) ? null : parameters.opt(name));
        }
        MedalliaDigital.setCustomParameters(values);
        call.resolve();
    }

    @PluginMethod
    public void stop(PluginCall call) {
        MedalliaDigital.stopSDK(Boolean.TRUE.equals(call.getBoolean("clearData", false)));
        call.resolve();
    }
}
