#pragma once
// A player's report of a problem, sent to the game's makers by mail.

#include <functional>
#include <string>

#include "engine/base/worker.h"

// The player is told how it went, and so is the caller: only what was sent counts as reported.
void _sendMail(const std::string& text, std::function<void(bool sent)> done);
// Has only reports to do: a mail server that says nothing must not hold up what the game unpacks.
engine::Worker& postman();
