#pragma once
// Another player of a scripted game: a second game on the same servers, which plays one line after the other.

#include <sys/types.h>

#include <istream>
#include <string>

#include "host/options.h"

class OtherPlayer {
  public:
    // Starts the program that runs now once more.
    OtherPlayer(const Options& mine, const std::string& account, const std::string& servers);
    ~OtherPlayer();
    OtherPlayer(const OtherPlayer&) = delete;
    OtherPlayer& operator=(const OtherPlayer&) = delete;

    // Once the line is played. Throws std::runtime_error when it could not be.
    void play(const std::string& line);

  private:
    pid_t process_ = 0;
    int orders_ = -1;
};

// His side: the script that he is told, each line when the one before is done.
class Orders : public std::istream {
  public:
    explicit Orders(int socket) : std::istream(&lines_), lines_(socket) {}

  private:
    class Lines : public std::streambuf {
      public:
        explicit Lines(int socket) : socket_(socket) {}
        int_type underflow() override;

      private:
        const int socket_;
        char letter_ = '\n';
    };
    Lines lines_;
};
