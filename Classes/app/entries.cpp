// What the device's shell calls when it loads the library and shows its surface.

#include "engine/app/application.h"
#include "engine/app/jni.h"

extern "C" {

// The virtual machine calls this when it loads the library, and refuses the library if the version
// returned is one it doesn't support.
JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
    engine::java::attach(machine, {{"com/quorvel/lumbrasky/QXMultipleResolutionImp"},
                                   {"com/quorvel/lumbrasky/PartnerHelper"},
                                   {"com/quorvel/lumbrasky/QXVideoImp"},
                                   {"com/quorvel/lumbras/QXWebViewImp"},
                                   {"com/kestrows/WyxJNIHelper"}});
    return JNI_VERSION_1_4;
}

// JNI finds this function by its name, so a renamed Java package, class or method must be renamed
// here too.
JNIEXPORT void JNICALL Java_com_quorvel_lumbrasky_GameView_start(JNIEnv*, jclass, jint width, jint height) {
    engine::startApplication(width, height);
}

JNIEXPORT void JNICALL Java_com_quorvel_lumbrasky_GameView_frame(JNIEnv*, jclass) { engine::runFrame(); }
}
