#pragma once
// Calls into the shell whose failure the player is told of, as the game cannot do without them. When the
// game runs without any shell they quietly answer their default.

#include <string>

#include "engine/app/jni.h"

void askHost(const engine::java::HostClass& host, const char* method, const char* signature,
             engine::java::Arguments arguments = {});
std::string askHostText(const engine::java::HostClass& host, const char* method, const char* otherwise);
int askHostInt(const engine::java::HostClass& host, const char* method, const char* signature, int otherwise);
