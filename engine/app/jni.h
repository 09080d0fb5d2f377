#pragma once
// Calls into the shell's Java classes. Without a virtual machine, class or method a call is skipped and
// answers nothing: the caller has its own value for that.

#include <jni.h>

#include <initializer_list>
#include <optional>
#include <string>
#include <variant>

namespace engine::java {

// How to reach a class of the shell: its name, and the static method that gives its one object. Without
// the latter its static methods are called.
struct HostClass {
    const char* name;
    const char* instance = nullptr;
};

using Argument = std::variant<int, float, bool, std::string>;
using Arguments = std::initializer_list<Argument>;

// The load hook hands over the machine, and finds the shell's classes: other threads could not.
void attach(JavaVM* machine, std::initializer_list<HostClass> classes);
bool attached();

bool call(const HostClass& host, const char* method, const char* signature, Arguments arguments = {});
std::optional<int> callInt(const HostClass& host, const char* method, const char* signature,
                           Arguments arguments = {});
// Also nothing when the method answers null.
std::optional<std::string> callText(const HostClass& host, const char* method, const char* signature,
                                    Arguments arguments = {});

// Between Java's texts and UTF-8, whatever characters they hold.
std::string toText(JNIEnv* env, jstring text);
jstring fromText(JNIEnv* env, const std::string& text);

}  // namespace engine::java
