#include <sys/resource.h>

#include <deque>
#include <limits>

#include "SharedRunFixture.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/math/Random.h"
#include "engine/session/NetworkBehaviour.h"
#include "modes/ChallengeModifier.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"

// Everything that peers can tell each other, with the worst values, to a game in the middle of a fight: thirty times,
// or as often as BAD_PEER_CALLS says.

namespace {

// In the place of the line to the partner: he says what the test wants, and nobody hears the answers.
class PuppetLine : public NetworkTransport {
public:
    uint32_t partner = 0;
    uint8_t callMark = 0;  // how calls begin

    void Say(std::string message) { m_said.push_back({LinkEvent::Kind::Message, partner, std::move(message)}); }

    bool StartServer() override { return false; }
    bool StartClient() override { return false; }
    void Stop() override {}
    void Disconnect(uint32_t) override {}
    void Send(uint32_t peer, std::string_view message, Delivery) override {
        partner = peer;
        callMark = static_cast<uint8_t>(message.at(0));
    }
    std::optional<LinkEvent> NextEvent() override {
        if (m_said.empty()) return std::nullopt;
        LinkEvent next = std::move(m_said.front());
        m_said.erase(m_said.begin());
        return next;
    }

private:
    std::vector<LinkEvent> m_said;
};
CLASS(PuppetLine, NetworkTransport);

// Writes values of any type that nobody would send in earnest, and some that are right, to get further with the others.
class WorstValues {
public:
    explicit WorstValues(int seed) : m_random(seed) {}

    template <class List>
    const auto& Pick(const List& list) {
        return list[static_cast<size_t>(m_random.Next(0, static_cast<int>(std::size(list))))];
    }

    void Write(MessageWriter& message, const FieldType& type) {
        if (type.record == &RecordInfoOf<Vector2> || type.record == &RecordInfoOf<Vector3>) {
            constexpr float kPlaces[] = {0, 1, -1, 30, 100.5f, 9999, -9999};  // greater ones aren't even read
            for (size_t i = 0; i < type.size / sizeof(float); ++i) message.Write(Pick(kPlaces));
        } else if (type.record) {
            for (const Field& field : type.record->Fields()) Write(message, *field.type);
        } else if (type.list || type.table) {
            constexpr uint8_t kSizes[] = {0, 1, 2, 100};
            const uint8_t size = Pick(kSizes);
            message.Write(size);
            for (int i = 0; i < size; ++i) {
                if (type.key) Write(message, *type.key);
                if (type.element) Write(message, *type.element);
            }
        } else if (&type == &FieldTypeOf<std::string>) {
            message.Write(MakeText());
        } else if (&type == &FieldTypeOf<float>) {
            constexpr float kEndless = std::numeric_limits<float>::infinity();
            constexpr float kNumbers[] = {0, -1, 1, 0.001f, 9999, -9999, 1e30f, -1e30f, kEndless, -kEndless};
            message.Write(Pick(kNumbers));
        } else {
            constexpr int64_t kNumbers[] = {0, 1, 2, 3, 7, 100, 1101, -1, 1000000000, INT_MIN, INT_MAX, INT64_MAX};
            const int64_t number = Pick(kNumbers);
            message.WriteRest({reinterpret_cast<const char*>(&number), type.size});
        }
    }

private:
    std::string MakeText() {
        constexpr const char* kTexts[] = {"",           "idle",        "Nobody",           "{0}{9}%s%n\n<size=99999>",
                                          "../../save", "PlayerRogue", "Guns/Shardcaster", "Props/Brazier",
                                          "-1",         "Enemies/Kin", "tt_castle",        "1e999"};
        constexpr size_t kLong = 50000;
        return m_random.Next(0, 12) == 0 ? std::string(kLong, 'x') : Pick(kTexts);
    }

    RandomGenerator m_random;
};

std::string NameOf(const RemoteCall& call) {
    std::string text = Format("{0} {1}(", call.behaviour->name, call.id);
    for (const FieldType* type : call.arguments)
        text += type->record ? std::string(type->record->name) + " " : Format("{0} ", type->size);
    return text + ")";
}

long MegabytesUsed() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

constexpr int kParts = 12;  // which may run side by side
struct BadPeerCallsTest : SharedRunFixture, testing::WithParamInterface<int> {
    static PuppetLine* ReplacePartner() {
        NetworkManager& manager = *NetworkManager::Singleton();
        static Ref<NetworkTransport> s_line = manager.Transport;  // stays open, or this game would hear the farewell
        auto* puppet = manager.gameObject()->AddComponent<PuppetLine>();
        manager.Transport = puppet;
        s_stepDone.Tell(0);
        RunFrames(3);
        EXPECT_NE(puppet->partner, 0u);
        return puppet;
    }

    // Whoever gets there first wakes them.
    static void BeginFight(bool isHost) {
        Own()->healthHaver()->SetIsVulnerable(false, "test");
        if (isHost)
            for (const AIActor* enemy : StaticReferenceManager::AllEnemies)
                if (enemy->parentRoom) {
                    Own()->WarpToPoint(enemy->parentRoom->GetCenterCell().ToVector2());
                    break;
                }
        RunFrames(200);
        Meet();
        RunFrames(50);  // until the last word is on its way
    }

    // Who hears of what can't happen on this floor, or rarely does.
    static void BringHearers() {
        for (const ChallengeModifier* challenge : Pack::Open("orvik_resources_001")->LoadEach<ChallengeModifier>())
            GameObject::Instantiate(challenge->gameObject());
        for (const char* hearer : {"Elevators/Shortcut", "Boxing/Arena", "Props/EndOfTime"})
            GameObject::Instantiate(OrvikResources::Load(hearer), Own()->transform()->Position());
        RunFrames(10);
    }

    // Those through which the partner may tell it.
    static std::vector<NetworkBehaviour*> TargetsOf(const RemoteCall& call) {
        std::vector<NetworkBehaviour*> targets;
        for (NetworkBehaviour* behaviour : FindAll<NetworkBehaviour>()) {
            const bool isAllowed = !call.isOwnerOnly || !behaviour->IsOwner();
            if (isAllowed && behaviour->NetworkObjectId() != 0 && behaviour->GetClass().Is(*call.behaviour))
                targets.push_back(behaviour);
        }
        return targets;
    }

    static void Hear(PuppetLine* partner, const RemoteCall& call, const std::vector<NetworkBehaviour*>& targets) {
        constexpr int kMostSeconds = 120, kMostMegabytes = 1000;  // also on a busy machine
        const char* wanted = std::getenv("BAD_PEER_CALLS");
        const int times = wanted ? std::atoi(wanted) : 30;
        alarm(kMostSeconds + times / 10);
        const long before = MegabytesUsed();
        WorstValues values(static_cast<int>(call.id));
        std::vector<uint64_t> ids;
        for (NetworkBehaviour* target : targets) ids.push_back(target->NetworkObjectId());
        for (int i = 0; i < times; ++i) {
            MessageWriter message;
            message.Write(partner->callMark).Write(values.Pick(ids)).Write(call.id);
            for (const FieldType* type : call.arguments) values.Write(message, *type);
            partner->Say(message.Take());
            RunFrames(2);
        }
        RunFrames(60);
        EXPECT_LT(MegabytesUsed(), before + kMostMegabytes);
    }
};

std::string HowItEnded(int status) {
    if (!WIFSIGNALED(status)) return "complains";
    return WTERMSIG(status) == SIGALRM ? "hangs" : Format("ends by signal {0}", WTERMSIG(status));
}
}  // namespace

TEST_P(BadPeerCallsTest, WhateverIsToldNobodyFallsOver) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_mines");
        BeginFight(isHost);
        BringHearers();
        PuppetLine* partner = ReplacePartner();
        Step::Leave();       // and go on by oneself
        std::string faults;  // noted at the end, or the next game would begin with them
        std::deque<std::pair<pid_t, const RemoteCall*>> games;
        const auto waitForOldest = [&] {
            const auto [game, call] = games.front();
            games.pop_front();
            int status = 0;
            waitpid(game, &status, 0);
            if (status != 0) faults += Format("{0}: {1}\n", NameOf(*call), HowItEnded(status));
        };
        int number = 0;
        for (const RemoteCall* call : RemoteCall::All()) {
            if (call->side != (isHost ? CallSide::Server : CallSide::Client)) continue;
            if (number++ % kParts != GetParam()) continue;
            const std::vector<NetworkBehaviour*> targets = TargetsOf(*call);
            if (targets.empty()) continue;
            const pid_t game = StartDevice();
            if (game == 0) {
                Hear(partner, *call, targets);
                _exit(HasFailure());
            }
            games.emplace_back(game, call);
            constexpr size_t kAtOnce = 4;
            if (games.size() == kAtOnce) waitForOldest();
        }
        while (!games.empty()) waitForOldest();
        EXPECT_EQ(faults, "");
        s_step = INT_MAX;  // nobody else will say when he has done it
    });
}
INSTANTIATE_TEST_SUITE_P(Part, BadPeerCallsTest, testing::Range(0, kParts));
