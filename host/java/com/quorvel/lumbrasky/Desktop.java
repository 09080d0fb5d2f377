package com.quorvel.lumbrasky;

/** What the desktop draws and does for the host classes: the window, and all that lies around the game. */
public final class Desktop {
    private Desktop() {}

    /** Opens the window and plays to the end; gives the exit status. */
    static native int run(String[] arguments);

    static native int screenWidth();

    static native int screenHeight();

    static native void showSides(boolean shown);

    static native void placeSide(boolean left, int x, int y, int width, int height);

    static native void pictureSide(boolean left, String path);

    static native void colourMask(float red, float green, float blue, float alpha);

    /** The answer goes to {@link QXMultipleResolutionImp#answered}. */
    static native void ask(String question, int event, boolean mayDecline);

    static native void openUrl(String url);

    public static native void placePage(int x, int y, int width, int height);

    public static native void loadPage(String url);

    public static native void closePage();

    /** The account that plays, and whether its login is to fail. */
    static native String account();

    static native boolean refusesLogin();
}
