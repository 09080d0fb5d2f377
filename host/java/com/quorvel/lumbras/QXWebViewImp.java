package com.quorvel.lumbras;

import com.quorvel.lumbrasky.Desktop;
import com.quorvel.lumbrasky.Shell;

/** A page over the game; the desktop shows its text. */
public final class QXWebViewImp {
    private static final QXWebViewImp shared = new QXWebViewImp();

    private QXWebViewImp() {}

    public static Object sharedWebView() {
        return shared;
    }

    public void displayWebView(int x, int y, int width, int height) {
        Shell.record("displayWebView " + x + " " + y + " " + width + " " + height);
        Desktop.placePage(x, y, width, height);
    }

    public void updateURL(String url) {
        Shell.record("updateURL " + url);
        Desktop.loadPage(url);
    }

    public void removeWebView() {
        Shell.record("removeWebView");
        Desktop.closePage();
    }
}
