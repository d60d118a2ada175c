/*
 * Handles a gun while it leaves, lies outside or enters a player's hands, and carries its state
 * between copies. A throw or a drop parents the gun to a spawned projectile, which turns into
 * debris that can be picked up; Pickup then hands the gun to the inventory and destroys the world
 * object. m_owner links these stages: throwing and dropping clear it, and the distance check and
 * the map icon refuse a gun that still has one. m_isThrown and m_thrownOnGround tell a flying gun
 * from one at rest. Timed shot boosts, objects placed on reload and the position of active beams
 * are handled here too.
 */
#include <ranges>

#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/KnockbackDoer.h"
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInterfaces.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/modifiers/OnGunDamagedModifier.h"
#include "combat/modifiers/ShootProjectileOnGunfireDoer.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/Rules.h"
#include "core/Vector2Extensions.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/core/Value.h"
#include "engine/gfx/TrailRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "items/pickups/SharedPickups.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TrackedStats.h"
#include "world/SpawnManager.h"
#include "world/breakables/BreakableShieldController.h"
#include "world/breakables/MajorBreakable.h"
#include "world/debris/DebrisFootprint.h"

// ThrowGun and DropGun both spawn this projectile, so a change to it affects dropped guns as well
// as thrown ones.
constexpr const char* kThrownGun = "ThrownGunProjectile";

// Needs the component to report both broken and kept; a gun without the component counts as
// unbroken.
bool Gun::IsBroken() const {
    const auto* damage = GetComponent<OnGunDamagedModifier>();
    return damage && damage->Broken() && damage->IsKept();
}

// Goes through the owner's AIShooter, so nothing happens for a gun with no owner or an owner
// without that component.
void Gun::LeaveEnemy() {
    AIShooter* shooter = m_owner ? m_owner->aiShooter() : nullptr;
    if (shooter && shooter->Inventory()) shooter->Inventory()->RemoveGunFromInventory(this);
}

// --- Ready to be thrown ---

void Gun::PrepGunForThrow() {
    PlayerController* player = OwningPlayer();
    if (!m_isPreppedForThrow && player) {
        m_isPreppedForThrow = true;
        // Starting below zero keeps IsPreppedForThrow false until the timer has climbed by more
        // than 0.3, although the flag is already set.
        m_prepThrowTime = -0.3f;
        // The flag changes before these two calls, so whatever they read from it is already the
        // new state.
        HandleSpriteFlip(GetSprite()->FlipY());
        player->ProcessHandAttachment();
    }
    HeldSound::Begin(this, "Play_BOSS_doormimic_turn_01");
}

// With no preparation under way this only posts the stop sound, so callers need not check first.
void Gun::UnprepGunForThrow() {
    if (m_isPreppedForThrow) {
        m_isPreppedForThrow = false;
        m_prepThrowTime = -0.3f;
        HandleSpriteFlip(GetSprite()->FlipY());
        if (PlayerController* player = OwningPlayer()) player->ProcessHandAttachment();
    }
    Audio::Post("Stop_BOSS_doormimic_turn_01", gameObject());
}

bool Gun::IsPreppedForThrow() const { return m_isPreppedForThrow && m_prepThrowTime > 0; }

// At the muzzle's height, where the picture ends.
Vector3 Gun::ThrowPoint() {
    Vector3 point = barrelOffset->LocalPosition();
    // The barrel's local position is relative to its parent, so the sprite's edge must be
    // converted into that same space before its x can replace the barrel's. With the barrel at
    // (0.8, 0.3) and the edge at x 1.2 in that space, the result is (1.2, 0.3).
    Transform* frame = barrelOffset->Parent() ? barrelOffset->Parent() : transform();
    point.x = frame->InverseTransformPoint(GetSprite()->WorldTopRight()).x;
    return point;
}

// Returns the negated throw point, the offset that brings that point to the origin: (1.2, 0.3)
// gives (-1.2, -0.3). It moves the marker transform if there is one but leaves creating it to
// ThrowPrepTransform.
Vector3 Gun::ThrowPrepPosition() {
    if (m_throwPrepTransform) m_throwPrepTransform->SetLocalPosition(ThrowPoint());
    return -ThrowPoint();
}

// Looks in the cached pointer first, then for a child of that name, and creates one only when both
// fail. The position is set again on every call because the throw point follows the sprite's
// current edge.
Transform* Gun::ThrowPrepTransform() {
    if (!m_throwPrepTransform) m_throwPrepTransform = transform()->Find("throw point");
    if (!m_throwPrepTransform) m_throwPrepTransform = GameObject::Create("throw point", transform())->transform();
    m_throwPrepTransform->SetLocalPosition(ThrowPoint());
    return m_throwPrepTransform;
}

bool Gun::ThrowIfReady() {
    PlayerController* player = OwningPlayer();
    // A timer exactly at kPrepTime is enough to throw. On false nothing has changed, so the gun
    // stays in the inventory and remains prepped.
    if (m_prepThrowTime < kPrepTime || !player) return false;
    player->inventory->RemoveGunFromInventory(this);
    UnprepGunForThrow();  // who has another gun has changed to it, which does so, too
    SharedPickups::TellThrown(this, player);
    ThrowGun();
    return true;
}

// --- Out of the hands ---

void Gun::CarryInProjectile(Projectile* projectile) {
    // Shared by ThrowGun and DropGun: the gun becomes a child of the projectile and moves with it
    // from here on.
    LastProjectile = projectile;
    // Lets the end of the flight leave debris with the gun on it. DropGun replaces this mode
    // later, once it has made the debris itself.
    projectile->DestroyMode = Projectile::ProjectileDestroyMode::BecomeDebris;
    projectile->specRigidbody()->SPKSprite = GetSprite();
    transform()->SetParent(projectile->transform());
    // With no rotation of its own the gun takes on the projectile's.
    transform()->SetLocalRotation({});
    m_isPreppedForThrow = false;
}

void Gun::ThrowGun() {
    m_isThrown = true;
    m_thrownOnGround = false;
    gameObject()->SetActive(true);
    Audio::Post("Play_OBJ_item_throw_01", gameObject());
    Vector3 point = ThrowPoint();
    // Takes the height of the throw point but x 0, so the projectile starts level with the muzzle
    // yet back at the gun's own origin, not at its tip.
    Vector3 start = transform()->TransformPoint({0, point.y, point.z});
    Vector2 direction = m_localAimPoint - Vector2(start);
    GameObject* object = SpawnManager::SpawnProjectile(kThrownGun, start, Quaternion::Euler(0, 0, ToAngle(direction)));
    Projectile* projectile = object->GetComponent<Projectile>();
    SpeculativeRigidbody* body = projectile->specRigidbody();
    projectile->SetShooter(m_owner ? m_owner->specRigidbody() : nullptr);
    projectile->baseData.damage *= OwnerStat(PlayerStatsStatType::ThrownGunDamage);
    // Lets a player catch the gun in flight; OnTrigger decides whether the touch becomes a pickup.
    body->OnTriggerCollision.Add<&Gun::OnTrigger>(this);

    GetSprite()->SetScale(Vector3::One() * 1.0f);
    CarryInProjectile(projectile);
    // Centres the picture on the projectile, so that it spins about its middle and the box
    // measured below fits around it.
    GetSprite()->PlaceAtLocalPositionByAnchor({}, spkBaseSpriteAnchor::MiddleCenter);
    // Extents are half sizes in units, and a unit is 16 pixels. Extents of (0.75, 0.25) give an
    // offset of (-12, -4) and a size of 24 by 8, a box centred on the projectile.
    Vector3 extents = GetSprite()->GetBounds().extents;
    PixelCollider* box = body->PrimaryPixelCollider();
    box->ColliderGenerationMode = PixelColliderGeneration::Manual;
    box->ManualOffsetX = -Mathf::RoundToInt(extents.x * 16);
    box->ManualOffsetY = -Mathf::RoundToInt(extents.y * 16);
    box->ManualWidth = Mathf::RoundToInt(extents.x * 32);
    box->ManualHeight = Mathf::RoundToInt(extents.y * 32);
    body->UpdateCollidersOnRotation = body->UpdateCollidersOnScale = true;

    projectile->Reawaken();
    projectile->SetOwner(m_owner);
    projectile->WhenStarted();  // before what it would change is set
    projectile->SendInDirection(direction, true, false);
    projectile->OnBecameDebris.Add<&Gun::HandleThrownGunBecameDebris>(this);
    projectile->OnBecameDebrisGrounded.Add<&Gun::HandleThrownGunGrounded>(this);
    // Spins one way when thrown to the right and the other way when thrown to the left or straight
    // up or down, where x is 0.
    projectile->angularVelocity = direction.x > 0 ? -1080 : 1080;
    LieAbout();
    // Comes after the manual box has been filled in, so that the colliders are rebuilt from the
    // new numbers.
    body->ForceRegenerate();
    if (PlayerController* player = OwningPlayer()) player->DoPostProcessThrownGun(projectile);
    // Cleared last, because the shooter, the damage stat, the projectile's owner and the player's
    // post-processing above all read it.
    m_owner = nullptr;
}

void Gun::HandleThrownGunBecameDebris(DebrisObject* debris) {
    PlaceShotPoints(false);
    if (!debris) return;
    // The ground point lies below the picture by the debris's height: a centre at (10, 6) with a
    // height of 1.5 gives (10, 4.5). The debris must reinitialize its position afterwards, or it
    // would keep working from the place before the move.
    MoveOverGround(*debris->transform(), GetSprite()->WorldCenter() - Vector2(0, debris->UnadjustedDebrisPosition().z));
    debris->ForceReinitializePosition();
    if (auto* trail = debris->gameObject()->GetComponentInChildren<TrailRenderer>()) GameObject::Destroy(trail);
    debris->FlagAsPickup();
    debris->Priority = EphemeralObjectEphemeralPriority::Critical;
    // Once it is debris, shots and enemy hit boxes should no longer collide with it.
    if (SpeculativeRigidbody* body = debris->specRigidbody())
        body->AddCollisionLayerIgnoreOverride(
            CollisionMask::LayerToMask(CollisionLayer::Projectile, CollisionLayer::EnemyHitBox));
}

void Gun::HandleThrownGunGrounded(DebrisObject* debris) {
    if (debris) {
        debris->OnGrounded.Remove<&Gun::HandleThrownGunGrounded>(this);
        debris->inertialMass = 10;
    }
    PlaceShotPoints(false);
    ShowBlackOutline();
    // GetDistanceToPoint treats a thrown gun as flying, and so out of reach, until this is set.
    m_thrownOnGround = true;
}

// Throws at once, without the preparation time that ThrowIfReady demands and without its call to
// TellThrown.
void Gun::ThrowGunForNet() {
    if (PlayerController* player = OwningPlayer()) player->inventory->RemoveGunFromInventory(this);
    ThrowGun();
}

DebrisObject* Gun::DropGun(float dropHeight) {
    // Both are set together because a drop has no flight to wait for.
    m_isThrown = m_thrownOnGround = true;
    gameObject()->SetActive(true);
    // The gun is ownerless from here on, but the old owner is kept locally because MoveOntoGrate
    // needs its position below.
    const Ref<GameActor> owner = std::exchange(m_owner, nullptr);
    Vector3 start = m_localAttachPoint ? m_localAttachPoint->Position() : transform()->Position();
    Projectile* projectile = SpawnManager::SpawnProjectile(kThrownGun, start, {})->GetComponent<Projectile>();
    projectile->SetShooter(nullptr);
    projectile->shouldRotate = false;
    if (auto* trail = projectile->gameObject()->GetComponentInChildren<TrailRenderer>()) GameObject::Destroy(trail);
    CarryInProjectile(projectile);
    // Unflipped before anything is measured, since the attach point and the sprite's centre are
    // read next.
    if (GetSprite()->FlipY()) HandleSpriteFlip(false);
    // Puts the attach point on the projectile's origin: an attach point at (0.25, 0.1) places the
    // gun at (-0.25, -0.1).
    transform()->SetLocalPosition(m_localAttachPoint ? -m_localAttachPoint->LocalPosition() : Vector3());
    // A negative ID means there is no default sprite to return to. The animator stops first so
    // that it doesn't replace the sprite set here.
    if (m_defaultSpriteID >= 0) {
        if (spriteAnimator()) spriteAnimator()->StopAndResetFrame();
        GetSprite()->SetSpriteId(m_defaultSpriteID);
    }
    LieAbout();
    // The spot on the floor beneath the picture, dropHeight lower than its centre.
    const Vector2 place = GetSprite()->WorldCenter() - Vector2(0, dropHeight);
    MoveOverGround(*projectile->transform(), place);
    if (owner) MoveOntoGrate(*projectile->transform(), place, owner->specRigidbody()->UnitCenter());
    projectile->Reawaken();
    DebrisObject* debris = projectile->BecomeDebris({}, dropHeight);
    debris->Priority = EphemeralObjectEphemeralPriority::Critical;
    debris->FlagAsPickup();
    debris->canRotate = false;
    debris->inertialMass = 10;
    // The debris already exists, so the mode set in CarryInProjectile is replaced before
    // destruction; otherwise ending the projectile would ask for debris a second time.
    projectile->DestroyMode = Projectile::ProjectileDestroyMode::DestroyComponent;
    projectile->ForceDestruction();
    ShowBlackOutline();
    GetSprite()->ForceRotationRebuild();
    if (spriteAnimator()) PlayIdleAnimation();
    OnDropped();
    // Has to follow the clearing of m_owner, as an owned gun gets no icon.
    RegisterMinimapIcon();
    return debris;
}

DebrisObject* Gun::DropInstance(PlayerController* player) {
    Vector2 center = player->sprite()->WorldCenter();
    return LootEngine::SpawnItem(gameObject(), center, Vector2(player->unadjustedAimPoint) - center, 4, true, false,
                                 true);
}

// --- On the map ---

void Gun::RegisterMinimapIcon() {
    constexpr float kLowestPositionOnMap = -300;
    Vector3 position = transform()->Position();
    // An existing icon also ends the call, so registering twice doesn't leave two icons.
    if (position.y < kLowestPositionOnMap || m_owner || m_instanceMinimapIcon || !FloorMap::HasInstance()) return;
    GameObject* icon = OrvikResources::Load("Global Prefabs/Minimap_Gun_Icon");
    if (!icon) return;
    // Rounds down rather than towards zero, so x -0.5 falls in cell -1 and not in cell 0. The room
    // is remembered because the icon must be deregistered from the same one, wherever the gun is
    // by then.
    m_minimapIconRoom = GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(
        {Mathf::FloorToInt(position.x), Mathf::FloorToInt(position.y)});
    m_instanceMinimapIcon = FloorMap::Instance()->RegisterRoomIcon(m_minimapIconRoom, icon);
}

void Gun::GetRidOfMinimapIcon() {
    if (!m_instanceMinimapIcon) return;
    if (FloorMap::HasInstance()) FloorMap::Instance()->DeregisterRoomIcon(m_minimapIconRoom, m_instanceMinimapIcon);
    // Cleared even when the map is already gone, so that a later registration isn't turned away.
    m_instanceMinimapIcon = nullptr;
}

// --- Into the hands ---

bool Gun::IsHeldBySomebody() const {
    // Recognises a holder purely by the name of the parent transform, so renaming that attach
    // point would make held guns look free.
    return transform()->Parent() && transform()->Parent()->Name() == "GunAttachPoint";
}

void Gun::Pickup(PlayerController* player) {
    if (GameNetPortal::IsMultiplayerMode() && IsHeldBySomebody()) return Log::Message("我已经在别人手上了！");
    CeaseToLieAbout();
    if (GameManager::Instance()->InTutorial) GameManager::BroadcastRoomTalkDoerFsmEvent("playerAcquiredGun");
    m_isThrown = m_isBeingEyedByRat = false;
    OnSharedPickup();
    // The exchange returns the old value, so the player's flag is set only the first time this gun
    // is acquired.
    if (!std::exchange(HasEverBeenAcquiredByPlayer, true)) player->HasReceivedNewGunThisFloor = true;
    // A gun that should not exist skips the statistics, the effects and the inventory, but is
    // still destroyed below.
    if (!ShouldBeDestroyedOnExistence()) {
        if (GameStatsManager::HasInstance())
            GameStatsManager::Instance()->RegisterStatChange(TrackedStats::GUNS_PICKED_UP, 1);
        if (!PileOfDarkSoulsPickup::IsPileOfDarkSoulsPickup)
            player->PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_Ammo_Sparkles_001"), {});
        HandleEncounterable(player);
        GetRidOfMinimapIcon();
        if (GameManager::AUDIO_ENABLED) Audio::Post("Play_OBJ_weapon_pickup_01", gameObject());
        // Such a character gets a random gun in exchange; this one is never added to the
        // inventory.
        if (player->CharacterUsesRandomGuns) {
            player->ChangeToRandomGun();
        } else {
            // The inventory returns the gun actually carried, which can be null, and the ammo
            // limit applies to that one. With 120 rounds and an adjusted maximum of 100 it keeps
            // 100; a maximum of zero or less leaves the ammo alone.
            Gun* carried = player->inventory->AddGunToInventory(this, true);
            if (carried && carried->AdjustedMaxAmmo() > 0)
                carried->ammo = std::min(carried->ammo, carried->AdjustedMaxAmmo());
        }
    }
    (transform()->Parent() ? transform()->Parent()->gameObject() : gameObject())->Destroy();
    SharedPickups::TellTaken(this);
}

float Gun::GetDistanceToPoint(Vector2 point) {
    // Ten times the usual out-of-reach value, so an inactive or owned gun ranks behind even those
    // that are being sold or are in flight.
    if (!gameObject()->IsActive() || m_owner) return 10 * kOutOfReach;
    bool isFlying = m_isThrown &&
                    (!m_thrownOnGround || (transform()->Parent() && transform()->Parent()->GetComponent<Projectile>()));
    if (IsBeingSold || !GetSprite() || isFlying) return kOutOfReach;
    Bounds bounds = GetSprite()->GetBounds();
    Quaternion rotation = transform()->Rotation();
    // The corner and the size are both turned with the gun, so the distance is to the rectangle as
    // it lies, not to an upright one.
    return OrvikMathCollege::DistToRectangle(point, transform()->Position() + rotation * bounds.Min(),
                                             rotation * bounds.Size());
}

void Gun::ShowBlackOutline() {
    // Removing the old outline first keeps repeated calls from stacking outlines.
    SpriteOutlineManager::RemoveOutlineFromSprite(GetSprite(), true);
    SpriteOutlineManager::AddOutlineToSprite(GetSprite(), Color::Black(), 0.1f, 0.05f);
    GetSprite()->UpdateZDepth();
}

void Gun::OnExitRange(PlayerController*) { ShowBlackOutline(); }

void Gun::Interact(PlayerController* interactor) {
    if (!gameObject()->IsActive()) return;
    if (DataCenterComponent::IsMultiplayerMode() && IsHeldBySomebody())
        return Log::Message("我这把枪已经被人拾取到身上了！！");
    if (GameStatsManager::HasInstance() && GameStatsManager::Instance()->IsRainbowRun()) {
        bool isInEntrance = interactor->CurrentRoom() == GameManager::Instance()->Dungeon()->data->Entrance;
        // In the entrance of a rainbow run one press could reach several guns in the same frame.
        // If frame 500 is already recorded, a further call in frame 500 stops here and takes
        // nothing.
        if (isInEntrance && s_lastRainbowPickupFrame == Time::FrameCount()) return;
        s_lastRainbowPickupFrame = Time::FrameCount();
    }
    SpriteOutlineManager::RemoveOutlineFromSprite(GetSprite());
    Pickup(interactor);
}

void Gun::OnTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    PlayerController* player = other->GetComponent<PlayerController>();
    // Touching the gun isn't enough: the player must also have the action press registered. Bodies
    // that aren't players are ignored.
    if (player && Presses::Of(*player).Has(InputControlType::Action1)) Pickup(player);
}

// Hands in the current ID and keeps whichever one comes back.
void Gun::Share(PlayerController*) { NetCustomObjectId = SharedPickups::Share(PickupObjectId, NetCustomObjectId); }

// --- From one copy to the next ---

void Gun::MidGameSerialize(std::vector<Value>& data) {
    int index = 0;
    if (UsesRechargeLikeActiveItem) {
        data.emplace_back(static_cast<double>(m_remainingActiveCooldownAmount));
        ++index;
    }
    if (procGunData)
        for (const float drawn :
             {static_cast<float>(maxAmmo - TapedAmmo()), static_cast<float>(damageModifier), m_gunCooldownModifier})
            data.emplace_back(static_cast<double>(drawn)), ++index;
    for (IGunInheritable* part : gameObject()->GetComponents<IGunInheritable>()) part->MidGameSerialize(data, index++);
}

void Gun::MidGameDeserialize(const std::vector<Value>& data) {
    int index = 0;
    if (UsesRechargeLikeActiveItem && !data.empty())
        m_remainingActiveCooldownAmount = static_cast<float>(data[index++].AsFloat());
    // If the list ends here or the slot holds none, the gun keeps the values it already has.
    if (procGunData && std::ssize(data) > index && !data[index].IsNone()) {
        maxAmmo = static_cast<int>(data[index++].AsFloat());
        damageModifier = static_cast<int>(data[index++].AsFloat());
        m_gunCooldownModifier = static_cast<float>(data[index++].AsFloat());
    }
    for (IGunInheritable* part : gameObject()->GetComponents<IGunInheritable>()) part->MidGameDeserialize(data, index);
}

void Gun::CopyStateFrom(Gun* other) {
    if (!other) return;
    AdditionalShootSoundsByModule = other->AdditionalShootSoundsByModule;
    if (other->UsesRechargeLikeActiveItem) m_remainingActiveCooldownAmount = other->m_remainingActiveCooldownAmount;
    // Ammo and drawn values are taken over only for a procGunData gun whose source had been picked
    // up; the sounds and cooldown above are copied regardless.
    if (!procGunData || !other->HasBeenPickedUp) return;  // what it is was drawn when it was found
    ammo = other->ammo;
    maxAmmo = other->maxAmmo;
    damageModifier = other->damageModifier;
    m_gunCooldownModifier = other->m_gunCooldownModifier;
}

// --- Boosts, what it sets down, beams ---

void Gun::TriggerTemporaryBoost(float damageMultiplier, float scaleMultiplier, float duration, bool oneShot) {
    Routines::Start(nullptr, this, HandleTemporaryBoost(damageMultiplier, scaleMultiplier, duration, oneShot));
}

namespace {
// What new projectiles get while it lasts.
struct ShotBoost : Object {
    float damage = 1, scale = 1;
    int shots = 0;

    void Apply(Projectile* projectile) {
        projectile->baseData.damage *= damage;
        projectile->AdditionalScaleMultiplier *= scale;
        ++shots;
    }
};
}  // namespace

Routine Gun::HandleTemporaryBoost(float damageMultiplier, float scaleMultiplier, float duration, bool oneShot) {
    Ref<Gun> self = this;  // which may be put away meanwhile
    Ref<ShotBoost> boost = New<ShotBoost>();
    boost->damage = damageMultiplier;
    boost->scale = scaleMultiplier;
    PostProcessProjectile.Add<&ShotBoost::Apply>(boost);
    // Ends when the time is up, when the gun is gone, or, for a one-shot boost, once a projectile
    // has been counted.
    co_await During(duration, [&] { return self && !(oneShot && boost->shots > 0); });
    if (self) self->PostProcessProjectile.Remove<&ShotBoost::Apply>(boost);
}

void Gun::CreateAmp() {
    const PlayerController* player = OwningPlayer();
    if (!ObjectToInstantiateOnReload || !player) return;
    // A placed shooter is always replaced, whereas an unbroken shield blocks a new one. A broken
    // shield falls through, and the new object takes over the reference.
    if (auto* amp = dynamic_cast<ShootProjectileOnGunfireDoer*>(m_extantAmp.Get())) {
        amp->Deactivate();
        m_extantAmp = nullptr;
    } else if (auto* shield = dynamic_cast<BreakableShieldController*>(m_extantAmp.Get())) {
        if (shield->majorBreakable() && !shield->majorBreakable()->IsBroken()) return;
    }
    IntVector2 cell = player->CurrentRoom()->GetBestRewardLocation({1, 1}, player->CenterPosition(), true);
    GameObject* object = GameObject::Instantiate(ObjectToInstantiateOnReload, cell.ToVector3());
    m_extantAmp = object->GetComponent<SingleSpawnableGunPlacedObject>();
    if (m_extantAmp) m_extantAmp->Initialize(this);
}

// Beams begin where the barrel will be drawn.
void Gun::PostRigidbodyMovement(SpeculativeRigidbody*, Vector2 unitDelta, IntVector2) {
    if (!IsEnabled()) return;
    // Works on a copy because finished beams are erased from m_activeBeams inside the loop; the
    // references also keep each state alive until the loop is done.
    std::vector<Ref<ModuleShootData>> beams = m_activeBeams;
    for (ModuleShootData* state : beams | std::views::reverse) {
        if (state->beam) {
            // The barrel position predates this movement, so the delta is added: a barrel at x 5
            // and a move of 0.25 start the beam at 5.25.
            state->beam->LateUpdatePosition(m_unroundedBarrelPosition + Vector3(unitDelta));
            continue;
        }
        // The beam is gone but its push on the owner would go on, so it is ended by its ID; -1
        // marks that none is running.
        if (state->beamKnockbackID >= 0 && m_owner && m_owner->knockbackDoer())
            m_owner->knockbackDoer()->EndContinuousKnockback(state->beamKnockbackID);
        state->beamKnockbackID = -1;
        std::erase(m_activeBeams, state);
    }
}
