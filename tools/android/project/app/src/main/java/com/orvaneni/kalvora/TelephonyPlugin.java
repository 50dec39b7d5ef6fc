package com.orvaneni.kalvora;

import android.content.Context;
import android.net.ConnectivityManager;
import android.net.NetworkInfo;
import android.os.Build;
import android.telephony.SignalStrength;
import android.telephony.TelephonyManager;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

/** What analytics report of the mobile network. It needs no permission that the user would be asked for. */
@CapacitorPlugin(name = "Telephony")
public class TelephonyPlugin extends Plugin {

    @PluginMethod
    public void getInfo(PluginCall call) {
        TelephonyManager telephony = (TelephonyManager) getContext().getSystemService(Context.TELEPHONY_SERVICE);
        JSObject info = new JSObject();
        try {
            info.put("simOperatorName", telephony.getSimOperatorName());
            info.put("dataState", nameOfState(telephony.getDataState()));
            if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.P) {
                SignalStrength strength = telephony.getSignalStrength();
                if (strength != null) info.put("signalStrengthLevel", strength.getLevel());
            }
        } catch (SecurityException | UnsupportedOperationException exception) {
            // A tablet without a mobile network has less to tell. Left uncaught, this would end the app.
        }
        call.resolve(info);
    }

    @PluginMethod
    public void getNetworkType(PluginCall call) {
        JSObject network = new JSObject();
        network.put("type", nameOfType(readNetworkType()));
        call.resolve(network);
    }

    private int readNetworkType() {
        try {
            if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.TIRAMISU) {
                TelephonyManager telephony = (TelephonyManager) getContext().getSystemService(Context.TELEPHONY_SERVICE);
                return telephony.getDataNetworkType();
            }
            // Older phones tell the telephony's type only to apps that may read the phone's state.
            ConnectivityManager connectivity = (ConnectivityManager) getContext().getSystemService(Context.CONNECTIVITY_SERVICE);
            NetworkInfo mobile = connectivity.getNetworkInfo(ConnectivityManager.TYPE_MOBILE);
            return mobile == null ? TelephonyManager.NETWORK_TYPE_UNKNOWN : mobile.getSubtype();
        } catch (SecurityException | UnsupportedOperationException exception) {
            return TelephonyManager.NETWORK_TYPE_UNKNOWN;
        }
    }

    private static String nameOfState(int state) {
        switch (state) {
            case TelephonyManager.DATA_CONNECTED:
                return "connected";
            case TelephonyManager.DATA_CONNECTING:
                return "connecting";
            case TelephonyManager.DATA_SUSPENDED:
                return "suspended";
            case TelephonyManager.DATA_DISCONNECTED:
                return "disconnected";
            default:
                return "unknown";
        }
    }

    private static String nameOfType(int type) {
        switch (type) {
            case TelephonyManager.NETWORK_TYPE_GPRS:
            case TelephonyManager.NETWORK_TYPE_EDGE:
            case TelephonyManager.NETWORK_TYPE_CDMA:
            case TelephonyManager.NETWORK_TYPE_1xRTT:
            case TelephonyManager.NETWORK_TYPE_GSM:
                return "2g";
            case TelephonyManager.NETWORK_TYPE_UNKNOWN:
                return "unknown";
            case TelephonyManager.NETWORK_TYPE_LTE:
                return "4g";
            case TelephonyManager.NETWORK_TYPE_NR:
                return "5g";
            default:
                return "3g";
        }
    }
}
