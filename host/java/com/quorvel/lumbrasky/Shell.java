package com.quorvel.lumbrasky;

import java.io.PrintStream;
import java.nio.charset.StandardCharsets;
import java.util.ArrayDeque;

/**
 * The desktop's stand-in for the device's shell: loads the game's library, gives it a surface and its
 * frames, and writes down what the game asks of its host. Everything runs on one thread, the GL thread.
 */
public final class Shell {
    private static final PrintStream out = new PrintStream(System.out, true, StandardCharsets.UTF_8);
    private static final ArrayDeque<Runnable> later = new ArrayDeque<>();

    static {
        System.loadLibrary("game");
        System.loadLibrary("desktop");
    }

    private Shell() {}

    public static void main(String[] arguments) {
        System.exit(Desktop.run(arguments));
    }

    /** The surface is there. Called by the desktop, as are the frames. */
    static void surfaceCreated(int width, int height) {
        GameView.start(width, height);
    }

    static void drawFrame() {
        GameView.frame();
        for (int count = later.size(); count > 0; --count) later.remove().run();
    }

    /** Runs after the frame: what a device answers, it never answers within the question. */
    static void later(Runnable task) {
        later.add(task);
    }

    public static void record(String request) {
        out.println("shell: " + request);
    }

    /** Calls a native method that this build of the library may not have. */
    static void tellGame(String what, Runnable call) {
        try {
            call.run();
        } catch (UnsatisfiedLinkError missing) {
            record("the game does not take: " + what);
        }
    }
}
