// What the device's shell calls on its own, always on the thread that draws.

#include "Classes/platform/partner_helper.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/app/director.h"
#include "engine/app/jni.h"
#include "engine/app/message_box.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

using engine::director;
using engine::java::fromText;
using engine::java::toText;

#define HOST_ENTRY(result, name) extern "C" JNIEXPORT result JNICALL Java_com_quorvel_lumbrasky_##name

HOST_ENTRY(void, QXVideoImp_onOver)(JNIEnv*, jclass) {
    engine::log("the film is over");
    director().startAnimation();
    engine::notices().post("MOVIE_OK");
}

HOST_ENTRY(void, QXMultipleResolutionImp_terminateApp)(JNIEnv*, jclass) { director().end(); }
HOST_ENTRY(void, QXMultipleResolutionImp_pauseApp)(JNIEnv*, jclass) { director().pause(); }
HOST_ENTRY(void, QXMultipleResolutionImp_resumeApp)(JNIEnv*, jclass) { director().resume(); }

HOST_ENTRY(void, QXMultipleResolutionImp_showYesNoDialogCallback)(JNIEnv*, jclass, jint event, jint answer) {
    QXSigSlot::instance()->fireSlot2Int(static_cast<SIGNAL_EVENT_MSG>(event), answer);
}

HOST_ENTRY(void, PartnerHelper_sendNotification)(JNIEnv* env, jclass, jstring name) {
    engine::notices().post(toText(env, name));
}

HOST_ENTRY(void, PartnerHelper_afterInitSDK)(JNIEnv*, jclass) {
    if (!director().runningScene()) director().runScene(engine::Scene::create());
}

HOST_ENTRY(void, PartnerHelper_setTokenAvailable)(JNIEnv*, jclass, jboolean available) {
    PartnerHelper::sharedInstance()->setTokenAvailable(available);
}

// The partner's library asks for these and makes nothing of the answers.
#define TEST_ANSWER(name) \
    HOST_ENTRY(jstring, PartnerHelper_##name)(JNIEnv * env, jclass) { return fromText(env, "for test"); }

TEST_ANSWER(getPartnerToken)
TEST_ANSWER(getPartnerId)
TEST_ANSWER(getGameUserName)
TEST_ANSWER(getGameServerName)
TEST_ANSWER(getGameServerId)
TEST_ANSWER(getGameUserId)
TEST_ANSWER(getGameAccountAddress)

extern "C" JNIEXPORT void JNICALL Java_com_kestrows_WyxJNIHelper_nativecallfromjavatocpp(JNIEnv* env, jclass,
                                                                                         jstring first,
                                                                                         jstring second) {
    const std::string one = toText(env, first), other = toText(env, second);
    engine::showMessageBox(one, "call from java");
    engine::showMessageBox(other, "call from java");
    engine::showMessageBox(one, other);
}
