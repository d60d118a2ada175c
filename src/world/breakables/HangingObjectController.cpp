/*
 * Hangs a sprite above its place and drops it when a room event, the breaking of its holder or a
 * player's use sets it off. Objects in one trigger area share a holder through the area's
 * tempDataObject: the first to start makes it, the later ones attach to it. The ways to fall all
 * pass BeginFall and then run Fall, which releases the chains, lowers the sprite, breaks or
 * explodes it as configured and leaves the remainder. Loose pieces fall in routines of their own,
 * and Fall waits for them through m_subspritesFalling. The room must be set before WhenStarted,
 * because the search for a holder uses it.
 */
#include "world/breakables/HangingObjectController.h"

#include "combat/shots/ExplosionData.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomEventTriggerArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "net/GameNetPortal.h"
#include "net/NearestThing.h"
#include "net/PlayerEvent.h"
#include "physics/BecomeSolid.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"
#include "world/explosions/Exploder.h"

// What appears when the chain that it stands on gives way.
class RelatedObjects : public Component {
public:
    // Switched on by ReleaseChains, which finds this component on the chain's animator; null
    // entries are skipped.
    std::vector<Ref<GameObject>> relatedObjects;
};
CLASS(RelatedObjects, Component, relatedObjects);

CLASS(HangingObjectController, DungeonPlaceableBehaviour, objectSprite, AdditionalChainDownAnimator, destroyOnFinish,
      additionalDestroyObjects, hasSubSprites, subSprites, startingHeight, DoExplosion, explosionData, explosionOffset,
      replacementRangeEffect, triggerObjectPrefab, DoesTriggerShake, TriggerShake, EnableRigidbodyPostFall,
      MakeMajorBreakableAfterwards);

// In units per second squared, negative because heights grow upwards. From the default height of 5
// a fall takes about one second, as 5 = 10 * 1 * 1 / 2.
static constexpr float GRAVITY_ACCELERATION = -10;

void HangingObjectController::ConfigureOnPlacement(RoomHandler* room) { m_room = room; }

// --- Its holder ---

void HangingObjectController::WhenStarted() {
    m_currentHeight = startingHeight;
    // Taken before the sprite is lifted, so this is the place on the floor, and SetHeight can add
    // any height to it.
    m_cachedStartingPosition = objectSprite->transform()->Position();
    objectSprite->HeightOffGround = m_currentHeight + 1;
    objectSprite->transform()->SetPosition(m_cachedStartingPosition + Vector3(0, m_currentHeight, 0));
    objectSprite->UpdateZDepth();
    if (triggerObjectPrefab) FindHolder();
}

void HangingObjectController::FindHolder() {
    RoomEventTriggerArea* area = m_room->GetEventTriggerAreaFromObject(this);
    if (!area) return;
    // Somebody in this area has already made the holder. This object only listens to it and gets
    // no m_holderAnimator, which is why it can't be used directly, plays no chain and gives no
    // shake.
    if (area->tempDataObject) {
        m_subsidiary = true;
        m_holder = area->tempDataObject->GetComponentInChildren<MinorBreakable>();
        // The maker plays this animator in ReleaseChains, and that call makes the sharers fall too
        // when the holder is used rather than broken.
        m_holder->spriteAnimator()->OnPlayAnimationCalled.Add<&HangingObjectController::FollowSharedHolder>(this);
    } else {
        MakeHolder(area);
    }
    m_holder->OnlyBreaksOnScreen = true;
    // Maker and sharers all subscribe here, so a broken holder drops each of them without going
    // through the maker.
    m_holder->OnBreak.Add<&HangingObjectController::TriggerFallBroken>(this);
}

void HangingObjectController::MakeHolder(RoomEventTriggerArea* area) {
    const IntVector2 cell = area->initialPosition;
    GameObject* holder = GameObject::Instantiate(triggerObjectPrefab, cell.ToVector3(static_cast<float>(cell.y)));
    m_holder = holder->GetComponentInChildren<MinorBreakable>();
    m_holderAnimator = m_holder->spriteAnimator();
    // The chain is optional and is expected as the first child of the breakable.
    if (m_holder->transform()->ChildCount() > 0)
        m_holderChainAnimator = m_holder->transform()->Child(0)->GetComponent<spkSpriteAnimator>();
    // From here on, others that start in the same area find this holder instead of making a second
    // one.
    area->tempDataObject = holder;
    m_holder->sprite()->SetIsPerpendicular(true);
    m_holder->sprite()->UpdateZDepth();
}

void HangingObjectController::FollowSharedHolder(spkSpriteAnimator*, spkSpriteAnimationClip*) {
    TriggerFallInteracted();
}

// The room event counts only for objects without a holder; the others wait until theirs is broken
// or used.
void HangingObjectController::Trigger(int) {
    if (!triggerObjectPrefab) TriggerFallBroken();
}

bool HangingObjectController::BeginFall() {
    // A sharer can be told twice, by the break and by the animation. The flag is set by the first
    // call, so the second starts no other fall.
    if (std::exchange(m_hasFallen, true)) return false;
    m_room->DeregisterInteractable(this);
    return true;
}

void HangingObjectController::TriggerFallBroken() {
    if (BeginFall()) StartRoutine(Fall());
}

void HangingObjectController::TriggerFallInteracted() {
    if (!BeginFall()) return;
    // The callbacks go before the breakable does, so its removal can't report a break. Only the
    // breakable is handed to Destroy: ReleaseChains still needs the animator beside it.
    if (m_holder) {
        if (m_holder->specRigidbody()) m_holder->specRigidbody()->SetEnabled(false);
        m_holder->CleanupCallbacks();
        GameObject::Destroy(m_holder);
    }
    if (gameObject()->IsActive()) StartRoutine(Fall());
}

float HangingObjectController::GetDistanceToPoint(Vector2 point) {
    constexpr float kFar = 1000;
    // Sharers, objects without a holder and those already falling report a distance out of reach.
    // For the rest it is halved, so a holder 3 units away counts as 1.5.
    if (m_hasFallen || !m_holderAnimator) return kFar;
    return (m_holderAnimator->Sprite()->WorldCenter() - point).Magnitude() / 2;
}

spkBaseSprite* HangingObjectController::Picture() const {
    return m_holderAnimator ? m_holderAnimator->Sprite() : nullptr;
}

// Those that share its holder follow it on both peers.
static const PlayerEvent<float> s_fall({312468876, 363013030}, [](PlayerController* remotePlayer, float distance) {
    // Calls the fall itself and not Interact, so the peer that receives this doesn't send it back.
    if (auto* object = NearestWithin<HangingObjectController>(remotePlayer, distance)) object->TriggerFallInteracted();
});

void HangingObjectController::Interact(PlayerController* interactor) {
    // The distance has to be measured before the fall begins, since afterwards GetDistanceToPoint
    // gives 1000 and the other peer would search far too wide.
    if (!m_hasFallen && interactor) s_fall.Tell(GetDistanceToPoint(interactor->CenterPosition()));
    TriggerFallInteracted();
}

// --- The fall ---

void HangingObjectController::ReleaseChains() const {
    if (m_holderAnimator) m_holderAnimator->Play();
    if (m_holderChainAnimator) {
        m_holderChainAnimator->PlayAndDestroyObject();
        if (const auto* related = m_holderChainAnimator->GetComponent<RelatedObjects>())
            for (GameObject* object : related->relatedObjects)
                if (object) object->SetActive(true);
    }
    if (AdditionalChainDownAnimator) AdditionalChainDownAnimator->Play();
}

void HangingObjectController::SetHeight(float height) {
    m_currentHeight = height;
    objectSprite->HeightOffGround = height;
    objectSprite->transform()->SetPosition(m_cachedStartingPosition + Vector3(0, height, 0));
}

void HangingObjectController::StopEmitting() {
    // Particle systems stop emitting and leave the list, so LeaveRemainder doesn't destroy them
    // and what already floats can fade. Later calls in the same fall find none left. Null entries
    // stay and are skipped there.
    std::erase_if(additionalDestroyObjects, [](const Ref<GameObject>& object) {
        auto* particles = object ? object->GetComponent<ParticleSystem>() : nullptr;
        if (particles) OrvikUtility::EnableEmission(particles, false);
        return particles != nullptr;
    });
}

Routine HangingObjectController::Fall() {
    constexpr float kHeightWithoutParticles = 5;
    // Objects that share a holder fall together, so only its maker shakes the screen and sounds
    // the blast.
    if (DoesTriggerShake && !m_subsidiary) {
        GameManager::Instance()->MainCameraController()->DoScreenShake(TriggerShake, {});
        Audio::Post("Play_WPN_grenade_blast_01", gameObject());
    }
    objectSprite->gameObject()->SetActive(true);
    auto* breakable = objectSprite->GetComponent<MinorBreakable>();
    if (breakable) breakable->SetEnabled(true);
    ReleaseChains();
    // Each piece starts higher than the body by its local y plus 1 to 3.5. With local y 1 and the
    // body at 5, that is between 7 and 9.5 above the floor.
    if (hasSubSprites)
        for (spkSprite* piece : subSprites)
            StartRoutine(
                HandleSubSpriteFall(piece, piece->transform()->LocalPosition().y + 2 + Random::Range(-1.0f, 1.5f)));

    // Speed changes before height: with frames of 0.1 seconds, 5 becomes 4.9 and then 4.7. The
    // clamp makes the last step end exactly on the floor. A starting height of zero or less skips
    // the loop and lands at once.
    for (float speed = 0; m_currentHeight > 0;) {
        speed += GRAVITY_ACCELERATION * OrvikTime::DeltaTime();
        SetHeight(std::max(0.0f, m_currentHeight + speed * OrvikTime::DeltaTime()));
        if (m_currentHeight < kHeightWithoutParticles) StopEmitting();
        objectSprite->UpdateZDepth();
        co_await NextFrame();
    }
    if (hasSubSprites) Audio::Post("Play_OBJ_boulder_crash_01", LeadingPlayer()->gameObject());
    if (breakable) breakable->Break();
    if (DoExplosion) Explode();
    while (m_subspritesFalling > 0) co_await NextFrame();
    // Comes after the wait for the pieces, because it may destroy this object, whose routines
    // still move them.
    LeaveRemainder();
    if (destroyOnFinish) co_return;
    co_await Seconds(0.25f);
    // The sprite may have gone during the break or the pause. If it is to become a major
    // breakable, it must already carry that component, here still disabled.
    if (!MakeMajorBreakableAfterwards || !objectSprite) co_return;
    auto* remainder = objectSprite->GetComponent<MajorBreakable>();
    if (EnableRigidbodyPostFall) EnableRigidbodyPostFall->SetMajorBreakable(remainder);
    remainder->SetEnabled(true);
    remainder->OnBreak.Add<&HangingObjectController::HandleSubspritesLaunch>(this);
}

void HangingObjectController::Explode() {
    // The maker's explosion does the shaking for all who share the holder.
    if (m_subsidiary) explosionData->doScreenShake = false;
    explosionData->overrideRangeIndicatorEffect = replacementRangeEffect;
    Exploder::Explode(Vector3(objectSprite->WorldCenter()) + explosionOffset, explosionData, Vector2::Zero(), nullptr,
                      true);
}

void HangingObjectController::LeaveRemainder() {
    if (destroyOnFinish) {
        gameObject()->Destroy();
    } else {
        objectSprite->HeightOffGround = hasSubSprites ? -1.625f : -1.5f;
        objectSprite->UpdateZDepth();
    }
    for (GameObject* object : additionalDestroyObjects)
        if (object) object->Destroy();
    // What remains can block the way: its body becomes solid and its cells count as occupied.
    if (!EnableRigidbodyPostFall) return;
    BecomeSolid(EnableRigidbodyPostFall);
    EnableRigidbodyPostFall->FlagCellsOccupied();
}

Routine HangingObjectController::HandleSubSpriteFall(Ref<spkSprite> piece, float adjustedStartHeight) {
    ++m_subspritesFalling;
    Transform* place = piece->transform();
    // Read before the parent changes, because local positions are relative to it.
    const float startingLocalY = place->LocalPosition().y;
    // Moves up one level, so that lowering the old parent no longer drags the piece along. The
    // piece must therefore have a parent.
    place->SetParent(place->Parent()->Parent());
    // The piece still hangs at the body's height, so taking that off gives the spot below it.
    const Vector3 floor = place->Position() - Vector3(0, m_currentHeight, 0);
    const float restHeight = startingLocalY - m_currentHeight - 1.5f;
    // A random downward start keeps the pieces from falling in step.
    float speed = static_cast<float>(-Random::Range(0, 3));
    for (float height = m_currentHeight + adjustedStartHeight; height > 0;) {
        speed += GRAVITY_ACCELERATION * OrvikTime::DeltaTime();
        height = std::max(0.0f, height + speed * OrvikTime::DeltaTime());
        piece->HeightOffGround = height;
        place->SetPosition(floor + Vector3(0, height, 0));
        piece->UpdateZDepth();
        co_await NextFrame();
    }
    // No two pieces share a depth, or they would flicker.
    float shown = restHeight;
    // Raising the shown height lowers this value. At y 3 and height -5.5 it is 11.5; if that is
    // taken, -5.4375 gives 11.4375, and so on until one is free.
    auto depth = [&] { return 2 * place->Position().y - shown; };
    while (std::ranges::find(m_usedDepths, depth()) != m_usedDepths.end()) shown += 1.0f / 16;
    m_usedDepths.push_back(depth());
    piece->HeightOffGround = shown;
    piece->UpdateZDepth();
    --m_subspritesFalling;
}

void HangingObjectController::HandleSubspritesLaunch() {
    // Runs when the remainder is broken: its body no longer blocks, and the pieces become debris.
    if (EnableRigidbodyPostFall) EnableRigidbodyPostFall->SetEnabled(false);
    const Vector2 center = objectSprite->WorldCenter();
    for (spkSprite* piece : subSprites) {
        if (!piece) continue;
        if (auto* breakable = piece->GetComponent<MinorBreakable>()) breakable->SetEnabled(true);
        auto* debris = GameObjectExtensions::GetOrAddComponent<DebrisObject>(piece->gameObject());
        debris->angularVelocity = 45;
        debris->angularVelocityVariance = 20;
        debris->decayOnBounce = 0.5f;
        debris->bounceCount = 1;
        debris->canRotate = true;
        debris->shouldUseSRBMotion = true;
        debris->AssignFinalWorldDepth(-0.5f);
        debris->SetSprite(piece);
        Audio::Post("Play_OBJ_boulder_break_01", gameObject());
        // The offset from the centre isn't normalised, so outer pieces get a longer push than
        // inner ones.
        debris->Trigger(ToVector3ZUp(piece->WorldCenter() - center, 0.5f), 1);
    }
}
