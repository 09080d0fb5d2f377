package com.quorvel.lumbrasky;

/** The host's side of the screen: pictures beside the game view, the mask, questions and the browser. */
public final class QXMultipleResolutionImp {
    private static final QXMultipleResolutionImp shared = new QXMultipleResolutionImp();
    private static final int FORCED_UPDATE = 0;

    private QXMultipleResolutionImp() {}

    public static Object sharedMultipleResolutionImp() {
        return shared;
    }

    public int getScreenWidth() {
        return Desktop.screenWidth();
    }

    public int getScreenHeight() {
        return Desktop.screenHeight();
    }

    public void openUrl(String url) {
        Shell.record("openUrl " + url);
        Desktop.openUrl(url);
    }

    public void setMaskViewColor(float red, float green, float blue, float alpha) {
        Shell.record("setMaskViewColor " + red + " " + green + " " + blue + " " + alpha);
        Desktop.colourMask(red, green, blue, alpha);
    }

    public void showYesNoDialog(String text, int event, int kind) {
        Shell.record("showYesNoDialog \"" + text + "\" " + event + " " + kind);
        Desktop.ask(text, event, kind != FORCED_UPDATE);
    }

    static void answered(int event, int answer) {
        Shell.record("answer " + answer + " to " + event);
        Shell.tellGame("an answer", () -> showYesNoDialogCallback(event, answer));
    }

    public void removeImageViews() {
        Shell.record("removeImageViews");
        Desktop.showSides(false);
    }

    public void addImageViews() {
        Shell.record("addImageViews");
        Desktop.showSides(true);
    }

    public void setPosAndSize(int x, int y, int width, int height, boolean left) {
        Desktop.placeSide(left, x, y, width, height);
    }

    public void setImageFromAssets(String name, boolean left) {
        Shell.record("setImageFromAssets " + name + (left ? " left" : " right"));
        Desktop.pictureSide(left, name);
    }

    public void setImageFromFullPath(String path, boolean left) {
        Shell.record("setImageFromFullPath " + path + (left ? " left" : " right"));
        Desktop.pictureSide(left, path);
    }

    public static native void terminateApp();

    public static native void pauseApp();

    public static native void resumeApp();

    /** An answer of 1 means yes. */
    public static native void showYesNoDialogCallback(int event, int answer);
}
