/*
 * Runs in one of three ways, which main picks from the parsed options: as a relay, usually with
 * the online service beside it; as a command of the owner that changes the service's data file and
 * ends; or as the meeting of programs that keep step. When relaying, the main thread serves the
 * rooms in a loop while a second thread runs the service. A signal ends that loop, and so does a
 * lack of players with --while-needed; then the service is stopped and its thread joined.
 */
#include <sys/stat.h>
#include <termios.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <thread>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/SystemFolders.h"
#include "engine/net/LocalRelay.h"
#include "engine/net/RelayProtocol.h"
#include "engine/net/RelayServer.h"
#include "engine/net/StepKeeper.h"
#include "service/OnlineService.h"

// The program through which players of online games find and reach each other, and which keeps their accounts.
static constexpr const char* kHelp =
    "relay [PORT]                   relays rooms by UDP, and is the online service by TCP; port 7780 unless given\n"
    "      --data FILE              keeps all accounts and saves there, and not in the user's home\n"
    "      --behind-proxy           answers by TCP only on 127.0.0.1, for a proxy with TLS; rooms stay open to all\n"
    "relay [PORT] --while-needed    only relays; ends when nobody plays any more, as the one that the game starts\n"
    "relay [PORT] --step FILE       holds the meeting of programs that keep step, and relays for them\n"
    "      --programs N             so many that begin together; 2 unless given\n"
    "      --seed N                 for all that is left to chance there\n"
    "      --bad-line               a quarter of a second until an answer, 3% of all lost, and pauses\n"
    "\n"
    "What its owner tells the service, also while it runs; with the same --data FILE, if it has one:\n"
    "relay --announce TEXT          tells all players something when they log in\n"
    "relay --reject WORD            has the word replaced by a star in names and messages\n"
    "relay --forget PLAYER          removes the account with this number or name, its saves and scores\n"
    "relay --password PLAYER        asks for a new password for this player, who then logs in anew everywhere\n"
    "relay --sheep DAYS             lets players find the sheep's fleece for so long\n";

// The signal handlers only set this, and Relay looks at it in each round. A handler may do very
// little, so all the ending happens outside of it.
static volatile std::sig_atomic_t s_isEnding = 0;

namespace {
// An empty string or an empty optional means that the option wasn't given, and main picks the way
// to run by that. For sheepDays 0 is a value of its own, hence the optional.
struct Options {
    int port = kUsualRelayPort;
    bool isOnlyNeeded = false;
    bool isBehindProxy = false;
    std::string dataFile;
    std::string meeting;
    StepTerms terms;
    std::string announcement;
    std::string rejectedWord;
    std::string forgottenPlayer;
    std::string playerWithNewPassword;
    std::optional<int> sheepDays;
    std::string_view unknown;  // an argument that means nothing, or lacks what belongs to it
};

constexpr int kLastPort = 65535;

// One above the last, where it is no port.
int ReadPort(std::string_view text) {
    // from_chars leaves port as it is when the text is empty or the number doesn't fit an int, so
    // both give 65536. A number like 70000 is read and then cut to 65536, too.
    int port = kLastPort + 1;
    std::from_chars(text.data(), text.data() + text.size(), port);
    return std::min(port, kLastPort + 1);
}

// Reads from left to right, so of an option given twice the later one counts. A mistake doesn't
// end the loop; it stays in unknown for main to see.
Options ReadOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        // Moves i on itself, so the loop doesn't take the value for an argument. If the value is
        // lacking or empty, the option itself becomes the unknown one, and "" goes back instead of
        // null, which atoi couldn't read.
        const auto next = [&]() -> const char* {
            if (++i < count && *arguments[i]) return arguments[i];
            options.unknown = argument;
            return "";
        };
        if (argument == "--while-needed")
            options.isOnlyNeeded = true;
        else if (argument == "--behind-proxy")
            options.isBehindProxy = true;
        else if (argument == "--step")
            options.meeting = next();
        else if (argument == "--programs")
            options.terms.programs = std::atoi(next());
        else if (argument == "--seed")
            options.terms.seed = std::atoi(next());
        else if (argument == "--bad-line")
            options.terms.isLineBad = true;
        else if (argument == "--data")
            options.dataFile = next();
        else if (argument == "--announce")
            options.announcement = next();
        else if (argument == "--reject")
            options.rejectedWord = next();
        else if (argument == "--forget")
            options.forgottenPlayer = next();
        else if (argument == "--password")
            options.playerWithNewPassword = next();
        else if (argument == "--sheep")
            options.sheepDays = std::clamp(std::atoi(next()), 0, 365);
        else if (std::ranges::all_of(argument, [](char c) { return c >= '0' && c <= '9'; }))
            options.port = ReadPort(argument);
        else
            options.unknown = argument;
    }
    if (!options.unknown.empty()) return options;
    // Filled in here so that the service and its owner's commands meet in the same file when
    // neither names one.
    if (options.dataFile.empty()) options.dataFile = SystemFolders::ForData() + "/online.db";
    return options;
}

// Runs until a signal comes or, if only needed, until nobody has played for 60 seconds. As
// lastPlayers begins at 0, a relay that nobody ever joins ends after the same time.
void Relay(RelayServer& server, const Options& options) {
    static constexpr double kSecondsAlone = 60, kSecondsBetweenNews = 0.5;
    UdpSocket news;
    // A closed socket is also the switch for the news: behind a proxy the loop below announces
    // nothing.
    if (!options.isBehindProxy) news.Open(0);  // else players know its name
    double lastNews = 0, lastPlayers = 0;
    // A steady clock, since a change of the system's time must not end the relay early or hold
    // back its news.
    const auto start = std::chrono::steady_clock::now();
    while (!s_isEnding) {
        const double now = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        const bool isBusy = server.Update(now);
        if (server.HasPlayers()) lastPlayers = now;
        if (options.isOnlyNeeded && now - lastPlayers > kSecondsAlone) break;
        if (news.IsOpen() && now - lastNews > kSecondsBetweenNews) {
            LocalRelay::Announce(news, server.Port());
            lastNews = now;
        }
        // Sleeps only when there was nothing to do: waiting messages are handled without a pause,
        // and an idle relay doesn't keep a core busy.
        if (!isBusy) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

int Run(const Options& options) {
    RelayServer relay(options.port);
    std::unique_ptr<OnlineService> service;
    // The service comes second because it asks for the relay's port number. Both can have the same
    // one, as UDP and TCP count their ports apart.
    if (relay.IsOpen() && !options.isOnlyNeeded)
        service = std::make_unique<OnlineService>(relay.Port(), options.dataFile,
                                                  ServiceLimits{.web = {.isBehindProxy = options.isBehindProxy}});
    // No service at all is fine here, as with --while-needed; only one that couldn't open is a
    // failure.
    if (!relay.IsOpen() || (service && !service->IsOpen())) {
        std::fprintf(stderr, "Port %d is taken, or this user may not have it.\n", options.port);
        return 1;
    }
    Log::Message("Relaying on port {0}", relay.Port());
    if (service) Log::Message("Accounts and saves are in {0}", std::filesystem::absolute(options.dataFile).string());
    // Without a service this thread ends at once, so the join below needs no condition.
    std::thread answering([&] {
        if (service) service->Run();
    });
    Relay(relay, options);
    // Must come before the join, which waits until the service's Run has returned.
    if (service) service->Stop();
    answering.join();
    return 0;
}

// From whoever types it, or from another program. It is shown nowhere.
std::string ReadPassword() {
    termios usual{};
    // Fails when the input is no terminal but a pipe, for example. Then nothing is asked or
    // hidden, and the line is simply read.
    const bool isTyped = tcgetattr(STDIN_FILENO, &usual) == 0;
    if (isTyped) {
        // Changes a copy, since the usual settings must be put back after the line is read; else
        // the terminal would stay without echo when the program has ended.
        termios hidden = usual;
        hidden.c_lflag &= ~static_cast<tcflag_t>(ECHO);
        tcsetattr(STDIN_FILENO, TCSAFLUSH, &hidden);
        std::fputs("New password: ", stderr);
    }
    std::string password;
    std::getline(std::cin, password);
    if (isTyped) {
        tcsetattr(STDIN_FILENO, TCSAFLUSH, &usual);
        // The Enter that was typed wasn't shown either, so the line of the question is ended here.
        std::fputs("\n", stderr);
    }
    return password;
}

int SetPassword(OnlineService& service, const std::string& player) {
    using enum OnlineService::NewPassword;
    // The password is read before the service looks for the player, so a wrong name is told only
    // after typing.
    switch (service.SetPassword(player, ReadPassword())) {
        case Set: return 0;
        case NoAccount: std::fprintf(stderr, "There is no account %s.\n", player.c_str()); break;
        case Unfit: std::fputs("A password has 8 to 256 bytes.\n", stderr); break;
    }
    return 1;
}

// What its owner tells the service, by the file that both have.
int Tell(const Options& options) {
    std::error_code ignored;
    // With the error code, a failed look counts as no file instead of throwing another kind of
    // exception. main catches the DatabaseError, prints its text and returns 1.
    if (!std::filesystem::exists(options.dataFile, ignored))
        throw DatabaseError{Format("{0}: there is no such file; --data names the service's own.", options.dataFile)};
    // Not the port of the options, since a running service may hold that one.
    OnlineService service(0, options.dataFile);
    // Several orders can be given at once and are carried out in this sequence, not in that of the
    // command line. If the player to forget is unknown, what stands above is already done and what
    // stands below is left out.
    if (!options.announcement.empty()) service.Announce(options.announcement);
    if (!options.rejectedWord.empty()) service.Reject(options.rejectedWord);
    if (!options.forgottenPlayer.empty() && !service.Forget(options.forgottenPlayer)) {
        std::fprintf(stderr, "There is no player %s.\n", options.forgottenPlayer.c_str());
        return 1;
    }
    if (options.sheepDays) service.InviteSheep(*options.sheepDays);
    return options.playerWithNewPassword.empty() ? 0 : SetPassword(service, options.playerWithNewPassword);
}

// For programs that keep step, until all have left.
int RunInStep(const Options& options) {
    StepKeeper keeper(options.meeting, options.terms);
    if (!keeper.IsOpen()) {
        std::fprintf(stderr, "There can be no meeting at %s.\n", options.meeting.c_str());
        return 1;
    }
    RelayServer relay(options.port);
    OnlineService service(options.port, options.dataFile);
    // One round is one step of the relay and then one of the service, both on this thread. A
    // second thread as in Run would let their order differ from one run to the next, and the time
    // comes from Step rather than from a clock.
    while (keeper.BeginRound()) {
        relay.Update(Step::Seconds());
        service.RunInStep();
        keeper.EndRound();
    }
    return 0;
}
}  // namespace

int main(int argumentCount, char** arguments) {
    Classes::Complete();
    const Options options = ReadOptions(argumentCount, arguments);
    // ReadOptions doesn't know --help, so it arrives here as unknown. Asked for, the help goes to
    // stdout with 0; after a mistake it goes to stderr with 1.
    if (!options.unknown.empty()) {
        const bool isAsked = options.unknown == "--help" || options.unknown == "-h";
        std::fputs(kHelp, isAsked ? stdout : stderr);
        return isAsked ? 0 : 1;
    }
    if (options.port > kLastPort) {
        std::fprintf(stderr, "A port is a number up to %d.\n", kLastPort);
        return 1;
    }
    // Must come before any data file is opened, as it only affects files made later: one asked for
    // with 0666 gets 0600.
    umask(077);  // the accounts are nobody else's business
    if (options.announcement.size() > Notices::kLongestAnnouncement) {
        std::fprintf(stderr, "An announcement has at most %zu bytes.\n", Notices::kLongestAnnouncement);
        return 1;
    }
    try {
        // Goes before the owner's orders, which are ignored with --step. The handlers below aren't
        // set yet, so a signal ends a meeting in the usual way of the system.
        if (!options.meeting.empty()) return RunInStep(options);
        std::signal(SIGINT, [](int) { s_isEnding = 1; });
        std::signal(SIGTERM, [](int) { s_isEnding = 1; });
        const bool isToTell = !options.announcement.empty() || !options.rejectedWord.empty() ||
                              !options.forgottenPlayer.empty() || options.sheepDays ||
                              !options.playerWithNewPassword.empty();
        return isToTell ? Tell(options) : Run(options);
    } catch (const DatabaseError& error) {
        std::fprintf(stderr, "%s\n", error.text.c_str());
        return 1;
    }
}
