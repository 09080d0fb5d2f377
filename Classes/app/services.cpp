/*
 * Starts the configuration before the script engine, and at the end takes down these and the other
 * services one by one. The order of the exit matters, because some steps still use a service that
 * a later step deletes.
 */
#include "Classes/app/services.h"

#include "Classes/config/json_config.h"
#include "Classes/config/qx_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_db.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_chat_net.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/short_conn_mgr.h"
#include "Classes/script/qx_game_script.h"
#include "Classes/script/qx_ui_lua.h"
#include "Classes/util/qx_sig_slot.h"

void QXGameInit() {
    QXConfig::instance()->init();
    QXGameScript::instance()->openEngine(false);
}

void QXGameExit() {
    QXConfig::destroy();
    QXUILua::destroy();
    // Asked first, so that leaving the game doesn't call on a script service that was never made.
    if (QXGameScript::exists()) QXGameScript::instance()->closeEngine();
    QXChatNet::destroy();
    QXNet::destroy();
    ShortConnMgr::destroy();
    // The player's data has to be saved before the next line destroys the manager that owns the
    // way to it.
    if (ModelMgr::exists()) ModelMgr::instance()->getUserModel()->saveInfo();
    ModelMgr::destroy();
    QXDb::destroy();
    QXSigSlot::destroy();
    QXResMgr::destroy();
    JsonConfig::destroy();
}
