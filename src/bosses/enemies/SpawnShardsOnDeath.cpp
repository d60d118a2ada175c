/*
 * Throws shards by way of ShardsModule, either as the answer to a death or from a component of its
 * own that waits for damage or for its destruction. Both work out a place and a velocity and leave
 * the flight to the module.
 */
#include "bosses/enemies/SpawnShardsOnDeath.h"

#include "actors/CoreDamageTypes.h"
#include "actors/DamageCategory.h"
#include "actors/HealthHaver.h"
#include "core/Vector2Extensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "world/breakables/MinorBreakableBreakStyle.h"

CLASS(SpawnShardsOnDeath, OnDeathBehavior, breakStyle, direction, minAngle, maxAngle, verticalSpeed, minMagnitude,
      maxMagnitude, shardClusters, heightOffGround);

void SpawnShardsOnDeath::HandleShardSpawns(Vector2 sourceVelocity, std::optional<Vector2> spawnPos) const {
    if (breakStyle != MinorBreakableBreakStyle::CUSTOM) spawnPos.reset();
    Vector2 place = spawnPos ? *spawnPos : specRigidbody()->GetUnitCenter(ColliderType::HitBox);
    ShardsModule::HandleShardSpawns(place, sourceVelocity, sprite());
}

// Throws shards when its object is hurt or ends.
class SpawnShardsArbitrarily : public OrvikBehaviour {
public:
    MinorBreakableBreakStyle breakStyle{};
    std::vector<Ref<ShardCluster>> shardClusters;
    float heightOffGround = 0.1f;
    // With both flags off nothing is thrown. The one for damage is read at the start, so a later
    // change has no effect.
    bool TriggerOnDestroy = false;
    bool TriggerOnDamaged = false;

    void WhenStarted() override {
        if (TriggerOnDamaged) healthHaver()->OnDamaged.Add<&SpawnShardsArbitrarily::HandleDamaged>(this);
    }

    void WhenDestroyed() override {
        // Comes before the base class ends, since the throw still reads the body, the sprite and
        // the transform.
        if (TriggerOnDestroy) Throw({});
        OrvikBehaviour::WhenDestroyed();
    }

private:
    void HandleDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2 direction) {
        // Only the direction counts, not the strength: (3, 4) becomes (0.6, 0.8).
        Throw(direction.Normalized());
    }

    void Throw(Vector2 velocity) const {
        using Style = MinorBreakableBreakStyle;
        // Without a velocity there is no direction to follow, so a destruction bursts even if the
        // style is CUSTOM.
        Style style = velocity == Vector2() ? Style::BURST : breakStyle;
        if (style == Style::CUSTOM) return;
        Vector2 place = specRigidbody() ? specRigidbody()->GetUnitCenter(ColliderType::HitBox)
                        : sprite()      ? sprite()->WorldCenter()
                                        : Vector2(transform()->Position());
        ShardsModule{.breakStyle = style, .shardClusters = shardClusters, .heightOffGround = heightOffGround}
            .HandleShardSpawns(ToVector3ZisY(place), velocity, sprite());
    }
};
CLASS(SpawnShardsArbitrarily, OrvikBehaviour, breakStyle, shardClusters, heightOffGround, TriggerOnDestroy,
      TriggerOnDamaged);
