/*
 * Holds the other enemies of a room still by switching off their behaviour speculators. The boss's
 * controller gathers them once at its start; from then on its frame loop wakes them through
 * ActivateKnight, or drops them from the list when they die. In a game of two, a guest whose story
 * has called the knights holds its own copies, then tells the host to do the same in the room with
 * that NetGuid.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Members.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "run/GameManager.h"
#include "text/TalkDoerLite.h"

// The knights of a room stand still, and look down.

static void HoldOthers(const RoomHandler& room, const GameObject* self, std::vector<Ref<AIActor>>& knights) {
    // A null self skips no one.
    for (AIActor* enemy : room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        if (!enemy || enemy->gameObject() == self) continue;
        enemy->behaviorSpeculator()->SetEnabled(false);
        knights.emplace_back(enemy);
    }
}

// Wakes them one by one: who is hurt wakes, and more do as the boss loses health.
class ZiridirsRivalKnightsController : public OrvikBehaviour {
public:
    std::vector<float> HealthThresholds{0.8f, 0.6f};  // shares of the boss's health

    void WhenStarted() override { HoldOthers(*aiActor()->parentRoom, gameObject(), m_knights); }

    void EachFrame() override {
        constexpr float kDown = -90;
        // StopWaiting erases entry i and the next knight slides into its place, so i moves on only
        // past a knight that keeps waiting.
        for (size_t i = 0; i < m_knights.size();) {
            AIActor* knight = m_knights[i];
            if (!knight || !knight->healthHaver() || knight->healthHaver()->IsDead()) {
                StopWaiting(i);
            } else if (knight->healthHaver()->GetCurrentHealthPercentage() < 1) {
                ActivateKnight(i);
            } else {
                knight->aiAnimator()->LockFacingDirection = true;
                knight->aiAnimator()->SetFacingDirection(kDown);
                ++i;
            }
        }
        // Threshold i asks for i + 1 knights awake or gone, so those hurt or slain before count
        // too. With 0.8 and 0.6, a boss at 0.5 wakes two in one frame; at 0.7 with one knight
        // already slain, it wakes none.
        for (int i = 0; i < static_cast<int>(HealthThresholds.size()); ++i)
            if (healthHaver()->GetCurrentHealthPercentage() < HealthThresholds[i] && i >= m_activeKnights)
                ActivateKnight();
    }

    void ActivateKnight(size_t index = 0) {
        // With nobody left to wake, the count stays as it is.
        if (index >= m_knights.size()) return;
        AIActor* knight = m_knights[index];
        knight->behaviorSpeculator()->SetEnabled(true);
        knight->aiAnimator()->LockFacingDirection = false;
        knight->State = AIActor::ActorState::Normal;
        StopWaiting(index);
    }

private:
    void StopWaiting(size_t index) {
        m_knights.erase(m_knights.begin() + static_cast<ptrdiff_t>(index));
        ++m_activeKnights;
    }

    std::vector<Ref<AIActor>> m_knights;  // that wait
    int m_activeKnights = 0;              // awake or gone
};
CLASS(ZiridirsRivalKnightsController, OrvikBehaviour, HealthThresholds);

// A guest's story has called them to the host.
static const WorldEvent<std::string> s_hold("KnightsStandStill", EventPath::ToHost, [](const std::string& netGuid) {
    // Needed for the call, then dropped: here the switching off is all that counts.
    std::vector<Ref<AIActor>> knights;
    if (const RoomHandler* room = GameManager::GetRoomForNetID(netGuid)) HoldOthers(*room, nullptr, knights);
});

// On the friendly knight, whose story calls it when the others have come.
class ZiridirsRivalNPCKnightsController : public OrvikBehaviour {
public:
    void ZiridirKnightsSpawned() {
        const RoomHandler& room = *talkDoer()->GetAbsoluteParentRoom();
        HoldOthers(room, gameObject(), m_knights);
        if (GameNetPortal::IsViceClient()) s_hold.Tell(room.NetGuid);
    }

private:
    std::vector<Ref<AIActor>> m_knights;
};
CLASS(ZiridirsRivalNPCKnightsController, OrvikBehaviour);
METHODS(ZiridirsRivalNPCKnightsController, ZiridirKnightsSpawned);
