package com.quorvel.lumbrasky;

/** The renderer's entries into the game. */
final class GameView {
    private GameView() {}

    static native void start(int width, int height);

    static native void frame();
}
