#pragma once
// Fetches the list of server addresses, takes the ones meant for this game, and starts the login with them.

#include "Classes/util/patience.h"
#include "engine/io/http.h"

namespace Json {
class Value;
}
class ServerConfigModel;

class ServerConfigUrlResp : public engine::Object {
  public:
    // Until a usable list has come.
    void fetch();

  private:
    void onHttpRequestCompleted(const engine::HttpResponse& response);
    void unusable(const char* title);
    void fetchAgain();
    static void toLogin();

    GrowingPause pause_;
    bool toldUnusable_ = false;
};

// The entry for this channel and client version; while no entry gave an update page, also one for a later
// version. The last one counts first.
void chooseServerAddresses(const Json::Value& list, const std::string& channel, ServerConfigModel& chosen);
