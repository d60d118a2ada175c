/*
 * Sets off an explosion at the enemy's hit box when it dies and, if asked to, a timed line of
 * further ones. Places, times and markers for the line are all worked out at once, while the enemy
 * still exists. They are then handed to a routine that runs on the dungeon, which sets off each
 * explosion when its time comes and takes away a marker with it.
 */
#include "bosses/enemies/ExplodeOnDeath.h"

#include "actors/AIActor.h"
#include "combat/shots/ExplosionData.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/explosions/Exploder.h"

CLASS(ExplodeOnDeath, OnDeathBehavior, explosionData, immuneToIBombApp, LinearChainExplosion, ChainDuration,
      ChainDistance, ChainNumExplosions, ChainIsReversed, ChainTargetSprite, LinearChainExplosionData);

void ExplodeOnDeath::OnTrigger(Vector2) {
    // Disabling the component suppresses the explosion although the death still triggers it.
    // KillOnRoomClear relies on this.
    if (!IsEnabled()) return;
    Exploder::Explode(specRigidbody()->GetUnitCenter(ColliderType::HitBox), explosionData, {});
    if (LinearChainExplosion) StartChain();
}

void ExplodeOnDeath::StartChain() const {
    const std::vector<Vector2> places = ChainPlaces();
    std::vector<float> times;
    for (int i = 0; i < ChainNumExplosions; ++i) times.push_back(ChainTime(i));
    // The dungeon runs the routine because the dying enemy would take its own routines with it.
    // For the same reason the routine is static and gets copies of the lists rather than reading
    // members.
    GameManager::Instance()->Dungeon()->StartRoutine(
        ExplodeChain(LinearChainExplosionData, places, times, ShowChainTargets(places)));
}

std::vector<Vector2> ExplodeOnDeath::ChainPlaces() const {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    Vector2 start = aiActor()->CenterPosition();
    const SpeculativeRigidbody* target = aiActor()->TargetRigidbody();
    Vector2 direction = ((target ? target->UnitCenter() : aiActor()->AimCenter()) - start).Normalized();
    Vector2 way = direction * (ChainIsReversed ? -ChainDistance : ChainDistance);
    std::vector<Vector2> places;
    // If the very first place is already in a wall, the whole chain goes off at the enemy's
    // center.
    Vector2 lastValid = start;
    bool hasMetWall = false;
    for (int i = 0; i < ChainNumExplosions; ++i) {
        // Counting from i + 1 puts the first explosion one step away and the last at the full
        // distance: 5 explosions over 10 units lie at 2, 4, 6, 8 and 10.
        Vector2 place = start + way * (static_cast<float>(i + 1) / static_cast<float>(ChainNumExplosions));
        IntVector2 cell = ToIntVector2(place);
        // Once set, this stays set, so open floor behind a wall isn't reached. If the place at 6
        // units is a wall, the last three explosions all go off at 4. The bounds are checked
        // before the cell is asked whether it is a wall.
        hasMetWall = hasMetWall || !floor.CheckInBoundsAndValid(cell) || floor.isWall(cell);
        if (!hasMetWall) lastValid = place;
        places.push_back(lastValid);
    }
    return places;
}

// The first ones leave more time to get away.
float ExplodeOnDeath::ChainTime(int index) const {
    // With 5 explosions in 1 second a step is 1/8, so they come at 0.375, 0.625, 0.75, 0.875 and
    // 1. The last is fixed here, because a single explosion would otherwise come at 3/4 of the
    // duration.
    if (index == ChainNumExplosions - 1) return ChainDuration;
    return ChainDuration / static_cast<float>(ChainNumExplosions + 3) * static_cast<float>(index == 0 ? 3 : index + 4);
}

std::vector<Ref<GameObject>> ExplodeOnDeath::ShowChainTargets(const std::vector<Vector2>& places) const {
    std::vector<Ref<GameObject>> targets;
    for (int i = 0; ChainTargetSprite && i < ChainNumExplosions; ++i) {
        GameObject* target = SpawnManager::SpawnVFX(ChainTargetSprite, places[i]);
        if (!target) continue;
        targets.emplace_back(target);
        target->GetComponent<spkBaseSprite>()->UpdateZDepth();
        auto* animator = target->GetComponent<spkSpriteAnimator>();
        spkSpriteAnimationClip* clip = animator->DefaultClip();
        // The frame rate is chosen so that the clip ends just as its explosion comes: 12 frames
        // for 0.375 seconds play at 32 a second.
        animator->Play(clip, 0, static_cast<float>(clip->frames.size()) / ChainTime(i));
    }
    return targets;
}

// Outlasts its enemy.
FreeRoutine ExplodeOnDeath::ExplodeChain(Ref<ExplosionData> explosion, std::vector<Vector2> places,
                                         std::vector<float> times, std::vector<Ref<GameObject>> targets) {
    auto removeTarget = [&targets] {
        if (targets.empty()) return;
        if (targets.front()) SpawnManager::Despawn(targets.front());
        targets.erase(targets.begin());
    };
    size_t next = 0;
    for (float elapsed = 0; next < times.size(); co_await NextFrame()) {
        elapsed += OrvikTime::DeltaTime();
        // A slow frame may pass several times at once. A step from 0.6 to 0.8 sets off those due
        // at 0.625 and 0.75 together, and none is lost.
        for (; next < times.size() && elapsed >= times[next]; ++next) {
            Exploder::Explode(places[next], explosion, {});
            removeTarget();
        }
    }
    while (!targets.empty()) removeTarget();
}
