/*
 * Speaks enough SMTP to take mail from one client after another. The constructor makes a
 * self-signed certificate, binds a free port and starts a thread that accepts and serves. serve()
 * talks in the clear until STARTTLS, then over TLS, and lets answer() choose the replies; from
 * that thread they fill commands and message without a lock. The destructor waits for the thread,
 * so a client that is still connected holds it up.
 */
#pragma once
// A mail server on loopback, with a certificate of its own. It keeps what it is sent.

#include <arpa/inet.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <string>
#include <thread>
#include <vector>

class MailServer {
  public:
    static constexpr char encodedAccount[] = "AHJlcG9ydAByZXBvcnQ=";  // report, report

    MailServer() : context_(SSL_CTX_new(TLS_server_method())), listener_(::socket(AF_INET, SOCK_STREAM, 0)) {
        certify();
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        ::bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(listener_, 4);
        ::getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
        // sin_port was 0, so the kernel chose a free port, and getsockname() wrote it into
        // address.
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this] {
            for (int client; (client = ::accept(listener_, nullptr, nullptr)) >= 0;) serve(client);
        });
    }
    // Shutting the listener down makes accept() fail, which ends the thread's loop. Closing waits
    // for the join, as the descriptor could otherwise be given to another file while the thread
    // still uses it.
    ~MailServer() {
        ::shutdown(listener_, SHUT_RDWR);
        thread_.join();
        ::close(listener_);
        SSL_CTX_free(context_);
    }

    uint16_t port() const { return port_; }
    const std::string& certificate() const { return certificate_; }

    std::atomic<bool> refusing{false};
    // Read these when the client has been answered.
    std::vector<std::string> commands;  // that came enciphered
    std::string message;

  private:
    void certify() {
        EVP_PKEY* key = EVP_EC_gen("P-256");
        X509* paper = X509_new();
        // Counted from zero: 2 means version 3, the one that may carry extensions.
        X509_set_version(paper, 2);
        X509_gmtime_adj(X509_getm_notBefore(paper), -3600);
        X509_gmtime_adj(X509_getm_notAfter(paper), 3600);
        X509_NAME_add_entry_by_txt(X509_get_subject_name(paper), "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char*>("mail"), -1, -1, 0);
        X509_set_issuer_name(paper, X509_get_subject_name(paper));
        X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
        X509_add_ext(paper, names, -1);
        X509_EXTENSION_free(names);
        X509_set_pubkey(paper, key);
        // Comes last, since the signature covers what was set above.
        X509_sign(paper, key, EVP_sha256());
        SSL_CTX_use_certificate(context_, paper);
        SSL_CTX_use_PrivateKey(context_, key);

        BIO* text = BIO_new(BIO_s_mem());
        PEM_write_bio_X509(text, paper);
        char* bytes = nullptr;
        const long size = BIO_get_mem_data(text, &bytes);
        // The bytes belong to the BIO, so they are copied before it is freed.
        certificate_.assign(bytes, static_cast<size_t>(size));
        BIO_free(text);
        X509_free(paper);
        EVP_PKEY_free(key);
    }

    // Empty at the end of the connection.
    static std::string readLine(BIO* client) {
        std::string line;
        // Byte by byte, so that nothing after the newline is taken along: behind STARTTLS comes
        // the TLS handshake, and the SSL layer must find it whole.
        for (char byte; BIO_read(client, &byte, 1) == 1;) {
            line += byte;
            if (byte == '\n') break;
        }
        return line;
    }

    static void say(BIO* client, const std::string& line) {
        BIO_write(client, (line + "\r\n").data(), static_cast<int>(line.size() + 2));
    }

    void serve(int socket) {
        BIO* client = BIO_new_socket(socket, BIO_CLOSE);
        say(client, "220 ready");
        for (std::string line; !(line = readLine(client)).empty();) {
            if (line.rfind("STARTTLS", 0) != 0) {
                say(client, "250-here\r\n250 STARTTLS");
                continue;
            }
            say(client, "220 go on");
            // From here on client is the TLS layer on top of the socket, in the server's role (0).
            // The handshake happens with the next read.
            client = BIO_push(BIO_new_ssl(context_, 0), client);
            break;
        }
        for (std::string line; !(line = readLine(client)).empty();) {
            commands.push_back(line.substr(0, line.find('\r')));
            say(client, answer(client, line.substr(0, 4)));
        }
        BIO_free_all(client);
    }

    // Gets the first four characters of a line. AUTH is answered with 334, so the account comes on
    // a line of its own and is known by its beginning.
    std::string answer(BIO* client, const std::string& command) {
        if (command == "EHLO") return "250-here\r\n250 AUTH PLAIN";
        if (command == "AUTH") return "334 ";
        if (command == std::string(encodedAccount, 4)) return "235 welcome";
        if (command == "RCPT" && refusing) return "550 nobody";
        if (command != "DATA") return "250 fine";
        say(client, "354 go on");
        message.clear();
        // A line that begins with a dot was sent with a second one, which is taken off again: ".."
        // becomes ".". A lone dot ends the message, and so does the end of the connection.
        for (std::string line; (line = readLine(client)) != ".\r\n" && !line.empty();)
            message += line[0] == '.' ? line.substr(1) : line;
        return "250 taken";
    }

    SSL_CTX* context_;
    int listener_;
    uint16_t port_ = 0;
    std::string certificate_;
    std::thread thread_;
};
