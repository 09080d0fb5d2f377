/*
 * Joins the failed check's text, function and line into one message, logs it, then shows it in a
 * box.
 */
#include "Classes/util/fault.h"

#include <string>

#include "engine/app/message_box.h"
#include "engine/base/log.h"

void reportFault(const char* what, const char* function, int line) {
    const std::string text = std::string(what) + " function:" + function + " line:" + std::to_string(line);
    engine::log(text);
    engine::showMessageBox(text, "Assert error");
}
