#include "Classes/platform/problem_report.h"

#include <curl/curl.h>

#include <ctime>
#include <memory>

#include "Classes/config/shared_settings.h"
#include "Classes/config/txt_config.h"
#include "engine/app/message_box.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/io/files.h"

namespace {

constexpr long connectSeconds = 10;
constexpr long mostSeconds = 60;

std::string formatTime(int64_t seconds, const char* format) {
    const std::time_t time = seconds;
    std::tm date{};
    gmtime_r(&time, &date);
    char text[32];
    return std::string(text, std::strftime(text, sizeof text, format, &date));
}

// The month by its English name, whatever language the device speaks.
std::string mailDate(int64_t seconds) {
    constexpr char months[] = "JanFebMarAprMayJunJulAugSepOctNovDec";
    const auto month = static_cast<size_t>(std::stoi(formatTime(seconds, "%m")) - 1);
    return formatTime(seconds, "%d ") + std::string(months + 3 * month, 3) +
           formatTime(seconds, " %Y %H:%M:%S +0000");
}

// Whether a mail server leaves the character as it is. Blanks at the end of a line may be lost.
bool isSafe(const std::string& text, size_t at) {
    if (text[at] == ' ') return at + 1 < text.size() && text[at + 1] != '\n';
    return text[at] > ' ' && text[at] < 127 && text[at] != '=';
}

std::string quotedPrintable(const std::string& text) {
    constexpr char digits[] = "0123456789ABCDEF";
    constexpr size_t longestLine = 76;
    std::string result;
    size_t lineStart = 0;
    for (size_t at = 0; at < text.size(); ++at) {
        const auto byte = static_cast<uint8_t>(text[at]);
        const bool endsLine = byte == '\n';
        const std::string piece = endsLine || isSafe(text, at)
                                      ? std::string(1, text[at])
                                      : std::string{'=', digits[byte >> 4], digits[byte & 15]};
        if (!endsLine && result.size() - lineStart + piece.size() >= longestLine) {
            result += "=\n";
            lineStart = result.size();
        }
        result += piece;
        if (endsLine) lineStart = result.size();
    }
    return result;
}

struct Letter {
    MailAccount account;
    std::string url, authorities, message;
    size_t sent = 0;
};

std::string writeMessage(const MailAccount& mail, const std::string& text) {
    const int64_t now = engine::clock().seconds();
    const std::string sender = '<' + mail.sender + '>';
    return "Date: " + mailDate(now) + "\nTo:  <" + mail.recipient + "> \nFrom:  " + sender +
           " \nCc:  " + sender +
           " \nMessage-ID: \nSubject: " + formatTime(now + engine::clock().utcOffset(now), "%F %T") +
           "\nContent-Type: text/plain; charset=\"utf-8\"\nContent-Transfer-Encoding: quoted-printable\n"
           "Mime-version: 1.0\n\n" +
           quotedPrintable(text) + '\n';
}

size_t readMessage(char* buffer, size_t size, size_t count, void* target) {
    Letter& letter = *static_cast<Letter*>(target);
    const size_t piece = letter.message.copy(buffer, size * count, letter.sent);
    letter.sent += piece;
    return piece;
}

int giveUpAtExit(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return postman().stopping() ? 1 : 0;
}

// Nothing of what curl could tell on the way is logged: it would include the password.
bool deliver(Letter& letter) {
    const std::unique_ptr<CURL, void (*)(CURL*)> transfer(curl_easy_init(), curl_easy_cleanup);
    if (!transfer) return false;
    const std::string sender = '<' + letter.account.sender + '>',
                      recipient = '<' + letter.account.recipient + '>';
    const std::unique_ptr<curl_slist, void (*)(curl_slist*)> recipients(
        curl_slist_append(curl_slist_append(nullptr, recipient.c_str()), sender.c_str()),
        curl_slist_free_all);
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(transfer.get(), option, value); };
    set(CURLOPT_URL, letter.url.c_str());
    set(CURLOPT_PROXY, "");
    set(CURLOPT_USE_SSL, static_cast<long>(CURLUSESSL_ALL));
    curl_blob authorities{letter.authorities.data(), letter.authorities.size(), CURL_BLOB_NOCOPY};
    if (authorities.len) set(CURLOPT_CAINFO_BLOB, &authorities);
    set(CURLOPT_USERNAME, letter.account.account.c_str());
    set(CURLOPT_PASSWORD, letter.account.password.c_str());
    set(CURLOPT_MAIL_FROM, sender.c_str());
    set(CURLOPT_MAIL_RCPT, recipients.get());
    set(CURLOPT_UPLOAD, 1L);
    set(CURLOPT_CRLF, 1L);
    set(CURLOPT_READFUNCTION, readMessage);
    set(CURLOPT_READDATA, &letter);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, connectSeconds);
    set(CURLOPT_TIMEOUT, mostSeconds);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, giveUpAtExit);
    const CURLcode result = curl_easy_perform(transfer.get());
    if (result != CURLE_OK) engine::logf("curl_easy_perform() failed: %s", curl_easy_strerror(result));
    return result == CURLE_OK;
}

}  // namespace

engine::Worker& postman() {
    static engine::Worker& shared = *new engine::Worker;
    return shared;
}

void _sendMail(const std::string& text, std::function<void(bool sent)> done) {
    const Deployment& settings = sharedSettings();
    Letter letter{settings.mail,
                  "smtp://" + settings.mail.host + ':' + std::to_string(settings.ports.mail),
                  {},
                  writeMessage(settings.mail, text)};
    if (!settings.mail.certificate.empty())
        letter.authorities = engine::files().readText(settings.mail.certificate);
    postman().run([letter = std::move(letter)]() mutable { return deliver(letter); },
                  [done = std::move(done)](bool sent) {
                      engine::showMessageBox(gameText(sent ? "TIP_SENDMAIL_OK" : "TIP_SENDMAIL_FAIL"));
                      done(sent);
                  });
}
