/*
 * Walks through the enemy database and lets its normal enemies fight in this room, each at the
 * spawner's own position. ConfigureOnPlacement has to come before WhenStarted, which subscribes to
 * the room it was given. A player who enters starts SpawnAllEnemies; for every entry that isn't
 * ignored it clears the ground, spawns the enemy, seals the room and waits until the fight is over
 * and the room has stayed open for a moment.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/SpawnEnemyOnDeath.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// Sends all enemies that there are against the players who enter its room, one after the other.
class EveryEnemySpawner : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    std::vector<std::string> ignoreList;  // by name
    bool reinforce = false;               // they fall into the room

    void ConfigureOnPlacement(RoomHandler* room) override { m_room = room; }

    void WhenStarted() override {
        m_room->Entered.Add<&EveryEnemySpawner::PlayerEntered>(this);
        m_zerovozePrefab = EnemyDatabase::GetOrLoadByName("Zerovoze");
        PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
        // Somebody who is in the room already may not enter it again, so the start is made by
        // hand.
        if (hero && hero->CurrentRoom() == m_room) PlayerEntered(hero);  // he begins there
    }

private:
    void PlayerEntered(PlayerController*) { StartRoutine(SpawnAllEnemies()); }

    bool IsIgnored(const EnemyDatabaseEntry& entry) const {
        if (!entry.isNormalEnemy || entry.isInBossTab) return true;
        // The part after the last slash: "a/b/Cube" gives "Cube". Without a slash rfind gives
        // npos, and npos + 1 is 0, so the whole path counts. The ignore list must match it
        // exactly.
        const std::string_view name = std::string_view(entry.path).substr(entry.path.rfind('/') + 1);
        return std::ranges::find(ignoreList, name) != ignoreList.end();
    }

    Routine SpawnAllEnemies() {
        // Goes through a copy, because the routine pauses inside the loop and the database's own
        // list may change meanwhile.
        for (const Ref<EnemyDatabaseEntry>& entry : std::vector(EnemyDatabase::Instance()->Entries)) {
            if (!entry || IsIgnored(*entry)) continue;
            const IntVector2 cell = ToIntVector2(transform()->Position());
            ClearGoop(cell);
            Ref<AIActor> enemy = Spawn(EnemyDatabase::GetOrLoadByGuid(entry->myGuid), cell);
            if (!enemy) continue;
            Log::Message("Here comes {0}", entry->path);
            m_room->SealRoom();
            // Whoever spawns others on death gets longer, so that these have time to appear before
            // the next enemy comes.
            const float requiredTime = enemy->GetComponent<SpawnEnemyOnDeath>() ? 1.5f : 0.5f;
            for (float unsealedTime = 0; (enemy && enemy->healthHaver()->IsAlive()) || unsealedTime < requiredTime;) {
                // Counts only time without a break: if the room is sealed again after 0.4 seconds,
                // the count returns to 0 and the full time is due once more.
                unsealedTime = m_room->IsSealed() ? 0 : unsealedTime + OrvikTime::DeltaTime();
                co_await NextFrame();
            }
        }
    }

    static void ClearGoop(IntVector2 center) {
        // Covers a square of 11 by 11 cells around the center.
        constexpr int kReach = 5;
        for (int x = -kReach; x <= kReach; ++x)
            for (int y = -kReach; y <= kReach; ++y)
                DeadlyDeadlyGoopManager::ForceClearGoopsInCell(center + IntVector2(x, y));
    }

    AIActor* Spawn(AIActor* prefab, IntVector2 cell) const {
        if (!prefab) return nullptr;
        AIActor* enemy = AIActor::Spawn(prefab, cell, m_room, false, AIActor::AwakenAnimationType::Default, !reinforce);
        if (reinforce) enemy->HandleReinforcementFallIntoRoom(0);
        // The cube needs somebody to push it.
        if (m_zerovozePrefab && enemy->gameObject()->Name().find("MetalCubeGuy") != std::string::npos)
            AIActor::Spawn(m_zerovozePrefab, cell - IntVector2(2, 0), m_room);
        // Only the enemy asked for is returned. The helper beside the cube isn't, so the caller's
        // check for life doesn't cover it.
        return enemy;
    }

    Ref<RoomHandler> m_room;
    Ref<AIActor> m_zerovozePrefab;
};
CLASS(EveryEnemySpawner, DungeonPlaceableBehaviour, ignoreList, reinforce);
