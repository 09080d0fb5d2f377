#pragma once
// The saved login: which server, account and role the player used last on this device.

#include <memory>

class ClientUserModel;

class UserModel {
  public:
    UserModel();
    ~UserModel();

    // The live record: whoever learns something changes it in place.
    ClientUserModel* getClientUserModel() const { return record_.get(); }

    void init();
    // Only what init() loaded is written: a game that ended before must not wipe the stored login.
    void saveInfo();
    // Forgets account, role and session, in memory.
    void reset();

  private:
    std::unique_ptr<ClientUserModel> record_;
    bool loaded_ = false;
};
