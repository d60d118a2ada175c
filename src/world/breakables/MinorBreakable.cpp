/*
 * Handles objects that break at a single contact, press or call, and what follows from it.
 * HandlePreCollision asks ContactWith whether a touching body breaks the object, is blocked or
 * passes, and both Break overloads lead to BreakNow, which runs once per object. BreakNow tells
 * the group and room, switches off the body, spawns what comes out and raises the events. If a
 * break clip was started, CompleteAfter takes over the end, through an optional explosion to
 * FinishBreak; otherwise BreakNow itself destroys the object where that is wanted. Wall lamps are
 * also broken across the session, matched by position.
 */
#include "world/breakables/MinorBreakable.h"

#include "actors/GameActor.h"
#include "combat/shots/Projectile.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/text/Utf8.h"
#include "items/IPlayerInteractable.h"
#include "net/WorldEvent.h"
#include "physics/GameRules.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "world/CenterPoint.h"
#include "world/OccupiedCells.h"
#include "world/breakables/MinorBreakableGroupManager.h"
#include "world/breakables/SurfaceDecorator.h"
#include "world/explosions/Exploder.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(MinorBreakable, OrvikBehaviour, OnlyBrokenByCode, onlyVulnerableToGunfire, OnlyPlayerProjectilesCanBreak,
      resistsExplosions, OnlyBreaksOnScreen, isInvulnerableToGameActors, isImpermeableToGameActors, stopsBullets,
      ForceSmallForCollisions, IgnoredForPotShotsModifier, breakStyle, shardClusters, ShardSpawnOffset,
      AdditionalSpawnedObjectHeight, heightOffGround, stainObject, AdditionalVFXObject, breakAnimName, breakAnimFrame,
      breakAudioEventName, destroyOnBreak, ForcedDestroyDelay, makeParallelOnBreak, hasParticulates,
      MinParticlesOnBurst, MaxParticlesOnBurst, ParticleSize, ParticleLifespan, ParticleMagnitude,
      ParticleMagnitudeVariance, ParticleColor, EmitStyle, ParticleType, canSpawnFairy, dropCoins, chanceToRain,
      explodesOnBreak, explosionData, goopsOnBreak, goopType, goopRadius, CastleReplacedWithWaterDrum, parentSurface,
      AdditionalDestabilizedObjects);
MinorBreakable* OrvikBehaviour::minorBreakable() const { return Sibling(&OrvikCache::minorBreakable); }

// Pressing against it counts as a hit. Only isInvulnerableToGameActors is asked here; the other
// conditions in ContactWith play no part.
ANSWER(GameRules::PressAgainst, [](const SpeculativeRigidbody& body, Vector2 direction) {
    MinorBreakable* breakable = body.minorBreakable();
    if (breakable && !breakable->isInvulnerableToGameActors) breakable->Break(direction);
});

void MinorBreakable::WhenCreated() { StaticReferenceManager::AllMinorBreakables.emplace_back(this); }

void MinorBreakable::WhenStarted() {
    if (specRigidbody()) specRigidbody()->OnPreRigidbodyCollision.Add<&MinorBreakable::HandlePreCollision>(this);
    // IsDecorativeOnly is read just this once, so it has to be set before the start.
    if (IsDecorativeOnly && spriteAnimator()) StartRoutine(SleepWhenDecorative());
}

void MinorBreakable::WhenDestroyed() {
    std::erase(StaticReferenceManager::AllMinorBreakables, this);
    OrvikBehaviour::WhenDestroyed();
}

// There are hundreds of them, and most never move.
Routine MinorBreakable::SleepWhenDecorative() {
    // The wait gives an animation begun during the start a chance to show up as playing, in which
    // case the animator is left alone.
    co_await NextFrame();
    spkSpriteAnimator* animator = spriteAnimator();
    if (!animator || animator->Playing()) co_return;
    animator->SetEnabled(false);
    // A disabled animator must wake when a clip is called for, or the break animation would not
    // run. Nothing here puts it to sleep again afterwards.
    animator->OnPlayAnimationCalled.Add<&MinorBreakable::WakeAnimator>(this);
}

void MinorBreakable::WakeAnimator(spkSpriteAnimator* animator, spkSpriteAnimationClip*) { animator->SetEnabled(true); }

void MinorBreakable::ConfigureOnPlacement(RoomHandler* room) {
    // Only what actors cannot break by walking into it takes up cells; the rest leaves the way
    // open.
    if (!isInvulnerableToGameActors || !specRigidbody()) return;
    // The occupied cells are built from the body, so it is initialized first. BreakNow clears them
    // again.
    specRigidbody()->Initialize();
    m_occupiedCells = New<OccupiedCells>(specRigidbody(), room);
}

void MinorBreakable::SetGroupManager(MinorBreakableGroupManager* groupManager) { m_groupManager = groupManager; }

Vector2 MinorBreakable::CenterPoint() const { return CenterPointOf(*this); }

Vector2 MinorBreakable::BodyCenter() const { return specRigidbody() ? specRigidbody()->UnitCenter() : CenterPoint(); }

bool MinorBreakable::IsBig() const {
    constexpr int kPixels = 8;
    const SpeculativeRigidbody* body = ForceSmallForCollisions ? nullptr : specRigidbody();
    const PixelCollider* collider = body ? body->HitboxPixelCollider() : nullptr;
    // One side over the limit is enough: 9 by 4 pixels is big, 8 by 8 is not. Without a body or
    // hitbox it counts as small.
    return collider && (collider->Dimensions().x > kPixels || collider->Dimensions().y > kPixels);
}

// --- What breaks it ---

void MinorBreakable::CleanupCallbacks() {
    // Only the contact listener goes; calls to Break and GameRules::PressAgainst still work.
    if (specRigidbody()) specRigidbody()->OnPreRigidbodyCollision.Remove<&MinorBreakable::HandlePreCollision>(this);
}

void MinorBreakable::HandlePreCollision(SpeculativeRigidbody*, PixelCollider* myPixelCollider,
                                        SpeculativeRigidbody* otherRigidbody, PixelCollider*) {
    constexpr float kHardest = 5;
    // Returning here leaves the collision as it is, so the other body is neither let through nor
    // able to break anything.
    if (myPixelCollider->IsTrigger || OnlyBrokenByCode || !IsEnabled()) return;
    // What is already broken stands in nobody's way, whatever its flags say.
    Contact contact = m_isBroken ? Contact::Passes : ContactWith(*otherRigidbody);
    if (contact == Contact::Breaks) {
        // The direction's length is the force of the hit, so it is capped: a speed of 20 counts as
        // 5, a speed of 3 stays 3.
        Break(Vector2::ClampMagnitude(otherRigidbody->Velocity, kHardest));
        // The collision stands only if stopsBullets is set and the other body is no actor. Actors
        // run on through the pieces without being slowed.
        if (!stopsBullets || otherRigidbody->gameActor()) contact = Contact::Passes;
    }
    if (contact == Contact::Passes) PhysicsEngine::SkipCollision = true;
}

MinorBreakable::Contact MinorBreakable::ContactWith(const SpeculativeRigidbody& other) const {
    // The order of these tests matters, since the first that applies decides. Off screen it is
    // solid to everything, player bullets included.
    if (OnlyBreaksOnScreen && !renderer()->IsVisible()) return Contact::Blocks;
    const Projectile* bullet = other.projectile();
    if (onlyVulnerableToGunfire && !bullet) return Contact::Blocks;
    // Bullets from anyone but a player fly through instead of being stopped.
    if (OnlyPlayerProjectilesCanBreak && bullet && !Is<PlayerController>(bullet->Owner())) return Contact::Passes;
    const GameActor* actor = other.gameActor();
    // Tested before isImpermeableToGameActors, so an actor is blocked when both flags are set.
    if (actor && isInvulnerableToGameActors) return Contact::Blocks;
    if (actor && isImpermeableToGameActors) return Contact::Passes;
    if (const auto* player = As<PlayerController>(actor); player && player->IsEthereal.Value()) return Contact::Passes;
    // Two breakables that touch block each other, so one pushed against another does not break it.
    return other.minorBreakable() ? Contact::Blocks : Contact::Breaks;
}

// --- Its end ---

// A lamp on the wall falls for both players, when it falls for the host.
static constexpr std::string_view kWallMount = "Hanging_Chain_Attach_WallMount";
static const WorldEvent<Vector2, Vector2> s_lampFalls("LightOpenSync", EventPath::FromHost,
                                                      [](Vector2 pos, Vector2 direction) {
                                                          MinorBreakable* nearest = nullptr;
                                                          // The event carries no identity, so each peer looks
                                                          // for the lamp closest to the sent position. Beyond
                                                          // 100 units nothing is broken, and at equal
                                                          // distances the first one found stays.
                                                          float least = 100;
                                                          for (const Ref<MinorBreakable>& lamp :
                                                               StaticReferenceManager::AllMinorBreakables) {
                                                              if (!lamp || lamp->Name() != kWallMount) continue;
                                                              const float distance =
                                                                  Vector2::Distance(lamp->transform()->Position(), pos);
                                                              if (distance >= least) continue;
                                                              least = distance;
                                                              nearest = lamp;
                                                          }
                                                          if (!nearest) return;
                                                          // Break without a direction sends a zero vector.
                                                          // Telling it apart here keeps isHit false on the
                                                          // receiving side too, which matters for the tutorial
                                                          // hint, the room lookup and the fairy.
                                                          if (direction.SqrMagnitude() < 1e-10f)
                                                              nearest->Break();
                                                          else
                                                              nearest->Break(direction);
                                                      });

void MinorBreakable::Break() { BreakNow({}, false); }
void MinorBreakable::Break(Vector2 direction) { BreakNow(direction, true); }

void MinorBreakable::BreakNow(Vector2 direction, bool isHit) {
    if (IsDestroyed() || !IsEnabled() || m_isBroken) return;
    // Set before the group, the events and the neighbours are told, so that a Break coming back
    // from one of them ends at the check above.
    m_isBroken = true;
    if (m_groupManager) m_groupManager->InformBroken(this, direction, heightOffGround);
    HintInTutorial(isHit);
    if (m_occupiedCells) m_occupiedCells->Clear();
    LeaveRoom(isHit);
    // From here on no further contact reaches it, even while a break animation keeps the object
    // alive.
    if (specRigidbody()) specRigidbody()->SetEnabled(false);
    // The result decides who ends the object: the routine started there, or the Destroy call
    // further down.
    bool isAnimated = PlayBreakAnimation();
    if (!breakAudioEventName.empty()) Audio::Post(breakAudioEventName, gameObject());

    HandleShardSpawns(direction);
    HandleParticulates(direction);
    HandleSynergies();
    if (auto* surface = GetComponent<SurfaceDecorator>()) surface->Destabilize(direction.Normalized());
    DestabilizeAttachedObjects();
    // Only a hit can bring out a fairy; a break by code without a direction does not.
    if (isHit && canSpawnFairy) SpawnFairy();
    OnBreak();
    OnBreakContext(this);
    // With a clip running, destroying it now would cut the animation short, so FinishBreak does it
    // later. ForcedDestroyDelay counts only on this path.
    if (!isAnimated && destroyOnBreak) gameObject()->Destroy(ForcedDestroyDelay);

    if (Name() == kWallMount) s_lampFalls.Tell(transform()->Position(), direction);
}

void MinorBreakable::HintInTutorial(bool isHit) const {
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    if (!game) return;
    // Lower case lets one search word match any spelling, so "Wooden_Table" is found by "table".
    std::string name = Utf8::LowerCase(Name());
    auto isNamed = [&name](std::string_view word) { return name.find(word) != std::string::npos; };
    bool isMeant = game->InTutorial;
    if (isHit) {
        const PlayerController* player = LeadingPlayer();
        const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
        // A hit in a special room counts as well as one in the tutorial, but not on something that
        // explodes. Without a hit, only the tutorial counts.
        isMeant |= room && room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SPECIAL;
        isMeant &= !explodesOnBreak;
    } else {
        isMeant &= !isNamed("red");
    }
    if (isMeant && !isNamed("table")) GameManager::BroadcastRoomTalkDoerFsmEvent("playerBrokeShit");
}

void MinorBreakable::LeaveRoom(bool isHit) {
    auto* interactable = GetComponent<IPlayerInteractable>();
    const Dungeon* dungeon = interactable && GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (!dungeon) return;
    // Takes the nearest cell: a position of (11.6, 4.2) gives (12, 4). If a hit finds no room
    // there, the cell to the right, (13, 4), is tried.
    IntVector2 cell = IntXY(transform()->Position(), VectorConversions::Round);
    RoomHandler* room = dungeon->data->GetRoomFromPosition(cell);
    if (!room && isHit) room = dungeon->data->GetRoomFromPosition(cell + IntVector2::Right());
    // A broken object must not stay open to interaction, and the check keeps one the room does not
    // know from being deregistered.
    if (room && room->IsRegistered(interactable)) room->DeregisterInteractable(interactable);
}

// Whether there is one, which ends the object when it is over.
bool MinorBreakable::PlayBreakAnimation() {
    if (spkSpriteAnimator* animator = breakAnimName.empty() ? nullptr : spriteAnimator()) {
        spkSpriteAnimationClip* clip = animator->GetClipByName(breakAnimName);
        // A name without a matching clip counts as no animation, and breakAnimFrame is not tried
        // then. That frame is for objects with no clip name or no animator.
        if (!clip) return false;
        animator->Play(clip);
        StartRoutine(CompleteAfter(explodesOnBreak ? 0 : clip->BaseClipLength()));  // who hits a keg expects a bang
        return true;
    }
    if (!breakAnimFrame.empty() && sprite()) sprite()->SetSprite(breakAnimFrame);
    return false;
}

Routine MinorBreakable::CompleteAfter(float seconds) {
    co_await Seconds(seconds);
    OnBreakAnimationComplete();
}

void MinorBreakable::OnBreakAnimationComplete() {
    // Without an explosion the end follows directly. With one, FinishBreak waits for the
    // explosion's callback, by which time the object may be gone, so the reference is checked.
    if (!explodesOnBreak) return FinishBreak();
    Exploder::Explode(BodyCenter(), explosionData, {}, [self = Ref(this)] {
        if (self) self->FinishBreak();
    });
}

void MinorBreakable::FinishBreak() {
    constexpr float kGoopSeconds = 0.5f;
    // The goop comes first because its centre is read from the object, which may be destroyed
    // right after.
    if (goopsOnBreak)
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopType)->TimedAddGoopCircle(BodyCenter(), goopRadius,
                                                                                         kGoopSeconds);
    // Only remains that stay behind are laid flat; makeParallelOnBreak has no effect when the
    // object is destroyed.
    if (destroyOnBreak)
        gameObject()->Destroy();
    else if (makeParallelOnBreak)
        sprite()->SetIsPerpendicular(false);
}
