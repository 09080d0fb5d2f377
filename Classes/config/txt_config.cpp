/*
 * Looks up texts by key in a table that is read from "txt/lang.xml" at first use. The variant of
 * gameText with numbers turns them into text before it fills them in, and levelText builds on it.
 */
#include "Classes/config/txt_config.h"

#include "Classes/util/amount_text.h"
#include "Classes/util/text.h"
#include "engine/io/plist.h"

TxtConfig::TxtConfig() : texts_(engine::readPlist("txt/lang.xml")) {}

TxtConfig* TxtConfig::sharedTxtConfig() {
    // Left undestroyed on purpose, so that texts can still be had while other static objects are
    // torn down.
    static TxtConfig& table = *new TxtConfig;
    return &table;
}

const std::string* TxtConfig::objectForKey(const std::string& key) const {
    return texts_.has(key) ? &texts_[key].text() : nullptr;
}

std::string gameText(const std::string& key) {
    const std::string* text = TxtConfig::sharedTxtConfig()->objectForKey(key);
    return text ? *text : key;
}

std::string gameText(const std::string& key, std::initializer_list<int> numbers) {
    std::vector<std::string> values;
    for (const int number : numbers) values.push_back(amountText(number));
    return fillText(gameText(key), values);
}

std::string levelText(int level) { return gameText("LEVEL_SHORT", {level}); }
