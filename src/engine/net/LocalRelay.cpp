/*
 * Launches the relay program, spreads its port by broadcast and listens for such news. Announce
 * and Address meet only through kNewsPort and kNews, so programs that differ in either don't hear
 * each other.
 */
#include "engine/net/LocalRelay.h"

#include <spawn.h>
#include <unistd.h>

#include <cstring>

#include "engine/core/Log.h"
#include "engine/core/SystemFolders.h"

static constexpr int kNewsPort = 7781;
static constexpr std::string_view kNews = "orvik relay ";

bool LocalRelay::Start(int port) {
    const std::string program = SystemFolders::OfProgram() + "/relay";
    const std::string portText = std::to_string(port);
    // Points into the two strings above, which must live until the program is started. The null
    // ends the list.
    const char* arguments[] = {program.c_str(), portText.c_str(), "--while-needed", nullptr};
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);  // so that it doesn't end with the game
    pid_t process = 0;
    const int result =
        posix_spawn(&process, program.c_str(), nullptr, &attributes, const_cast<char* const*>(arguments), environ);
    posix_spawnattr_destroy(&attributes);
    if (result != 0) Log::Warning("{0} can't be started: {1}", program, std::strerror(result));
    return result == 0;
}

void LocalRelay::Announce(UdpSocket& socket, int port) {
    const std::string news = Format("{0}{1}", kNews, port);
    // The second address stays within this machine.
    for (const char* everybody : {"255.255.255.255", "127.255.255.255"}) socket.Send(everybody, kNewsPort, news);
}

std::string LocalRelay::Address(float now) {
    static constexpr float kBelievedFor = 3;
    // Opened at the first call; after a failure each further call tries again.
    if (!m_news.IsOpen() && !m_news.Open(kNewsPort, UdpSocket::Sharing::All)) return {};
    // Takes all that has arrived, so the latest news counts.
    while (std::optional<std::string> news = m_news.Receive()) {
        if (!news->starts_with(kNews)) continue;
        // The host is the datagram's sender; the text holds only the port.
        m_address = Format("{0}:{1}", m_news.Sender(), std::atoi(news->c_str() + kNews.size()));
        m_heardAt = now;
    }
    // Heard at 10, it still counts at 13 but not at 13.5.
    if (now - m_heardAt > kBelievedFor) m_address.clear();
    return m_address;
}
