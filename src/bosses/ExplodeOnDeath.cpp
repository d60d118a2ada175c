/*
 * Explodes at the enemy's hitbox when triggered and can send a line of further explosions after
 * it. ChainPlaces fixes where they go before the routine starts, ChainTime says when each is due,
 * and ShowChainTargets marks the places. ExplodeChain then works through the places by index as
 * time passes.
 */
#include "bosses/ExplodeOnDeath.h"

#include "actors/AIActor.h"
#include "combat/ExplosionData.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonData.h"
#include "engine/net/Network.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/Exploder.h"
#include "world/SpawnManager.h"

CLASS(ExplodeOnDeath, OnDeathBehavior, explosionData, immuneToIBombApp, LinearChainExplosion, ChainDuration,
      ChainDistance, ChainNumExplosions, ChainIsReversed, ChainTargetSprite, LinearChainExplosionData);

// The host of a multiplayer game goes on even when the component is disabled; elsewhere being
// disabled stops it.
void ExplodeOnDeath::OnTrigger(Vector2) {
    bool isHost = GameNetPortal::IsMultiplayerMode() && Network::IsServer();
    if (!IsEnabled() && !isHost) return;
    Exploder::Explode(specRigidbody()->GetUnitCenter(ColliderType::HitBox), explosionData, {});
    if (LinearChainExplosion) GameManager::Instance()->Dungeon()->StartRoutine(ExplodeChain(this, ChainPlaces()));
}

// Returns exactly ChainNumExplosions places, so that an index means the same here, in ChainTime
// and in the routine. With a distance of 10 and 5 explosions they lie 2, 4, 6, 8 and 10 units from
// the start; if the one at 6 is in a wall, they become 2, 4, 4, 4 and 4.
std::vector<Vector2> ExplodeOnDeath::ChainPlaces() const {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    Vector2 start = aiActor()->CenterPosition();
    const SpeculativeRigidbody* target = aiActor()->TargetRigidbody();
    Vector2 direction = ((target ? target->UnitCenter() : aiActor()->AimCenter()) - start).Normalized();
    Vector2 way = direction * (ChainIsReversed ? -ChainDistance : ChainDistance);
    std::vector<Vector2> places;
    // Begins at the enemy's centre, where the whole chain stays if the very first place is
    // blocked.
    Vector2 lastValid = start;
    bool hasMetWall = false;
    for (int i = 0; i < ChainNumExplosions; ++i) {
        Vector2 place = start + way * (static_cast<float>(i + 1) / static_cast<float>(ChainNumExplosions));
        IntVector2 cell = ToIntVector2(place);
        // Once set it stays set, so the chain doesn't resume in open floor behind a wall. The
        // bounds are tested first, so isWall is asked only about valid cells.
        hasMetWall = hasMetWall || !floor.CheckInBoundsAndValid(cell) || floor.isWall(cell);
        if (!hasMetWall) lastValid = place;
        places.push_back(lastValid);
    }
    return places;
}

// The first ones leave more time to get away.
float ExplodeOnDeath::ChainTime(int index) const {
    // Gives the exact duration, free of rounding, so the last explosion is due by the end. It also
    // covers a chain of one, which the formula below would set off at 3 / 4 of the time.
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
        // Frames divided by seconds gives the rate at which the clip runs out just as its
        // explosion is due: 12 frames in 0.375 seconds make 32 a second.
        animator->Play(clip, 0, static_cast<float>(clip->frames.size()) / ChainTime(i));
    }
    return targets;
}

// Takes the places by value, so that the routine has its own copy after OnTrigger returns.
Routine ExplodeOnDeath::ExplodeChain(Ref<ExplodeOnDeath> self, std::vector<Vector2> places) {
    std::vector<Ref<GameObject>> targets = self->ShowChainTargets(places);
    auto removeTarget = [&targets] {
        // The list is empty when no target sprite is set, and the explosions still go ahead.
        if (targets.empty()) return;
        if (targets.front()) SpawnManager::Despawn(targets.front());
        targets.erase(targets.begin());
    };
    int next = 0;
    co_await Over(self->ChainDuration, [&](float part, float elapsed) {
        // A loop, since one long frame can pass several due times: a step from 0.6 to 0.8 seconds
        // in the example above sets off both 0.625 and 0.75. The counter lives outside the lambda,
        // so no explosion is repeated.
        for (; next < self->ChainNumExplosions && elapsed >= self->ChainTime(next); ++next) {
            Exploder::Explode(places[next], self->LinearChainExplosionData, {});
            removeTarget();
        }
    });
    while (!targets.empty()) removeTarget();
}
