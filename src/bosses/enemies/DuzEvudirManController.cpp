/*
 * Drops a reward when an enemy dies, either a fixed pickup or a draw from a loot table. OnPreDeath
 * notes whether it was a black phantom, and OnHandleRewards later uses that note to choose between
 * one drop and two. The kind whose pickup is the key is treated apart throughout: it is counted in
 * the statistics, loses its phantom state before death, and drops its reward without a push.
 */
#include "bosses/enemies/DuzEvudirManController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/gfx/Renderer.h"
#include "items/PickupObject.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/TrackedStats.h"

CLASS(DuzEvudirManController, OrvikBehaviour, lookPickupId, lootTable, offset, doubleForBlackPhantom,
      RemoveShaderOnDeath);

void DuzEvudirManController::WhenStarted() {
    healthHaver()->OnPreDeath.Add<&DuzEvudirManController::OnPreDeath>(this);
    aiActor()->OnHandleRewards.Add<&DuzEvudirManController::OnHandleRewards>(this);
    aiActor()->SuppressBlackPhantomCorpseBurn = true;
}

bool DuzEvudirManController::HasKey() const { return lookPickupId == GlobalItemIds::Key; }

void DuzEvudirManController::OnPreDeath(Vector2) {
    // Noted before the next line can take the phantom state away; otherwise a key carrier would
    // lose its double reward.
    m_cachedIsBlackPhantom = aiActor()->IsBlackPhantom();
    if (HasKey() && m_cachedIsBlackPhantom) aiActor()->UnbecomeBlackPhantom();
    // Keeps the first material and drops those laid over it.
    if (RemoveShaderOnDeath && renderer()->sharedMaterials.size() > 1) renderer()->sharedMaterials.resize(1);
}

void DuzEvudirManController::OnHandleRewards() {
    constexpr float kSideForce = 2, kUpForce = 0.1f;
    if (HasKey()) GameStatsManager::Instance()->RegisterStatChange(TrackedStats::DUZEVUDIRMEN_KILLED, 1);
    Vector3 place = DropPosition();
    auto drop = [&](Vector2 direction, float force, bool invalidUntilGrounded) {
        // Looked up anew for each drop, so two draws from a loot table can differ. When there is
        // no reward, nothing is spawned.
        if (GameObject* reward = GetReward())
            LootEngine::SpawnItem(reward, place, direction, force, invalidUntilGrounded, false, true);
    };
    // Who is swallowed or becomes somebody else doesn't die first.
    if (doubleForBlackPhantom && (m_cachedIsBlackPhantom || aiActor()->IsBlackPhantom())) {
        drop(Vector2::Left(), kSideForce, false);
        drop(Vector2::Right(), kSideForce, false);
    } else if (HasKey()) {
        drop({}, 0, true);
    } else {
        drop(Vector2::Up(), kUpForce, true);
    }
}

// Off the walls.
Vector3 DuzEvudirManController::DropPosition() const {
    constexpr float kHalf = 0.5f;
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    Vector3 place = transform()->Position() + Vector3(offset);
    // Looks half a unit above the place, and reads place afresh at each call, so the second call
    // sees the step down made in between.
    auto cellAbove = [&] { return ToIntVector2(Vector2(place.x, place.y + kHalf)); };
    IntVector2 cell = cellAbove();
    // The first step down is for the others only; a key carrier's place goes to the check below
    // unchanged.
    if (!HasKey() && floor.isAnyFaceWall(cell.x, cell.y)) place.y -= 1;
    cell = cellAbove();
    // The place is kept when the cell above it exists and is neither a wall nor the face of one.
    if (floor[cell] && !floor.isWall(cell) && !floor.isAnyFaceWall(cell.x, cell.y)) return place;
    place.y -= 1;
    cell = ToIntVector2(place);
    if (floor[cell] && !floor.isWall(cell)) place.y -= 1;
    return place;
}

GameObject* DuzEvudirManController::GetReward() const {
    // A loot table takes precedence, and lookPickupId then only decides whether this is a key
    // carrier.
    if (lootTable) return lootTable->SelectByWeight();
    const PickupObject* pickup = PickupObjectDatabase::GetById(lookPickupId);
    return pickup ? pickup->gameObject() : nullptr;
}
