package com.quorvel.lumbrasky;

/** Tells the game that the movie is over. */
public final class QXVideoImp {
    private QXVideoImp() {}

    public static native void onOver();
}
