package com.kestrows;

/** Tries the way from Java into the game. */
public final class WyxJNIHelper {
    private WyxJNIHelper() {}

    public static native void nativecallfromjavatocpp(String first, String second);
}
