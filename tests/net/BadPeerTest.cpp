#include <cstdlib>
#include <list>

#include "../online/ProgramsFixture.h"
#include "engine/math/Random.h"
#include "engine/net/Message.h"
#include "engine/net/MessageLink.h"
#include "engine/net/RelayProtocol.h"
#include "engine/net/RelayServer.h"
#include "engine/net/Step.h"

// Random, cut and replayed messages, for some time or as many seconds as BAD_PEER_SECONDS says.

namespace {
using Clock = std::chrono::steady_clock;

int SecondsOfAttack(int usual) {
    const char* wanted = std::getenv("BAD_PEER_SECONDS");
    return wanted ? std::atoi(wanted) : usual;
}

// Breaks messages, and says again what was said before.
class Vandal {
public:
    explicit Vandal(int seed) : m_random(seed) {}

    int Pick(size_t count) { return m_random.Next(0, static_cast<int>(count)); }

    std::string Spoil(std::string message) {
        const std::string old = m_heard.empty() ? message : m_heard[static_cast<size_t>(Pick(m_heard.size()))];
        m_heard.resize(std::min<size_t>(m_heard.size() + 1, 500));
        m_heard[static_cast<size_t>(Pick(m_heard.size()))] = message;
        switch (Pick(6)) {
            case 0: return old;
            case 1: return message.substr(0, static_cast<size_t>(Pick(message.size())));
            case 2: return RandomBytes(60);
            case 3: return message + RandomBytes(20);
            case 4: return WithNumber(std::move(message));
            default:
                for (int i = Pick(4); i >= 0 && !message.empty(); --i)
                    message[static_cast<size_t>(Pick(message.size()))] = static_cast<char>(Pick(256));
                return message;
        }
    }

    std::string RandomBytes(size_t longest) {
        std::string bytes(static_cast<size_t>(Pick(longest)), 0);
        for (char& byte : bytes) byte = static_cast<char>(Pick(256));
        return bytes;
    }

private:
    // 0, -1, the greatest number, none at all, 1e30.
    std::string WithNumber(std::string message) {
        constexpr uint32_t kNumbers[] = {0, 0xFFFFFFFF, 0x7FFFFFFF, 0x7FC00000, 0x7149F2CA};
        if (message.size() < sizeof(uint32_t)) return message;
        const auto place = static_cast<size_t>(Pick(message.size() - sizeof(uint32_t) + 1));
        std::memcpy(message.data() + place, &kNumbers[Pick(std::size(kNumbers))], sizeof(uint32_t));
        return message;
    }

    RandomGenerator m_random;
    std::vector<std::string> m_heard;
};

// Stands between the games and their relay, and spoils some of what they tell each other.
class BadLine {
public:
    static constexpr int kPort = 7790;

    explicit BadLine(int seed) : m_vandal(seed) {}

    void Update() {
        while (std::optional<LinkEvent> event = m_door.Next()) {
            if (event->kind == LinkEvent::Kind::Connected) Connect(event->peer);
            if (event->kind == LinkEvent::Kind::Message) PassOn(m_ways[event->peer], std::move(event->message));
            if (event->kind == LinkEvent::Kind::Disconnected) m_ways.erase(event->peer);
        }
        for (auto& [game, way] : m_ways)
            while (std::optional<LinkEvent> event = way.line->Next()) {
                if (event->kind == LinkEvent::Kind::Message) m_door.Send(game, event->message);
                if (event->kind != LinkEvent::Kind::Connected) continue;
                way.isOpen = true;
                for (const std::string& message : std::exchange(way.waiting, {})) way.line->Send(way.relay, message);
            }
    }

private:
    struct Way {
        std::unique_ptr<MessageLink> line;
        uint32_t relay = 0;
        bool isOpen = false;
        std::vector<std::string> waiting;
    };

    void Connect(uint32_t game) {
        Way& way = m_ways[game];
        way.line = std::make_unique<MessageLink>();
        way.relay = way.line->Connect("127.0.0.1", kUsualRelayPort);
    }
    void PassOn(Way& way, std::string message) {
        constexpr size_t kHead = 6;  // for the relay, which passes on the rest
        constexpr int kOneOf = 40;
        const bool isForPeer = static_cast<RelayRequest>(message.at(0)) == RelayRequest::Data;
        if (isForPeer && m_vandal.Pick(kOneOf) == 0)
            message = message.substr(0, kHead) + m_vandal.Spoil(message.substr(kHead));
        if (way.isOpen)
            way.line->Send(way.relay, message);
        else
            way.waiting.push_back(std::move(message));
    }

    Vandal m_vandal;
    MessageLink m_door{kPort, 8};
    std::map<uint32_t, Way> m_ways;
};

// Somebody at the relay, and the answer to his first question.
struct Visitor {
    MessageLink line;
    uint32_t relay;
    bool isConnected = false;
    std::string answer;

    explicit Visitor(int port) : relay(line.Connect("127.0.0.1", port)) {}
    // False when he has been thrown out.
    bool Listen() {
        while (std::optional<LinkEvent> event = line.Next()) {
            if (event->kind == LinkEvent::Kind::Disconnected) return false;
            isConnected = true;
            if (answer.empty()) answer = event->message;
        }
        return true;
    }
};

class BadPeerTest : public ProgramsFixture, public testing::WithParamInterface<int> {
protected:
    pid_t Join(int seat, const std::string& scene, int gameSeconds) {
        return Start("game",
                     {"--no-draw", "--step", m_meeting, "--seat", std::to_string(seat), "--relay",
                      Format("127.0.0.1:{0}", BadLine::kPort), "--seed", std::to_string(GetParam()), "--scene", scene,
                      "--playtest", Format("hardy untimed seconds={0}", gameSeconds), "--data", m_folder / scene});
    }
    // Not by a fault, nor poorer for what it has heard.
    bool HasEnded(const std::string& scene, pid_t game) {
        int status = 0;
        if (waitpid(game, &status, WNOHANG) != game) return false;
        std::erase(m_programs, game);
        const std::string log = ReadLog(scene);
        EXPECT_FALSE(WIFSIGNALED(status)) << log;
        for (const char* fault : {"MB of memory", "robbed by a message"})
            EXPECT_EQ(log.find(fault), std::string::npos) << log;
        return true;
    }
};
}  // namespace

INSTANTIATE_TEST_SUITE_P(Of, BadPeerTest, testing::Range(1, 5));

TEST_P(BadPeerTest, GamesOutliveBrokenMessages) {
    const int gameSeconds = SecondsOfAttack(600) / 4;
    StartRelayInStep(3);
    std::map<std::string, pid_t> games = {{"host", Join(1, "host", gameSeconds)},
                                          {"guest", Join(2, "guest", gameSeconds)}};
    ASSERT_TRUE(Step::Join({m_meeting, 3}));
    BadLine line(GetParam());
    const auto lookAfterThem = [&] {
        std::erase_if(games, [&](const auto& game) { return HasEnded(game.first, game.second); });
        return !games.empty();
    };
    while (lookAfterThem() && Step::Seconds() < 2 * gameSeconds) {
        line.Update();
        Step::EndFrame();
    }
    // Who has left the step ends in his own time.
    for (int tenths = 0; lookAfterThem() && tenths < 1200; ++tenths)
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_TRUE(games.empty()) << "Hangs: " << ReadLog(games.begin()->first);
}

TEST(RelayAttackTest, TheRelayOutlivesBrokenRequests) {
    constexpr size_t kVandals = 4;
    constexpr Allowance kEverything{1e12, 1e12};  // all come from this machine
    RelayServer relay(0, {.requestsOfAddress = kEverything, .packets = kEverything, .connections = kEverything});
    RelayRoom room;
    room.Name = room.Namespace = "test";
    auto request = [number = 0u](RelayRequest kind) mutable {
        return std::move(MessageWriter().Write(static_cast<uint8_t>(kind)).Write(++number));
    };
    const std::string list = request(RelayRequest::ListRooms).Write(RoomQuery{.Namespace = "test"}).Take();
    const std::string requests[] = {list, request(RelayRequest::CreateRoom).Write(room).Take(),
                                    request(RelayRequest::SetRoomProperties).Write(RelayRoomTexts()).Take(),
                                    request(RelayRequest::Kick).Write(RelayKick{1, ""}).Take()};
    const Clock::time_point begin = Clock::now(), end = begin + std::chrono::seconds(SecondsOfAttack(3));
    auto update = [&] {
        relay.Update(std::chrono::duration<double>(Clock::now() - begin).count());
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    };

    Vandal vandal(1);
    std::list<Visitor> vandals;
    while (Clock::now() < end) {
        if (vandals.size() < kVandals) vandals.emplace_back(relay.Port());
        for (Visitor& visitor : vandals)
            if (visitor.isConnected)
                visitor.line.Send(visitor.relay,
                                  vandal.Spoil(requests[static_cast<size_t>(vandal.Pick(std::size(requests)))]));
        std::erase_if(vandals, [](Visitor& visitor) { return !visitor.Listen(); });
        update();
    }

    Visitor guest(relay.Port());
    for (int i = 0; i < 5000 && guest.answer.empty(); ++i) {
        if (guest.Listen() && guest.isConnected) guest.line.Send(guest.relay, list);
        update();
    }
    EXPECT_FALSE(guest.answer.empty()) << "It serves nobody any more";
}
