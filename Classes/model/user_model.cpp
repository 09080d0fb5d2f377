/*
 * Keeps the player's login record between runs, stored on the device under a single key. init()
 * has to run first, since saveInfo() writes nothing until then. In between, others change the
 * record in place.
 */
#include "Classes/model/user_model.h"

#include "Classes/model/qx_db.h"
#include "Classes/net/frame.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/base/log.h"

UserModel::UserModel() : record_(std::make_unique<ClientUserModel>()) {}
// Defined here because unique_ptr needs the complete record type to delete it.
UserModel::~UserModel() = default;

void UserModel::init() {
    readBody(QXDb::instance()->getItem(BlobKeys::session), *record_);
    loaded_ = true;
    // The platform comes from the adapter at each start and overrides the stored one.
    record_->set_nplatform(Wyx::WyxPlatFormAdapter::initSingleton()->getPartnerPlatformID());
    record_->set_ssession("");
    engine::logf("UserModel::init() role id :%d", record_->nroleid());
    // Without a chosen server, the stored account and role are dropped as well.
    if (record_->nserverid() > 0) return;
    reset();
    record_->set_nport(0);
}

void UserModel::saveInfo() {
    if (!loaded_) return;
    // A copy is blanked, so the running game keeps its session and token.
    ClientUserModel stored = *record_;
    // Good for this run only: the partner gives a new token at each start.
    stored.set_ssession("");
    stored.set_stoken("");
    QXDb::instance()->saveItem(BlobKeys::session, writeBody(stored));
}

void UserModel::reset() {
    engine::log("UserModel::reset() Role id = 0");
    record_->set_naccountid(0);
    record_->set_nroleid(0);
    record_->set_ssession("");
}
