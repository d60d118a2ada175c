/*
 * Produces what comes out of a breaking object: shards, a stain, a coin, particles, and by chance
 * a blank or a fairy. HandleShardSpawns runs loot, shards and stain in that order, and turns the
 * impact velocity and the break style into a spread that SpawnShards hands to the clusters. The
 * other steps stand alone and return early when their conditions do not hold. Floor and
 * FloorSettings give them the current floor, or null where there is none.
 */
#include "actors/AIActor.h"
#include "bosses/enemies/PotFairyEngageDoer.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/math/Random.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/breakables/ShardCluster.h"
#include "world/breakables/SurfaceDecorator.h"
#include "world/debris/DebrisObject.h"

// What flies, drops and comes out when a small thing breaks.

static const Dungeon* Floor() { return GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr; }
static const SharedDungeonSettings* FloorSettings() { return Floor() ? Floor()->sharedSettingsPrefab.Get() : nullptr; }

void MinorBreakable::HandleShardSpawns(Vector2 sourceVelocity) {
    SpawnLoot();
    float speed = sourceVelocity.Magnitude();
    // Without a velocity there is no direction to throw in and the speeds of CONE and JET would be
    // zero, so every style, CUSTOM included, becomes BURST.
    switch (sourceVelocity == Vector2() ? BreakStyle::BURST : breakStyle) {
        // An impact at speed 4 throws shards at speeds from 2 to 6, up to 45 degrees to either
        // side.
        case BreakStyle::CONE: SpawnShards(sourceVelocity, -45, 45, 1.5f, speed * 0.5f, speed * 1.5f); break;
        case BreakStyle::BURST: SpawnShards(Vector2::Right(), -180, 180, 1.5f, 1, 2); break;
        case BreakStyle::JET: SpawnShards(sourceVelocity, -15, 15, 1.5f, speed * 0.5f, speed * 1.5f); break;
        case BreakStyle::WALL_DOWNWARD_BURST: SpawnShards(Vector2::Down(), -30, 30, 0, 0.25f, 0.75f); break;
        case BreakStyle::CUSTOM: break;
    }
    SpawnStain();
}

void MinorBreakable::SpawnShards(Vector2 direction, float minAngle, float maxAngle, float verticalSpeed,
                                 float minMagnitude, float maxMagnitude) {
    // At this setting the additional effect at the end is left out as well as the shards.
    if (GameManager::Options()->m_debrisQuantity == GameOptionsGenericHighMedLowOption::VERY_LOW) return;
    if (!sprite()) return Log::Error("trying to spawn shards on a object with no transform or sprite");
    Vector3 origin = ToVector3ZisY(sprite()->WorldCenter()) + Vector3(ShardSpawnOffset);
    ShardThrow shards{.origin = origin,
                      .direction = direction,
                      .minAngle = minAngle,
                      .maxAngle = maxAngle,
                      .verticalSpeed = verticalSpeed,
                      .minMagnitude = minMagnitude,
                      .maxMagnitude = maxMagnitude,
                      .startingHeight = AdditionalSpawnedObjectHeight + heightOffGround,
                      .source = sprite()};
    if (!shardClusters.empty()) {
        // The random start varies the angles from one break to the next. Each cluster then goes on
        // from the index the last one returned, so their shards do not repeat the same angles.
        int angleIndex = Random::Range(0, 10);
        for (const ShardCluster* cluster : shardClusters) angleIndex = cluster->SpawnShards(shards, angleIndex);
    }
    if (AdditionalVFXObject) SpawnManager::SpawnVFX(AdditionalVFXObject, origin);
}

void MinorBreakable::SpawnStain() {
    constexpr float kHeight = 0.1f, kFloorHeight = -1;
    GameObject* decal = stainObject ? SpawnManager::SpawnDecal(stainObject) : nullptr;
    if (!decal || !sprite()) return;
    auto* stain = decal->GetComponent<spkSprite>();
    stain->PlaceAtPositionByAnchor(sprite()->WorldCenter(), spkBaseSprite::Anchor::MiddleCenter);
    stain->HeightOffGround = kHeight;
    // With no surface to lie on, or one already knocked over, the stain goes below things on the
    // floor. Otherwise it is attached to the surface's sprite and sorted with it.
    if (!parentSurface || parentSurface->IsDestabilized()) {
        stain->HeightOffGround = kFloorHeight;
        return stain->UpdateZDepth();
    }
    parentSurface->sprite()->AttachRenderer(stain);
    parentSurface->sprite()->UpdateZDepth();
    if (MajorBreakable* table = parentSurface->majorBreakable()) table->AttachDestructibleVFX(decal);
}

void MinorBreakable::SpawnLoot() {
    // The draw must be below chanceToRain, so a chance of 0 never gives a coin. The settings are
    // checked here because they are used without a check below.
    if (!dropCoins || Random::Value() >= chanceToRain || !FloorSettings() || !SpawnManager::HasInstance()) return;
    // What falls from a table on a new floor does so again whenever the run goes on there.
    if (Dungeon::IsGenerating || GameManager::Instance()->IsLoadingLevel()) return;
    GameObject* coin = FloorSettings()->currencyDropSettings.bronzeCoinPrefab();
    if (!coin) return;
    Vector3 place = ToVector3ZUp(BodyCenter(), transform()->Position().z);
    auto* debris = GetOrAddComponent<DebrisObject>(SpawnManager::SpawnDebris(coin, place));
    debris->shouldUseSRBMotion = true;
    debris->angularVelocity = 0;
    debris->Priority = EphemeralObjectEphemeralPriority::Critical;
    debris->canRotate = false;
    debris->Trigger({0, 2, 4}, 0.05f, 1);
}

void MinorBreakable::HandleParticulates(Vector2 velocity) {
    if (!hasParticulates) return;
    int count = Random::Range(MinParticlesOnBurst, MaxParticlesOnBurst);
    // The sprite's rectangle is the region the particles start from, so hasParticulates needs a
    // sprite.
    Vector3 min = sprite()->WorldBottomLeft(), max = sprite()->WorldTopRight();
    // RANDOM sends the particles along the impact velocity; any other style spreads them radially
    // and ignores it.
    if (EmitStyle == GlobalSparksDoerEmitRegionStyle::RANDOM)
        GlobalSparksDoer::DoRandomParticleBurst(count, min, max, velocity.Normalized() * ParticleMagnitude, 45,
                                                ParticleMagnitudeVariance, ParticleSize, ParticleLifespan,
                                                ParticleColor, ParticleType);
    else
        GlobalSparksDoer::DoRadialParticleBurst(count, min, max, 30, ParticleMagnitude, ParticleMagnitudeVariance,
                                                ParticleSize, ParticleLifespan, ParticleColor, ParticleType);
}

void MinorBreakable::HandleSynergies() {
    int count = 0;
    // SurfaceDecorator sets IgnoredForPotShotsModifier on the breakables it places, so those never
    // set off a blank.
    if (IgnoredForPotShotsModifier || OnlyBrokenByCode || !GameManager::HasInstance()) return;
    if (!PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType::MINOR_BLANKABLES, count)) return;
    // The call above fills in count, and each one adds a percent: a count of 5 passes for draws
    // below 0.05.
    if (Random::Value() >= static_cast<float>(count) * 0.01f) return;
    Vector2 center = sprite() ? sprite()->WorldCenter() : Vector2(transform()->Position());
    if (PlayerController* player = GameManager::Instance()->BestActivePlayer())
        player->ForceBlank(25, 0.5f, false, true, center, false);
}

// What leaned against it falls, on some floors towards the viewer.
void MinorBreakable::DestabilizeAttachedObjects() {
    // The flag is set before the loop, so a second call, even one made from within Trigger, throws
    // nothing again.
    if (std::exchange(m_doneAdditionalDestabilize, true)) return;
    bool fallsDown = Floor() && Floor()->tileIndices.tilesetId == GlobalDungeonDataValidTilesets::FINALVREL;
    for (DebrisObject* other : AdditionalDestabilizedObjects) {
        if (!other) continue;
        // Moved out from under its old parent, so that it is not destroyed along with it.
        other->transform()->SetParent(SpawnManager::Instance()->Debris);
        Vector2 along = Random::InsideUnitCircle();
        // Only the sign of y is forced: (0.3, 0.6) becomes (0.3, -0.6), and a direction that
        // already points down stays as it is.
        if (fallsDown) along.y = -std::abs(along.y);
        // The factor scales the lift too, which ends up between 1.25 and 2.
        other->Trigger(Vector3(along.x, along.y, 0.5f) * Random::Range(2.5f, 4.0f), 0.5f, 1);
    }
}

void MinorBreakable::SpawnFairy() {
    const SharedDungeonSettings* settings = FloorSettings();
    // Settings that are not null also prove that there is a floor, which the use of Floor()->data
    // below relies on.
    if (!settings || !settings->RandomShouldSpawnPotFairy()) return;
    PotFairyEngageDoer::InstantSpawn = true;
    IntVector2 cell = ToIntVector2(BodyCenter());
    AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(settings->PotFairyGuid), cell,
                   Floor()->data->GetAbsoluteRoomFromPosition(cell), true);
}
