/*
 * Makes calls from C++ into Java by class name, method name and signature. The public call
 * functions differ in the JNI function they use and in the answer they pass back. Each hands it as
 * a lambda to invoke(), which gets the thread's environment, opens a frame for local references,
 * finds class, receiver and method, converts the arguments and turns an exception into a plain
 * failure. The machine and the class cache are shared by all calls, so attach() has to come first.
 */
#include "engine/app/jni.h"

#include <map>
#include <vector>

#include "engine/base/log.h"

namespace engine::java {
namespace {

JavaVM* vm = nullptr;
// Holds global references, which stay valid across threads and local frames. A name that was not
// found is not stored, so it is looked up again next time.
std::map<std::string, jclass> classes;

// A thread unknown to the machine is attached on its first call and stays so. Null before attach()
// has set the machine.
JNIEnv* environment() {
    void* env = nullptr;
    if (vm && vm->GetEnv(&env, JNI_VERSION_1_4) == JNI_EDETACHED) vm->AttachCurrentThread(&env, nullptr);
    return static_cast<JNIEnv*>(env);
}

// True when the last call threw; the exception is logged and over.
bool failed(JNIEnv* env) {
    if (!env->ExceptionCheck()) return false;
    env->ExceptionDescribe();
    // Most JNI functions must not be called while an exception is pending.
    env->ExceptionClear();
    return true;
}

// Frees what a call makes: a frame loop that never returns to Java would collect it for ever.
class LocalFrame {
  public:
    explicit LocalFrame(JNIEnv* env) : env_(env) { env_->PushLocalFrame(16); }
    // Null carries no reference over to the outer frame. What a lambda wants to keep it must copy
    // out before invoke() returns, as callText() does with its string.
    ~LocalFrame() { env_->PopLocalFrame(nullptr); }

  private:
    JNIEnv* env_;
};

jclass findClass(JNIEnv* env, const char* name) {
    const auto known = classes.find(name);
    if (known != classes.end()) return known->second;
    const jclass found = env->FindClass(name);
    if (!found) {
        // A failed lookup leaves an exception pending, which would spoil the next JNI call.
        env->ExceptionClear();
        return nullptr;
    }
    return classes[name] = static_cast<jclass>(env->NewGlobalRef(found));
}

// Only one get_if matches, so one member of the union is set. Nothing converts between types: the
// argument must already fit the signature, int for I, float for F, bool for Z, std::string for a
// String.
jvalue toJava(JNIEnv* env, const Argument& argument) {
    jvalue value{};
    if (const auto* number = std::get_if<int>(&argument)) value.i = *number;
    if (const auto* real = std::get_if<float>(&argument)) value.f = *real;
    if (const auto* flag = std::get_if<bool>(&argument)) value.z = *flag;
    if (const auto* text = std::get_if<std::string>(&argument)) value.l = fromText(env, *text);
    return value;
}

// A method with its receiver: the class itself for a static one.
struct Target {
    jclass type = nullptr;
    jobject object = nullptr;
    jmethodID method = nullptr;
};

// An empty method in the result means failure, at whichever step. The getter of the one object
// must be declared to return java.lang.Object itself, since JNI compares the return type too.
Target findTarget(JNIEnv* env, const HostClass& host, const char* method, const char* signature) {
    Target target;
    target.type = findClass(env, host.name);
    if (!target.type) return {};
    if (!host.instance) {
        target.method = env->GetStaticMethodID(target.type, method, signature);
    } else if (const jmethodID get =
                   env->GetStaticMethodID(target.type, host.instance, "()Ljava/lang/Object;")) {
        target.object = env->CallStaticObjectMethod(target.type, get);
        if (failed(env) || !target.object) return {};
        target.method = env->GetMethodID(target.type, method, signature);
    }
    // A method that was not found leaves its own exception behind.
    env->ExceptionClear();
    return target;
}

// Runs `use(env, target, values)`; false when it could not be called or threw.
template <class Use>
bool invoke(const HostClass& host, const char* method, const char* signature, Arguments arguments, Use use) {
    JNIEnv* env = environment();
    if (!env) return false;
    // Opened before the target is found, so that the receiver and the converted texts are freed
    // with it.
    const LocalFrame frame(env);
    const Target target = findTarget(env, host, method, signature);
    if (!target.method) {
        logf("the shell has no %s.%s%s", host.name, method, signature);
        return false;
    }
    std::vector<jvalue> values;
    for (const Argument& argument : arguments) values.push_back(toJava(env, argument));
    use(env, target, values.data());
    return !failed(env);
}

}  // namespace

void attach(JavaVM* machine, std::initializer_list<HostClass> hostClasses) {
    vm = machine;
    JNIEnv* env = environment();
    for (const HostClass& host : hostClasses) findClass(env, host.name);
}

bool attached() { return vm != nullptr; }

bool call(const HostClass& host, const char* method, const char* signature, Arguments arguments) {
    return invoke(host, method, signature, arguments, [](JNIEnv* env, const Target& to, const jvalue* with) {
        if (to.object)
            env->CallVoidMethodA(to.object, to.method, with);
        else
            env->CallStaticVoidMethodA(to.type, to.method, with);
    });
}

std::optional<int> callInt(const HostClass& host, const char* method, const char* signature,
                           Arguments arguments) {
    // Zero can be a real answer, so failure is told by an empty optional instead.
    int answer = 0;
    const bool called =
        invoke(host, method, signature, arguments, [&](JNIEnv* env, const Target& to, const jvalue* with) {
            answer = to.object ? env->CallIntMethodA(to.object, to.method, with)
                               : env->CallStaticIntMethodA(to.type, to.method, with);
        });
    return called ? std::optional(answer) : std::nullopt;
}

std::optional<std::string> callText(const HostClass& host, const char* method, const char* signature,
                                    Arguments arguments) {
    std::optional<std::string> answer;
    const bool called =
        invoke(host, method, signature, arguments, [&](JNIEnv* env, const Target& to, const jvalue* with) {
            const jobject text = to.object ? env->CallObjectMethodA(to.object, to.method, with)
                                           : env->CallStaticObjectMethodA(to.type, to.method, with);
            // The exception is only looked at here, because toText() may not run while it is
            // pending; invoke() clears it afterwards.
            if (text && !env->ExceptionCheck()) answer = toText(env, static_cast<jstring>(text));
        });
    return called ? answer : std::nullopt;
}

// The machine's own UTF-8 functions spell characters beyond the basic plane in another way; so the bytes
// go through java.lang.String.
std::string toText(JNIEnv* env, jstring text) {
    if (!text) return {};
    const jclass type = env->FindClass("java/lang/String");
    const jmethodID getBytes = env->GetMethodID(type, "getBytes", "(Ljava/lang/String;)[B");
    const jstring encoding = env->NewStringUTF("UTF-8");
    const auto bytes = static_cast<jbyteArray>(env->CallObjectMethod(text, getBytes, encoding));
    // Counted in bytes, not characters: U+1F600 takes four here, but six in the machine's own
    // spelling.
    std::string result(static_cast<size_t>(env->GetArrayLength(bytes)), '\0');
    env->GetByteArrayRegion(bytes, 0, static_cast<jsize>(result.size()),
                            reinterpret_cast<jbyte*>(result.data()));
    // Callers may have no LocalFrame around them, so the helpers are released by hand.
    for (const jobject used : {jobject(bytes), jobject(encoding), jobject(type)}) env->DeleteLocalRef(used);
    return result;
}

// The result is a local reference that belongs to the caller; within invoke() the frame frees it.
jstring fromText(JNIEnv* env, const std::string& text) {
    const auto size = static_cast<jsize>(text.size());
    const jclass type = env->FindClass("java/lang/String");
    const jmethodID construct = env->GetMethodID(type, "<init>", "([BLjava/lang/String;)V");
    const jstring encoding = env->NewStringUTF("UTF-8");
    const jbyteArray bytes = env->NewByteArray(size);
    env->SetByteArrayRegion(bytes, 0, size, reinterpret_cast<const jbyte*>(text.data()));
    const auto result = static_cast<jstring>(env->NewObject(type, construct, bytes, encoding));
    for (const jobject used : {jobject(bytes), jobject(encoding), jobject(type)}) env->DeleteLocalRef(used);
    return result;
}

}  // namespace engine::java
