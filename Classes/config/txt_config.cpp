#include "Classes/config/txt_config.h"

#include "engine/io/plist.h"

TxtConfig::TxtConfig() : texts_(engine::readPlist("txt/lang.xml")) {}

TxtConfig* TxtConfig::sharedTxtConfig() {
    static TxtConfig table;
    return &table;
}

const std::string* TxtConfig::objectForKey(const std::string& key) const {
    return texts_.has(key) ? &texts_[key].text() : nullptr;
}

std::string gameText(const std::string& key) {
    const std::string* text = TxtConfig::sharedTxtConfig()->objectForKey(key);
    return text ? *text : key;
}
