#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/ChallengeModifier.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "run/WhoPlays.h"
#include "world/traps/ForgeHammerController.h"

// A hammer of the forge comes along into every room, on floors that have none of their own. Each peer has one for its
// own player.
class HammerTimeChallengeModifier : public ChallengeModifier {
public:
    Ref<DungeonPlaceable> HammerPlaceable;
    float MinTimeBetweenAttacks = 3;
    float MaxTimeBetweenAttacks = 3;

    bool IsValid(RoomHandler*) const override {
        constexpr int kDeepest = 3;
        const int depth = RunFloor::Current().Depth();
        return depth >= 1 && depth <= kDeepest;
    }

    bool BelongsToFight() const override { return true; }

    void WhenStarted() override { FollowPlayer(); }
    void EachFrame() override { FollowPlayer(); }
    // It rests by itself when the fight is won. Where one was left, another one comes with the next.
    void WhenDestroyed() override {
        if (m_hammer && m_room && m_room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
            m_hammer->Destroy();
    }

private:
    void FollowPlayer() {
        const PlayerController* player = PlayerInAction();
        RoomHandler* room = player ? player->CurrentRoom() : nullptr;
        if (!room || m_room == room) return;
        m_room = room;
        if (m_hammer) m_hammer->Destroy();
        const IntVector2 place = room->Epicenter - room->area->basePosition;
        m_hammer = HammerPlaceable->InstantiateObject(room, place, false, false);
        auto* hammer = m_hammer ? m_hammer->GetComponentInChildren<ForgeHammerController>() : nullptr;
        if (!hammer) return;
        hammer->MinTimeBetweenAttacks = MinTimeBetweenAttacks;
        hammer->MaxTimeBetweenAttacks = MaxTimeBetweenAttacks;
    }

    Ref<RoomHandler> m_room;
    Ref<GameObject> m_hammer;
};
CLASS(HammerTimeChallengeModifier, ChallengeModifier, HammerPlaceable, MinTimeBetweenAttacks, MaxTimeBetweenAttacks);
