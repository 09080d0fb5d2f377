#pragma once
// Hosts, ports and keys that the game shares with its servers, from "settings.json".

#include "Classes/net/deployment.h"

// Read at the first call; with a log line and no key in it when the file is missing or wrong.
const Deployment& sharedSettings();
