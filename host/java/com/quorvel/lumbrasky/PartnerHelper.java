package com.quorvel.lumbrasky;

/** The partner's accounts. In local play the login answers by itself; it can be told to refuse. */
public final class PartnerHelper {
    private static final PartnerHelper shared = new PartnerHelper();
    private static final int PLATFORM = 4;

    private String token = "";

    private PartnerHelper() {}

    public static Object sharedPartnerHelper() {
        return shared;
    }

    public void showLoginView() {
        Shell.record("showLoginView");
        Shell.later(Desktop.refusesLogin() ? () -> Shell.record("login refused") : this::logIn);
    }

    private void logIn() {
        token = "local-" + Desktop.account();
        Shell.tellGame("a login", () -> {
            setTokenAvailable(true);
            sendNotification("NOTIFICATION_LOGIN_OK");
        });
    }

    public void showUserCenter() {
        Shell.record("showUserCenter");
    }

    public void showBBS() {
        Shell.record("showBBS");
    }

    public void showFloatButton(boolean shown) {
        Shell.record("showFloatButton " + shown);
    }

    public void trackEvent(String category, String name) {
        Shell.record("trackEvent " + category + " " + name);
    }

    public String getToken() {
        return token;
    }

    public String getChanelName() {
        return "local";
    }

    public String getAppId() {
        return "local";
    }

    public String getUserId() {
        return Desktop.account();
    }

    public int getPlatformId() {
        return PLATFORM;
    }

    public static native void sendNotification(String name);

    public static native void afterInitSDK();

    public static native void setTokenAvailable(boolean available);

    public static native String getPartnerToken();

    public static native String getPartnerId();

    public static native String getGameUserName();

    public static native String getGameServerName();

    public static native String getGameServerId();

    public static native String getGameUserId();

    public static native String getGameAccountAddress();
}
