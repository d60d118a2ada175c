#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

class AIActor;
class DungeonPlaceableBehaviour;
class PickupObject;
class SpeculativeRigidbody;

// What chests and pedestals do alike.
namespace RewardContainer {
// Shows the effect for a moment before the thing itself.
Routine PlayPreSpawn(Ref<DungeonPlaceableBehaviour> container, Ref<GameObject> effect);
// It comes down in the clip, if there is one, and pushes everything away when it hits the ground.
Routine PlayLanding(Ref<DungeonPlaceableBehaviour> container, std::string clipName, float groundHitDelay,
                    Ref<GameObject> groundHitEffect, std::function<void()> onGroundHit = {});
// The cells under the body are free again.
void FreeCells(const SpeculativeRigidbody* body);
// The enemy takes its place, with those items. Null when there is no such enemy.
AIActor* SpawnMimic(const DungeonPlaceableBehaviour& container, std::string_view enemyGuid, IntVector2 pixelOffset,
                    const std::vector<Ref<PickupObject>>& rewards);
// Not for who has the ring. Online the host alone makes enemies, and the guest would lose what is in them.
bool MayBeMimics();
// Whether the floor's flow makes a mimic of everything.
bool AreAllMimics();
}  // namespace RewardContainer
