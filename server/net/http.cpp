/*
 * Answers HTTP requests with files from a folder or with content made on the spot. serveFiles
 * returns a function that gives each connection its own FileTalk, which gathers bytes until a
 * request is whole, sends one answer and closes. A made path wins over a file of the same name,
 * and POST is taken for made paths alone.
 */
#include "server/net/http.h"

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <optional>

namespace stand_in {

namespace {

namespace fs = std::filesystem;

// Once this many bytes have come, hear answers with what it has instead of waiting for the end.
constexpr std::size_t kLongestRequest = 65536;

// Content-Length states the full size even when the body is left out, as HEAD requires.
std::string respond(const char* status, const std::string& body, bool withBody) {
    return std::string("HTTP/1.1 ") + status + "\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\nConnection: close\r\n\r\n" + (withBody ? body : "");
}

// A percent sign without two hex digits after it stays as it is: "%41b%2" becomes "Ab%2".
std::string unescape(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto digits = std::string(text.substr(i + 1, 2));
        if (text[i] == '%' && digits.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos &&
            digits.size() == 2) {
            plain += static_cast<char>(std::stoi(digits, nullptr, 16));
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

// Only regular files below the folder, also when links lead elsewhere.
std::optional<std::string> readInside(const fs::path& folder, const std::string& path) {
    std::error_code failed;
    const fs::path root = fs::canonical(folder, failed);
    // relative_path drops the leading slash, since joining an absolute path would replace the
    // root. canonical resolves links and dots, which the comparison below relies on.
    const fs::path file = fs::canonical(root / fs::path(path).relative_path(), failed);
    if (failed || !fs::is_regular_file(file, failed)) return std::nullopt;
    // From "/data", a file at "/etc/x" comes out as "../etc/x" and is refused by its first part.
    const fs::path inside = file.lexically_relative(root);
    if (inside.empty() || *inside.begin() == "..") return std::nullopt;
    std::ifstream stream(file, std::ios::binary);
    return std::string{std::istreambuf_iterator<char>(stream), {}};
}

// The folder and the made files belong to the function that serveFiles returns, which therefore
// has to outlive its talks.
class FileTalk : public Talk {
  public:
    FileTalk(Connection& connection, const fs::path& folder, const MadeFiles& made)
        : connection_(connection), folder_(folder), made_(made) {}

    void hear(std::string_view bytes) override {
        request_.append(bytes);
        if (!isComplete() && request_.size() < kLongestRequest) return;
        connection_.send(answer());
        connection_.closeWhenSent();
        request_.clear();
    }

  private:
    // What is posted follows the head, and may come later.
    bool isComplete() const {
        constexpr std::string_view end = "\r\n\r\n", length = "\r\nContent-Length: ";
        const auto head = request_.find(end);
        if (head == std::string::npos) return false;
        const auto field = request_.find(length);
        // Without the field, find gives npos, which is never below head, so no body is waited for;
        // the same holds when the text turns up only after the head.
        const auto body = field < head ? std::strtoul(&request_[field + length.size()], nullptr, 10) : 0;
        return request_.size() - head - end.size() >= body;
    }

    std::string answer() const {
        const auto method = request_.substr(0, request_.find(' '));
        constexpr const char* refusal = "405 Method Not Allowed";
        const bool posts = method == "POST";
        if (method != "GET" && method != "HEAD" && !posts) return respond(refusal, "", true);
        // The method has matched by now, so a space follows it and begin lies within the request.
        const auto begin = method.size() + 1;
        // The query is cut off before unescaping, so an escaped question mark remains part of the
        // name.
        const std::string path =
            unescape(std::string_view(request_).substr(begin, request_.find_first_of(" ?\r", begin) - begin));
        const auto made = made_.find(path);
        if (posts && made == made_.end()) return respond(refusal, "", true);
        // A posted body is waited for but not handed on: the maker is called without arguments.
        const auto body = made != made_.end() ? made->second() : readInside(folder_, path);
        return body ? respond("200 OK", *body, method != "HEAD")
                    : respond("404 Not Found", "No such file.\n", method != "HEAD");
    }

    Connection& connection_;
    const fs::path& folder_;
    const MadeFiles& made_;
    std::string request_;
};

}  // namespace

MakeTalk serveFiles(fs::path folder, MadeFiles made) {
    return [folder = std::move(folder), made = std::move(made)](Connection& connection) {
        return std::make_unique<FileTalk>(connection, folder, made);
    };
}

}  // namespace stand_in
