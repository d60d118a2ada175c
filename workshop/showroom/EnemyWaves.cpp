/*
 * Keeps a fight going in the entrance room of the dungeon. Fight sends all enemies of a wave
 * through Send, which finds each a place near the player, spawns it there and notes it in
 * m_enemies. That list is how Fight knows when a wave is over: it waits until none of the noted
 * enemies exists any more, empties the list and goes on.
 */
#include "actors/AIActor.h"
#include "actors/GameActorEffect.h"
#include "actors/HealthHaver.h"
#include "ai/Pathfinder.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/DungeonPlaceableVariant.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

struct EnemyWave {
    std::vector<Ref<AIActor>> enemies;  // their templates
    Ref<DungeonPlaceable> company;      // all who may be drawn from it come, too
    Ref<GameActorEffect> effect;        // comes over the first of them
};
RECORD(EnemyWave, enemies, company, effect);

// Gives a test scene a fight: one wave after the other falls into the room, and in the end the last one again and
// again.
class EnemyWaves : public Component {
public:
    std::vector<EnemyWave> waves;

    void WhenStarted() override { StartRoutine(Fight()); }

private:
    Routine Fight() {
        co_await Seconds(1);
        // Stops counting at the last wave: three waves go 0, 1, 2, 2, 2.
        for (size_t next = 0;; next = std::min(next + 1, waves.size() - 1)) {
            for (AIActor* enemy : waves[next].enemies) Send(enemy);
            // Nobody is drawn by chance here: each variant is sent once, and each must be an
            // AIActor.
            if (const DungeonPlaceable* company = waves[next].company)
                for (const DungeonPlaceableVariant* member : company->variantTiers)
                    Send(member->GetOrLoadPlaceableObject()->GetComponent<AIActor>());
            // The first one sent, which is one of the company if the wave lists no enemies itself.
            // This holds because the list was emptied after the wave before.
            if (waves[next].effect) m_enemies[0]->ApplyEffect(waves[next].effect);
            // Waits for the actors to be gone, not merely for their health to run out.
            while (std::ranges::any_of(m_enemies, [](const Ref<AIActor>& enemy) { return bool(enemy); }))
                co_await NextFrame();
            m_enemies.clear();
            co_await Seconds(1.5f);
        }
    }

    void Send(AIActor* enemyTemplate) {
        RoomHandler* room = GameManager::Instance()->Dungeon()->data->Entrance;
        AIActor* enemy = AIActor::Spawn(enemyTemplate, FindPlace(*room), room, true);
        enemy->HandleReinforcementFallIntoRoom();
        m_enemies.emplace_back(enemy);
    }

    // In sight, but not beside the player.
    static IntVector2 FindPlace(const RoomHandler& room) {
        // In cells, measured from the middle of the cell to the middle of the player. With the
        // player at (10.5, 10.5), cell (16, 10) is exactly 6 away and drops out, while (17, 10) at
        // 7 may be taken.
        constexpr float kMinDistance = 6, kMaxDistance = 12;
        Vector2 player = GameManager::Instance()->PrimaryPlayer()->specRigidbody()->UnitCenter();
        std::vector<IntVector2> places;
        for (IntVector2 cell : room.roomCells) {
            float distance = Vector2::Distance(cell.ToCenterVector2(), player);
            // Asks for 2 by 2 cells of floor, so that a single free cell between obstacles isn't
            // chosen.
            if (distance > kMinDistance && distance < kMaxDistance &&
                Pathfinder::Instance()->IsPassable(cell, {2, 2}, CellTypes::FLOOR))
                places.push_back(cell);
        }
        return OrvikUtility::RandomElement(places);
    }

    std::vector<Ref<AIActor>> m_enemies;
};
CLASS(EnemyWaves, Component, waves);
