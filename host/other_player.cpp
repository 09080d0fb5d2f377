/*
 * Starts this same program again as a second player and feeds it a script line by line over a
 * socket pair. OtherPlayer is the end that gives orders, Orders the stream that the second game
 * reads them from. One ready byte goes back before each line, and that keeps the two in step.
 */
#include "host/other_player.h"

#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <stdexcept>
#include <vector>

namespace {

constexpr char ready = '+';

// The words that started this program, without those that told it how to play.
std::vector<std::string> ownCommand(size_t options) {
    std::ifstream file("/proc/self/cmdline");
    std::vector<std::string> words;
    for (std::string word; std::getline(file, word, '\0');) words.push_back(word);
    // At least the program's own name has to remain. Of 5 words with 2 options the first 3 are
    // kept, so the options must stand last.
    if (words.size() <= options) throw std::runtime_error("another player could not be started");
    words.resize(words.size() - options);
    return words;
}

}  // namespace

OtherPlayer::OtherPlayer(const Options& mine, const std::string& account, const std::string& servers) {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0)
        throw std::runtime_error("no way to tell another player anything");
    orders_ = ends[0];
    std::vector<std::string> words = ownCommand(mine.words);
    for (const std::string& word : {std::string("--account"), account, std::string("--shots"), mine.shots,
                                    std::string("--servers"), servers})
        words.push_back(word);
    // These point into words, which must not change from here to execv.
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    process_ = fork();
    if (process_ != 0) {
        ::close(ends[1]);
        return;
    }
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    // The copy on standard input stays open across execv, while both ends of the pair close there.
    dup2(ends[1], STDIN_FILENO);
    execv("/proc/self/exe", arguments.data());
    _exit(127);
}

// Without further orders he leaves the game.
OtherPlayer::~OtherPlayer() {
    ::close(orders_);
    if (process_ > 0) waitpid(process_, nullptr, 0);
}

// Takes the ready byte that stands before this line, sends the line, then waits for the next ready
// byte but only peeks at it. It stays in the socket for the next call to take.
void OtherPlayer::play(const std::string& line) {
    char answer = 0;
    const std::string order = line + "\n";
    // He asks for the first line once his game runs, and for each further one when he is done.
    if (read(orders_, &answer, 1) != 1 ||
        send(orders_, order.data(), order.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(order.size()) ||
        recv(orders_, &answer, 1, MSG_PEEK) != 1)
        throw std::runtime_error("the other player could not");
}

// letter_ starts as a line break, so the first read already asks for a line.
Orders::Lines::int_type Orders::Lines::underflow() {
    if (letter_ == '\n' && send(socket_, &ready, 1, MSG_NOSIGNAL) != 1) return traits_type::eof();
    if (::read(socket_, &letter_, 1) != 1) return traits_type::eof();
    setg(&letter_, &letter_, &letter_ + 1);
    return traits_type::to_int_type(letter_);
}
