#include "Classes/platform/host.h"

#include "Classes/util/fault.h"

namespace java = engine::java;

void askHost(const java::HostClass& host, const char* method, const char* signature,
             java::Arguments arguments) {
    if (!java::call(host, method, signature, arguments) && java::attached()) REPORT_FAULT(method);
}

std::string askHostText(const java::HostClass& host, const char* method, const char* otherwise) {
    const auto answer = java::callText(host, method, "()Ljava/lang/String;");
    if (!answer && java::attached()) REPORT_FAULT(method);
    return answer.value_or(otherwise);
}

int askHostInt(const java::HostClass& host, const char* method, const char* signature, int otherwise) {
    const auto answer = java::callInt(host, method, signature);
    if (!answer && java::attached()) REPORT_FAULT(method);
    return answer.value_or(otherwise);
}
