#pragma once
// Something that is on its way to the device.

#include <string>

#include "engine/base/pending.h"
#include "engine/io/files.h"

enum class Download {
    versionList,
    table,
    resource,
    bigCard,   // the large pictures of a card's group
    cardName,  // a picture with a general's name
    shipped,   // came with the game and is being unpacked
};

struct DOWNLOAD_TAG {
    Download kind;
    std::string url;  // or the path of a shipped archive
    unsigned id = 0;  // of the resource, or of the general
    unsigned version = 0;
    bool underWay = false;
    uint64_t size = 0;  // known once it has come; it comes again when it could not be stored
    bool fits() const { return size == 0 || size <= engine::files().freeBytes(); }
    engine::Pending pending;
};
