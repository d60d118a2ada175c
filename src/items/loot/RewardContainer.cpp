/*
 * Covers a reward container's time on the floor: its arrival, the cells it blocked and its
 * replacement by an enemy. The entrance runs as coroutines over several frames, while the rest
 * finishes within the call. Nothing is stored here between calls; floor, level and network state
 * are asked for anew each time.
 */
#include "items/loot/RewardContainer.h"

#include "actors/AIActor.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonFlowLevelEntry.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "items/loot/LooseMimic.h"
#include "items/passive/MimicItems.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "world/explosions/Exploder.h"

namespace RewardContainer {
Routine PlayPreSpawn(Ref<DungeonPlaceableBehaviour> container, Ref<GameObject> effect) {
    // Without an effect the container is never hidden, so it doesn't blink.
    if (!effect) co_return;
    container->renderer()->SetEnabled(false);
    effect->SetActive(true);
    co_await Seconds(0.1f);
    container->renderer()->SetEnabled(true);
}

// The parameters come by value because the coroutine outlives the call that starts it; a reference
// to a caller's local would dangle after the first wait.
Routine PlayLanding(Ref<DungeonPlaceableBehaviour> container, std::string clipName, float groundHitDelay,
                    Ref<GameObject> groundHitEffect, std::function<void()> onGroundHit) {
    constexpr float SPAWN_PUSH_FORCE = 22, SPAWN_PUSH_RADIUS = 5;
    Ref<spkSpriteAnimator> animator = container->spriteAnimator();
    // No animator or no clip of that name ends the routine at once, without push, effect or
    // onGroundHit. Callers can't count on the callback.
    Ref<spkSpriteAnimationClip> clip = animator && !clipName.empty() ? animator->GetClipByName(clipName) : nullptr;
    if (!clip) co_return;
    container->specRigidbody()->SetEnabled(false);
    animator->Play(clip);
    container->sprite()->UpdateZDepth();
    float elapsed = 0;
    // With a clip of 1 s, a delay of 0.4 s and frames of 0.25 s, the hit comes in the second
    // frame, at 0.5 s, and the loop ends after the fourth. hasHit keeps it to one push. The delay
    // has to lie within the clip, since the hit is only looked for while it runs.
    for (bool hasHit = false; elapsed < clip->BaseClipLength();) {
        elapsed += OrvikTime::DeltaTime();
        if (!hasHit && elapsed >= groundHitDelay) {
            hasHit = true;
            Exploder::DoRadialPush(container->sprite()->WorldCenter(), SPAWN_PUSH_FORCE, SPAWN_PUSH_RADIUS);
            if (groundHitEffect) groundHitEffect->SetActive(true);
            if (onGroundHit) onGroundHit();
        }
        co_await NextFrame();
    }
}

void FreeCells(const SpeculativeRigidbody* body) {
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    if (!body || !floor) return;
    IntVector2 min = ToIntVector2(body->UnitBottomLeft()), max = ToIntVector2(body->UnitTopRight());
    // Both corners are included: corners in cells (3, 5) and (4, 5) free two cells. Where the
    // floor has no cell, the null is skipped.
    for (int x = min.x; x <= max.x; ++x)
        for (int y = min.y; y <= max.y; ++y)
            if (CellData* cell = floor->data->GetCellSafe(x, y)) cell->isOccupied = false;
}

AIActor* SpawnMimic(const DungeonPlaceableBehaviour& container, std::string_view enemyGuid, IntVector2 pixelOffset,
                    const std::vector<Ref<PickupObject>>& rewards) {
    AIActor* prefab = EnemyDatabase::GetOrLoadByGuid(enemyGuid);
    if (!prefab) return nullptr;
    AIActor* enemy =
        AIActor::Spawn(prefab, IntXY(container.transform()->Position()), container.GetAbsoluteParentRoom());
    if (!enemy) return nullptr;
    auto& drops = enemy->AdditionalSafeItemDrops;
    // Appended, so drops that the enemy already has stay.
    drops.insert(drops.end(), rewards.begin(), rewards.end());
    SpeculativeRigidbody* body = enemy->specRigidbody();
    body->Initialize();
    // The shift lays the enemy's bottom left corner on the container's; the pixel offset comes on
    // top at 16 to the unit, so 8 pixels move it by 0.5. The body is set up before its corner is
    // read, and again after the move.
    Vector2 shift = container.specRigidbody()->UnitBottomLeft() - body->UnitBottomLeft();
    enemy->transform()->SetPosition(enemy->transform()->Position() + Vector3(shift) +
                                    Vector3(pixelOffset.ToVector2() / 16));
    body->Reinitialize();
    enemy->HasDonePlayerEnterCheck = true;
    enemy->gameObject()->AddComponent<LooseMimic>();
    return enemy;
}

bool MayBeMimics() {
    return !(GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient()) &&
           !PassiveItem::IsFlagSetAtAll(ClassInfoOf<MimicRingItem>);
}

bool AreAllMimics() {
    Ref<GameLevelDefinition> level = GameManager::Instance()->GetLastLoadedLevelDefinition(true);
    const DungeonFlowLevelEntry* flow = level ? level->lastSelectedFlowEntry.Get() : nullptr;
    return flow && flow->levelMode == FlowLevelEntryMode::ALL_MIMICS;
}
}  // namespace RewardContainer
