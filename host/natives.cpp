// The native side of the shell's class Desktop.

#include <spawn.h>
#include <unistd.h>

#include <algorithm>
#include <clocale>
#include <cstdlib>

#include "engine/app/director.h"
#include "engine/app/jni.h"
#include "engine/app/panels.h"
#include "host/desktop.h"
#include "host/page.h"
#include "host/surround.h"

namespace java = engine::java;

namespace {

constexpr java::HostClass shell{"com/quorvel/lumbrasky/Shell"};
constexpr java::HostClass resolution{"com/quorvel/lumbrasky/QXMultipleResolutionImp"};

// Filled by run() before the desktop starts; openUrl, account and refusesLogin read it afterwards.
Options options;

std::vector<std::string> readWords(JNIEnv* env, jobjectArray words) {
    std::vector<std::string> result;
    for (jsize i = 0; i < env->GetArrayLength(words); ++i)
        result.push_back(java::toText(env, static_cast<jstring>(env->GetObjectArrayElement(words, i))));
    return result;
}

engine::Rect rect(jint x, jint y, jint width, jint height) {
    return {float(x), float(y), float(width), float(height)};
}

// 300 gives 255, -3 gives 0 and 127.9 gives 127. Without the clamp, converting a float outside the
// range of uint8_t would be undefined.
uint8_t channel(jfloat value) { return static_cast<uint8_t>(std::clamp(value, 0.0f, 255.0f)); }

Side side(jboolean left) { return left ? Side::left : Side::right; }

}  // namespace

// The Java machine finds these functions by their exported names, which are made of package, class
// and method. Renaming one of them on the Java side needs the same change here, and extern "C"
// keeps C++ from altering the name.
#define DESKTOP(result, name) extern "C" JNIEXPORT result JNICALL Java_com_quorvel_lumbrasky_Desktop_##name

// Gives 2 when the words make no sense, else what runDesktop() returns when play is over. The two
// entries call back into Java, so the game's start and each frame pass through the shell class.
DESKTOP(jint, run)(JNIEnv* env, jclass, jobjectArray words) {
    // The Java machine has taken on the player's locale; settings and scripts write 0.5 everywhere.
    std::setlocale(LC_NUMERIC, "C");
    const auto read = readOptions(readWords(env, words));
    if (!read) return 2;
    options = *read;
    return runDesktop(options, {[](int width, int height) {
                                    java::call(shell, "surfaceCreated", "(II)V", {width, height});
                                },
                                [] { java::call(shell, "drawFrame", "()V"); }});
}

DESKTOP(jint, screenWidth)(JNIEnv*, jclass) {
    return static_cast<jint>(engine::director().view().frameSize().width);
}

DESKTOP(jint, screenHeight)(JNIEnv*, jclass) {
    return static_cast<jint>(engine::director().view().frameSize().height);
}

DESKTOP(void, showSides)(JNIEnv*, jclass, jboolean shown) { surround().show(shown); }

DESKTOP(void, placeSide)(JNIEnv*, jclass, jboolean left, jint x, jint y, jint width, jint height) {
    surround().place(side(left), rect(x, y, width, height));
}

DESKTOP(void, pictureSide)(JNIEnv* env, jclass, jboolean left, jstring path) {
    surround().setPicture(side(left), java::toText(env, path));
}

DESKTOP(void, colourMask)(JNIEnv*, jclass, jfloat red, jfloat green, jfloat blue, jfloat alpha) {
    surround().setMask({channel(red), channel(green), channel(blue), channel(alpha)});
}

DESKTOP(void, ask)(JNIEnv* env, jclass, jstring question, jint event, jboolean mayDecline) {
    std::vector<std::string> answers{"Yes"};
    if (mayDecline) answers.push_back("No");
    engine::panels().show({{},
                           java::toText(env, question),
                           answers,
                           [event](int chosen) {
                               // Answers count from 0 in the order of the list: "Yes" is 0 and
                               // arrives as 1, "No" is 1 and arrives as 0. The event number goes
                               // back unchanged along with the answer.
                               java::call(resolution, "answered", "(II)V", {event, chosen == 0 ? 1 : 0});
                           },
                           {}});
}

// In a session with windows the desktop's own browser opens it; else the record must do.
DESKTOP(void, openUrl)(JNIEnv* env, jclass, jstring url) {
    std::string address = java::toText(env, url);
    const bool web = address.rfind("http://", 0) == 0 || address.rfind("https://", 0) == 0;
    const bool windows = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
    // A scripted game never opens a browser, even where there are windows.
    if (!web || !windows || !options.script.empty()) return;
    std::string program = "xdg-open";
    // The address is an argument of its own and no shell reads it, so a & or ? in it stays as it
    // is.
    char* const words[] = {program.data(), address.data(), nullptr};
    pid_t process = 0;
    posix_spawnp(&process, program.c_str(), nullptr, nullptr, words, environ);
}

DESKTOP(void, placePage)(JNIEnv*, jclass, jint x, jint y, jint width, jint height) {
    page().open(rect(x, y, width, height));
}

// Needs placePage first: an answer that arrives while no panel is open is dropped.
DESKTOP(void, loadPage)(JNIEnv* env, jclass, jstring url) { page().load(java::toText(env, url)); }

DESKTOP(void, closePage)(JNIEnv*, jclass) { page().close(); }

// For a fresh player without --account this is the name that readOptions() made up, such as
// new-123.
DESKTOP(jstring, account)(JNIEnv* env, jclass) { return java::fromText(env, options.account); }

DESKTOP(jboolean, refusesLogin)(JNIEnv*, jclass) { return options.refuseLogin; }
