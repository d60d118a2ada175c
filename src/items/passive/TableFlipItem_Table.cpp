// What becomes of the table itself.
#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/guns/VolleyUtility.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/loot/LootEngine.h"
#include "items/passive/TableFlipItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/ResourceCache.h"
#include "world/breakables/FlippableCover.h"
#include "world/pasts/HeatIndicatorController.h"

using Direction = DungeonDataDirection;

// Gives the flip direction as a vector of length 1, so callers can scale it into a distance: an
// eastward flip times 2 is a step of two units to the east.
static Vector2 FlipVector(const FlippableCover& table) {
    return DungeonData::GetIntVector2FromDirection(table.DirectionFlipped()).ToVector2().Normalized();
}

// Falls back to the transform's position when there is no sprite, so the result may then be the
// object's origin rather than its visual middle.
static Vector2 CenterOf(const FlippableCover& table) {
    return table.sprite() ? table.sprite()->WorldCenter() : Vector2(table.transform()->Position());
}

// The three outcomes are tested independently, so one flip can pay, launch the table and set off
// the others. The chance uses a strict comparison, so a chance of 0 pays nothing. The room is
// tested here because HandleTableFlocking uses it without a test of its own.
void TableFlipItem::DoEffectCompleted(FlippableCover* table) {
    if (TableGivesCurrency && Random::Value() < ChanceToGiveCurrency) HandleMoneyEffect(*table);
    if (TableBecomesProjectile) HandleProjectileEffect(table);
    if (TableFlocking && m_owner->CurrentRoom()) HandleTableFlocking(*table);
}

// --- Volley ---

Routine TableFlipItem::HandleDelayedEffect(Ref<FlippableCover> table) {
    constexpr float kDelay = 0.25f;
    co_await Seconds(kDelay);
    // Both are tested after the wait, not before it, since the table or the owner may be gone a
    // quarter of a second later.
    if (table && m_owner) HandleTableVolley(*table);
}

void TableFlipItem::HandleTableVolley(const FlippableCover& table) {
    const ProjectileVolleyData* volley = Volley;
    float offset = 1;
    // The two lists are matched by index, and the shorter one sets the end, so an entry without a
    // partner is ignored. The loop doesn't stop at a match: with several active synergies the last
    // in the list wins.
    for (size_t i = 0; i < std::min(VolleyOverrideSynergies.size(), VolleyOverrides.size()); ++i)
        if (m_owner->HasActiveBonusSynergy(VolleyOverrideSynergies[i])) {
            volley = VolleyOverrides[i];
            offset = 2;
        }
    Vector2 direction = FlipVector(table);
    // The volley starts ahead of the center, in the direction of the flip. For a table centered at
    // (10, 5) and flipped east that is (11, 5), or (12, 5) when a synergy has replaced the volley.
    VolleyUtility::FireVolley(volley, CenterOf(table) + direction * offset, direction, m_owner);
}

// --- Heat ---

void TableFlipItem::HandleHeatEffects(FlippableCover* table) {
    // Filled in by the call below and not used further; only the yes or no matters here.
    int count = 0;
    bool hasSynergy = PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType::HIDDEN_TECH_FLARE, count);
    // Radius and effect are chosen once, at the start, so a synergy gained or lost during the burn
    // doesn't change it.
    table->StartRoutine(BurnEnemies(table, hasSynergy ? TableHeatSynergyRadius : TableHeatRadius,
                                    hasSynergy ? TableHeatSynergyEffect : TableHeatEffect, TableHeatDuration));
}

FreeRoutine TableFlipItem::BurnEnemies(Ref<FlippableCover> table, float radius, Ref<GameActorFireEffect> fire,
                                       float duration) {
    // Center and room are read before the first wait, so the burning itself works from these
    // copies and doesn't ask the table again.
    const Vector2 center = CenterOf(*table);
    const Ref<RoomHandler> room = GetAbsoluteRoom(table->transform()->Position());
    Ref<HeatIndicatorController> ring;
    // A table that already has an indicator gets no second one. The local reference then stays
    // empty, and the indicator is left to whoever made it.
    if (!table->gameObject()->GetComponentInChildren<HeatIndicatorController>()) {
        GameObject* prefab = ResourceCache::Acquire("Global VFX/HeatIndicator");
        ring = GameObject::Instantiate(prefab, center, {}, table->transform())->GetComponent<HeatIndicatorController>();
        ring->CurrentRadius = radius;
    }
    co_await Over(duration, [&] {
        // Without a room nobody is burned, but the indicator still stays for the full duration.
        // Enemies are looked up anew on each call, so one who comes near later is caught too.
        if (room)
            room->ApplyActionToNearbyEnemies(center, radius, [&](AIActor* enemy, float) { enemy->ApplyEffect(fire); });
    });
    // Ends only the indicator made by this call. It is tested again because it may have gone
    // during the wait.
    if (ring) ring->EndEffect();
}

// --- Coins ---

void TableFlipItem::HandleMoneyEffect(const FlippableCover& table) {
    if (m_owner->IsRemotePlayer()) return;  // his coins lie where he plays
    LootEngine::SpawnCurrency(table.specRigidbody()->UnitCenter(), Random::Range(CurrencyToGiveMin, CurrencyToGiveMax));
}

// --- Flight ---

static void ShowExhaust(const FlippableCover& table) {
    // Stays zero for a flip to the north. The sideways cases shift the exhaust half a unit against
    // the flip, so it comes out behind the table: flipped east, it sits 0.5 to the west.
    Vector3 offset;
    if (table.DirectionFlipped() == Direction::EAST) offset = {-0.5f, 0.25f, 0};
    if (table.DirectionFlipped() == Direction::SOUTH) offset = {0, 0.5f, 1};
    if (table.DirectionFlipped() == Direction::WEST) offset = {0.5f, 0.25f, 0};
    SpeculativeRigidbody* body = table.specRigidbody();
    // The effect becomes a child of the body, so it travels with the table. Its angle comes from
    // the flip vector: east (1, 0) gives 0 degrees, north (0, 1) gives 90.
    GameObject::Instantiate(ResourceCache::Acquire("Global VFX/VFX_Table_Exhaust"), body->UnitCenter() + offset,
                            Quaternion::AroundZ(OrvikMathCollege::Atan2Degrees(FlipVector(table))), body->transform());
}

// Turns the table's own object into a projectile by adding components to it, instead of spawning a
// separate shot. The numbers are filled in first, then the projectile is started by hand, and only
// then sent off.
void TableFlipItem::HandleProjectileEffect(FlippableCover* table) {
    constexpr float kRange = 1000, kSpeed = 20, kForce = 50;
    constexpr int kHitHealth = 20;
    ShowExhaust(*table);
    GameObject* object = table->specRigidbody()->gameObject();
    auto* flying = object->AddComponent<Projectile>();
    table->specRigidbody()->RegenerateCache();
    flying->SetShooter(m_owner->specRigidbody());
    flying->SetOwner(m_owner);
    // This is the damage of the hit alone; the explosion added below brings its own data.
    flying->baseData.damage = DirectHitBonusDamage;
    flying->baseData.range = kRange;
    flying->baseData.speed = kSpeed;
    flying->baseData.force = kForce;
    flying->baseData.UsesCustomAccelerationCurve = true;
    flying->baseData.AccelerationCurve = CustomAccelerationCurve;
    flying->baseData.CustomAccelerationCurveDuration = CustomAccelerationCurveDuration;
    flying->shouldRotate = flying->collidesWithPlayer = false;
    flying->WhenStarted();
    flying->SendInDirection(FlipVector(*table), true);
    flying->collidesWithProjectiles = true;
    flying->projectileHitHealth = kHitHealth;
    // Has to follow the change to collidesWithProjectiles, or the mask would still be the one from
    // before it.
    flying->UpdateCollisionMask();
    // The table itself is told when the projectile is destroyed, so what happens at the end of the
    // flight is decided in FlippableCover.
    flying->OnDestruction.Add<&FlippableCover::HandleFlightEnded>(table);

    object->AddComponent<ExplosiveModifier>()->explosionData = ProjectileExplosionData;
    table->PreventPitFalls = true;
    if (m_owner->HasActiveBonusSynergy(CustomSynergyType::ROCKET_POWERED_TABLES)) SteerAndBounce(flying);
}

// Expects a projectile that is already set up and under way. The homing modifier is handed its
// projectile explicitly, and the four bounces are limited to tiles.
void TableFlipItem::SteerAndBounce(Projectile* flying) {
    constexpr float kRadius = 20, kTurn = 720;
    constexpr int kBounces = 4;
    auto* homing = flying->gameObject()->AddComponent<HomingModifier>();
    homing->AssignProjectile(flying);
    homing->HomingRadius = kRadius;
    homing->AngularVelocity = kTurn;
    auto* bouncer = flying->gameObject()->AddComponent<BounceProjModifier>();
    bouncer->numberOfBounces = kBounces;
    bouncer->onlyBounceOffTiles = true;
}

// --- The other tables ---

static std::optional<Direction> Follow(Direction leader, FlippableCover::FlipStyle style) {
    using enum Direction;
    // A table that can't flip the leader's way picks one of its own two ways at even odds. If the
    // leader goes east, one that only flips up or down goes north or south; if the leader goes
    // north, it goes north too.
    bool isSideways = leader == EAST || leader == WEST;
    auto either = [](Direction a, Direction b) { return Random::Value() > 0.5f ? a : b; };
    switch (style) {
        // An empty result tells the caller to leave this table standing.
        case FlippableCover::FlipStyle::NO_FLIPS: return {};
        case FlippableCover::FlipStyle::ONLY_FLIPS_UP_DOWN: return isSideways ? either(NORTH, SOUTH) : leader;
        case FlippableCover::FlipStyle::ONLY_FLIPS_LEFT_RIGHT: return isSideways ? leader : either(EAST, WEST);
        default: return leader;
    }
}

void TableFlipItem::HandleTableFlocking(const FlippableCover& table) {
    const RoomHandler* room = m_owner->CurrentRoom();
    // Works on a copy of the list, since flipping a table may change what is registered in the
    // room. For the same reason each entry is checked against the room again when its turn comes.
    for (const auto& thing : std::vector(room->GetRoomInteractables())) {
        auto* other = thing && room->IsRegistered(thing) ? dynamic_cast<FlippableCover*>(thing.Get()) : nullptr;
        // Passing over flipped tables keeps those that already lie on their side from being
        // flipped again.
        if (!other || other->IsFlipped() || other->IsGilded()) continue;
        std::optional<Direction> direction = Follow(table.DirectionFlipped(), other->flipStyle);
        if (!direction) continue;
        // Set before the flip, so that the owner already counts as the flipper when it begins.
        other->ForceSetFlipper(m_owner);
        other->Flip(*direction);
    }
}
