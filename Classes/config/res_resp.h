#pragma once
// Fetches what is queued, a few at a time, and stores it. What cannot be had, or is damaged, is asked for
// again until it comes.

#include <memory>
#include <set>
#include <string>

#include "Classes/config/download_tag.h"
#include "Classes/util/patience.h"
#include "engine/io/http.h"

class ResResp : public engine::Object {
  public:
    using Queued = std::shared_ptr<DOWNLOAD_TAG>;

    ResResp();
    void add(const Queued& download);

  private:
    void fileIsBroken(const std::string& path);
    void fetchNext();
    void begin(const Queued& download);
    void onHttpRequestCompleted(const Queued& download, engine::HttpResponse& response);
    void storeVersionList(const Queued& download, engine::Bytes content);
    // `store` runs on the worker's thread, and tells whether the content was good.
    void store(const Queued& download, std::function<bool()> store);
    void stored(const Queued& download, bool whole);
    // Tells everyone who waits.
    void succeeded(const Queued& download);
    void failed(const Queued& download);

    GrowingPause pause_;
    std::set<std::string> brokenFiles_;
};
