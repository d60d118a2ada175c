/*
 * Bars a passage while a room is being fought in and frees it afterwards. DoSeal picks the door or
 * its subsidiaries by the room that asks, and SealInternal and UnsealInternal then either play the
 * bars' clips or slide them, depending on mode and clip names. Both ways of unsealing end in
 * OnUnsealAnimationCompleted, which takes away the bars' bodies. m_wasOpenWhenSealed carries the
 * state of the leaves across the seal, so that UnsealInternal can open them again. Boss doors
 * unseal for players who stand near enough, and the other peers are told.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "input/OrvikInput.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerEvent.h"
#include "physics/BecomeSolid.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/traps/PressurePlate.h"

static constexpr float kSlideTime = 1.5f;

// The body of the sprite goes first, and that of the animator serves only where there is no
// sprite.
static SpeculativeRigidbody* BodyOf(const spkSpriteAnimator* bars) {
    const spkBaseSprite* sprite = bars->Sprite();
    return sprite ? sprite->specRigidbody() : bars->specRigidbody();
}

static void UpdateDepth(const spkSpriteAnimator* animator) {
    if (spkBaseSprite* sprite = animator->Sprite()) sprite->UpdateZDepth();
}

// --- Which of the exit's barriers ---

void DungeonDoorController::DoSeal(RoomHandler* sourceRoom) {
    // A one-way door never bars itself here and passes the seal straight to its subsidiaries.
    if (doorMode != DungeonDoorMode::ONE_WAY_DOOR_ONLY_UNSEALS) {
        auto isOnSideOf = [&](const RuntimeRoomExitData* exit, const RoomHandler* room) {
            if (!exit || room != sourceRoom) return false;
            DungeonDataDirection direction = exit->referencedExit->exitDirection;
            return direction == DungeonDataDirection::NORTH || direction == DungeonDataDirection::SOUTH;
        };
        const RuntimeExitDefinition* exit = exitDefinition;
        // With nothing else to bar the passage, this door takes the seal whichever room asks.
        bool isAlone = !subsidiaryDoor && !subsidiaryBlocker;
        bool isJointed = exit && exit->upstreamExit && exit->upstreamExit->jointedExit;
        // On a jointed exit this door belongs to the room whose exit runs north or south. If the
        // upstream exit faces EAST and the downstream one NORTH, a fight downstream seals this
        // door and one upstream seals the subsidiaries. On a straight exit it belongs to the
        // upstream room.
        bool isNearer = exit && (isJointed ? isOnSideOf(exit->upstreamExit, exit->upstreamRoom) ||
                                                 isOnSideOf(exit->downstreamExit, exit->downstreamRoom)
                                           : sourceRoom == exit->upstreamRoom);
        if (isAlone || isNearer) {
            SealInternal();
            return;
        }
    }
    if (subsidiaryDoor) subsidiaryDoor->SealInternal();
    if (subsidiaryBlocker) subsidiaryBlocker->Seal();
}

// Frees whatever is sealed, on either side, without looking at sourceRoom. HandlePressurePlate can
// therefore pass null.
void DungeonDoorController::DoUnseal(RoomHandler* sourceRoom) {
    if (subsidiaryDoor && subsidiaryDoor->isSealed) subsidiaryDoor->UnsealInternal(true);
    if (subsidiaryBlocker && subsidiaryBlocker->isSealed) subsidiaryBlocker->Unseal();
    if (isSealed) UnsealInternal(true);
}

void DungeonDoorController::SetIsSealed(bool value) {
    if (value && m_open) Close();
    if (value == isSealed) return;
    if (value)
        SealInternal();
    else
        UnsealInternal(true);
}

void DungeonDoorController::AssignPressurePlate(PressurePlate* source) {
    source->OnPressurePlateDepressed.Add<&DungeonDoorController::HandlePressurePlate>(this);
}

void DungeonDoorController::HandlePressurePlate(PressurePlate* source) {
    // A plate works once: it has to be assigned again before it can unseal another time.
    source->OnPressurePlateDepressed.Remove<&DungeonDoorController::HandlePressurePlate>(this);
    DoUnseal(nullptr);
}

// --- Sealing ---

void DungeonDoorController::SealInternal() {
    // Has to come before Close, which clears m_open. A second seal during the first would find the
    // door shut and forget that it had been open, hence the test.
    if (!isSealed) m_wasOpenWhenSealed = m_open;  // the rooms on both sides may fight
    Close();
    // The final boss door is tested first, so it goes this way even though it has a seal clip, and
    // a named clip goes before sliding.
    if (doorMode == DungeonDoorMode::FINAL_BOSS_DOOR) {
        spkSpriteAnimator* bars = sealAnimators.at(0);
        // If the bars are still opening, the handler from that would take the end of the seal clip
        // for its own and remove the body.
        bars->AnimationCompleted.Remove<&DungeonDoorController::OnUnsealAnimationCompleted>(this);
        bars->gameObject()->SetActive(true);
        bars->Play(sealAnimationName);
        if (const SpeculativeRigidbody* body = bars->specRigidbody()) body->PrimaryPixelCollider()->Enabled = true;
        Audio::Post("Play_OBJ_gate_slam_01", gameObject());
    } else if (!sealAnimationName.empty()) {
        ShutBars();
    } else if (doorMode == DungeonDoorMode::BOSS_DOOR_ONLY_UNSEALS) {
        // Down by the same 1.5625 that UnsealInternal later adds, so the bars return to their
        // place.
        SlideBars({0, -1.5625f, 0}, false);
    }
    if (doorMode == DungeonDoorMode::SINGLE_DOOR)
        for (const DoorModule& leaf : doorModules)
            if (leaf.rigidbody) BecomeSolid(leaf.rigidbody);
    for (const spkSpriteAnimator* bars : sealAnimators)
        if (bars && bars->specRigidbody()) BecomeSolid(bars->specRigidbody());
    // Set at the end, and from then on Open refuses until UnsealInternal clears it.
    isSealed = true;
}

void DungeonDoorController::ShutBars() {
    for (spkSpriteAnimator* bars : sealAnimators) {
        if (!bars) continue;
        UpdateDepth(bars);
        // Drops handlers left from an unfinished opening, which could hide the bars just shut.
        bars->AnimationCompleted.Clear();
        bars->AnimationEventTriggered.Remove<&DungeonDoorController::OnSealAnimationEvent>(this);
        // Taken off and added again, so that repeated sealing leaves one subscription and the
        // effects start once.
        bars->AnimationEventTriggered.Add<&DungeonDoorController::OnSealAnimationEvent>(this);
        bars->gameObject()->SetActive(true);
        bars->Play(sealAnimationName);
        if (SpeculativeRigidbody* body = BodyOf(bars)) BecomeSolid(body);
    }
    Audio::Post("Play_OBJ_gate_slam_01", gameObject());
    // A seal clip called "shut" looks for "shut_chain". Chains without such a clip are left as
    // they are.
    const std::string chainClip = sealAnimationName + "_chain";
    for (spkSpriteAnimator* chain : sealChainAnimators) {
        if (!chain || !chain->GetClipByName(chainClip)) continue;
        chain->AnimationCompleted.Clear();
        chain->gameObject()->SetActive(true);
        chain->Play(chainClip);
    }
}

void DungeonDoorController::OnSealAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame) {
    // The clip itself marks the frame at which the bars land, by the event text on it. Other
    // events pass without effect.
    if (clip->GetFrame(frame).eventInfo != "SealVFX" || sealVFX.empty()) return;
    for (spkSpriteAnimator* effect : sealVFX) {
        if (!effect) continue;
        effect->gameObject()->SetActive(true);
        effect->Play();
    }
    UpdateDepth(animator);
}

// --- Unsealing ---

void DungeonDoorController::UnsealInternal(bool needSendNet) {
    // Only the final boss door insists on being sealed. The other modes go through the steps in
    // any case, so callers that care test isSealed themselves.
    if (doorMode == DungeonDoorMode::FINAL_BOSS_DOOR) {
        if (!isSealed) return;
        spkSpriteAnimator* bars = sealAnimators.at(0);
        bars->Play(unsealAnimationName);
        // Added after Play, and it removes itself when the clip ends.
        bars->AnimationCompleted.Add<&DungeonDoorController::OnUnsealAnimationCompleted>(this);
        Audio::Post("Play_OBJ_bossdoor_open_01", gameObject());
        if (!sealVFX.empty()) {
            sealVFX[0]->gameObject()->SetActive(true);
            sealVFX[0]->PlayAndDisableObject();
        }
    } else if (!unsealAnimationName.empty()) {
        OpenBars();
    } else if (doorMode == DungeonDoorMode::ONE_WAY_DOOR_ONLY_UNSEALS) {
        SinkOneWayDoor();
    } else if (doorMode == DungeonDoorMode::BOSS_DOOR_ONLY_UNSEALS) {
        SlideBars({0, 1.5625f, 0}, true);
        Audio::Post("Play_OBJ_bossdoor_open_01", gameObject());
    }
    if (needSendNet) TellPeerOfBossDoor();
    // A door that a key bullet has opened stays open through Close, yet the seal has made its
    // leaves solid. Switching their bodies off lets players through again.
    if (doorMode == DungeonDoorMode::SINGLE_DOOR && m_open && !isLocked)
        for (const DoorModule& leaf : doorModules)
            if (leaf.rigidbody) leaf.rigidbody->SetEnabled(false);
    if (usesUnsealScreenShake)
        GameManager::Instance()->MainCameraController()->DoScreenShake(unsealScreenShake,
                                                                       Vector2(transform()->Position()));
    // Cleared before Open, which would refuse a sealed door. Open also tells the peer.
    isSealed = false;
    if (m_wasOpenWhenSealed) Open(false);
}

void DungeonDoorController::OpenBars() {
    for (spkSpriteAnimator* bars : sealAnimators) {
        if (!bars) continue;
        UpdateDepth(bars);
        bars->Play(unsealAnimationName);
        bars->AnimationCompleted.Add<&DungeonDoorController::OnUnsealAnimationCompleted>(this);
        // Keeps the handler for the seal effects from answering to events in the opening clip.
        bars->AnimationEventTriggered.Clear();
        // The way is free as soon as the clip starts, not when it ends.
        if (SpeculativeRigidbody* body = BodyOf(bars)) body->SetEnabled(false);
    }
    Audio::Post("Play_OBJ_gate_open_01", gameObject());
    const std::string chainClip = unsealAnimationName + "_chain";
    for (spkSpriteAnimator* chain : sealChainAnimators) {
        if (!chain || !chain->GetClipByName(chainClip)) continue;
        chain->Play(chainClip);
        chain->AnimationCompleted.Add<&DungeonDoorController::OnUnsealAnimationCompleted>(this);
        chain->AnimationEventTriggered.Clear();
    }
}

// The clip is null when a slide ends here instead of an animation, so it must not be read.
void DungeonDoorController::OnUnsealAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    animator->AnimationCompleted.Remove<&DungeonDoorController::OnUnsealAnimationCompleted>(this);
    if (hideSealAnimators) animator->gameObject()->SetActive(false);
    if (SpeculativeRigidbody* body = animator->specRigidbody()) body->SetEnabled(false);
    if (unsealedVFXOverride) StartRoutine(ShowUnsealedEffect());
}

Routine DungeonDoorController::ShowUnsealedEffect() {
    // The first call for this door waits a frame and sets the flag. Later calls go on at once.
    if (!std::exchange(m_hasGC, true)) co_await NextFrame();
    unsealedVFXOverride->SetActive(true);
    OrvikInput::DoVibrationForAllPlayers(Vibration::Time::Normal, Vibration::Strength::Medium);
}

// Lays the effect on the floor, centred on the position. Its depth is updated last, after height
// and perpendicular are set. The result may be null, or an object without a sprite that was not
// adjusted.
static GameObject* SpawnFlatEffect(GameObject* effect, Vector3 position) {
    GameObject* spawned = SpawnManager::SpawnVFX(effect, position, {}, true);
    spkBaseSprite* sprite = spawned ? spawned->GetComponent<spkBaseSprite>() : nullptr;
    if (!sprite) return spawned;
    sprite->HeightOffGround = 0.25f;
    sprite->PlaceAtPositionByAnchor(position, spkBaseSpriteAnchor::MiddleCenter);
    sprite->SetIsPerpendicular(false);
    sprite->UpdateZDepth();
    return spawned;
}

// Into the floor, with dust.
void DungeonDoorController::SinkOneWayDoor() {
    for (const spkSpriteAnimator* bars : sealAnimators)
        if (bars) bars->gameObject()->SetLayer(Layers::BG_Critical);
    // The z part does more than move the bars: MoveTransformSmoothly adds y and z to the sprite's
    // height, so it falls by 4.25 on a north-south door and by 5.75 on a sideways one.
    SlideBars(northSouth ? Vector3(0, -2, -2.25f) : Vector3(0, -2.5f, -3.25f), true);
    // The first child of the first bars changes layer later than they do: at the end of the slide
    // on a north-south door, slightly before it on a sideways one.
    if (!sealAnimators.empty() && sealAnimators[0]->transform()->ChildCount() > 0)
        StartRoutine(DelayedLayerChange(sealAnimators[0]->transform()->Child(0)->gameObject(), Layers::BG_Critical,
                                        northSouth ? kSlideTime : 1.35f));

    const Dungeon& floor = *GameManager::Instance()->Dungeon();
    GameObject* dust = northSouth ? floor.SecretRoomHorizontalPoofVFX : floor.SecretRoomVerticalPoofVFX;
    Vector3 place = transform()->Position();
    GameObject* spawned =
        dust ? SpawnFlatEffect(dust, place + (northSouth ? Vector3(0, -0.25f) : Vector3(0, 1))) : nullptr;
    if (spawned) {
        // Replaces the place just given by the anchor. The offset counts from the door, not from
        // the effect.
        if (!northSouth) spawned->transform()->SetPosition(place + Vector3(-1.25f, 0.75f));
        if (auto* animator = spawned->GetComponent<spkSpriteAnimator>()) animator->PlayAndDestroyObject();
    }
    Audio::Post("Play_OBJ_secret_door_01", gameObject());
}

// Bars move relative to where they are now, each in its own routine. With endsOpen set, the end of
// the slide counts as the end of unsealing.
void DungeonDoorController::SlideBars(Vector3 delta, bool endsOpen) {
    for (const spkSpriteAnimator* bars : sealAnimators)
        if (bars) StartRoutine(MoveTransformSmoothly(bars->transform(), delta, kSlideTime, endsOpen));
}

Routine DungeonDoorController::MoveTransformSmoothly(Ref<Transform> target, Vector3 delta, float duration,
                                                     bool endsOpen) {
    const Ref<spkBaseSprite> sprite = target->gameObject()->GetComponent<spkBaseSprite>();
    const Vector3 start = target->Position(), end = start + delta;
    // Height follows the movement: a delta of (0, -1.5625, 0) lowers it by 1.5625.
    const float startHeight = sprite ? sprite->HeightOffGround : 0, endHeight = startHeight + delta.y + delta.z;
    auto moveTo = [&](Vector3 position, float height) {
        target->SetPosition(position);
        if (!sprite) return;
        sprite->HeightOffGround = height;
        sprite->UpdateZDepth();
    };
    co_await Over(duration, [&](float part) {
        // Starts and stops gently: after a quarter of the time the bars have gone about 0.156 of
        // the way. The steps between are rounded by QuantizeVector, the height is not.
        float t = Mathf::SmoothStep(0, 1, part);
        moveTo(OrvikUtility::QuantizeVector(Vector3::Lerp(start, end, t)), Mathf::Lerp(startHeight, endHeight, t));
    });
    // Sets the exact end, since the steps were rounded and a later slide starts from wherever this
    // one stops.
    moveTo(end, endHeight);
    // No clip ends here to call the handler, so it is called by hand. A target without an animator
    // is left out.
    if (auto* animator = endsOpen ? target->gameObject()->GetComponent<spkSpriteAnimator>() : nullptr)
        OnUnsealAnimationCompleted(animator, nullptr);
}

Routine DungeonDoorController::DelayedLayerChange(Ref<GameObject> target, int layer, float delay) {
    co_await Seconds(delay);
    // The object may be gone after the wait.
    if (target) target->SetLayer(layer);
}

// --- Doors of bosses ---

static const PlayerEvent<Vector3, bool> s_unsealBossDoor(
    {364549333, 192411855},
    [](Vector3 place, bool haveBoss) {
        static constexpr float kReach = 6;
        // Takes the first boss door in reach, not the nearest, and ignores z. The place may be
        // that of a foyer, while the distance counts from the door itself.
        for (DungeonDoorController* door : FindAll<DungeonDoorController>(true))
            if (door->IsBossDoor() && Vector2::Distance(door->transform()->Position(), place) < kReach)
                return door->UnsealForNet(place, haveBoss);
    },
    EventPath::ToOthers, Whom::Copy, CallRight::Anybody);

void DungeonDoorController::TellPeerOfBossDoor() const {
    if (!IsBossDoor()) return;
    bool haveBoss = (upstreamRoom && upstreamRoom->HaveBoss()) || (downstreamRoom && downstreamRoom->HaveBoss());
    Vector3 place = transform()->Position();
    // A door with a "Foyer" child sends that child's place. With "South" in its name, a foyer at
    // (10, 20) is sent as (10, 22). Its z is dropped.
    if (const Transform* foyer = transform()->Find("Foyer")) {
        bool isSouth = Name().find("South") != std::string::npos;
        place = Vector3(Vector2(foyer->Position()) + Vector2(0, isSouth ? 2 : 0));
    }
    s_unsealBossDoor.Tell(place, haveBoss);
}

// Whether the player stands before it and has nothing left to fight.
bool DungeonDoorController::MayUnsealFor(const PlayerController* player) const {
    if (!player || !player->healthHaver() || player->healthHaver()->IsDead() ||
        GameManager::Instance()->PreventPausing())
        return false;
    const RoomHandler* room = player->CurrentRoom();
    // The player must be in one of the two rooms that this door joins, and that room must agree to
    // unseal.
    if (!room || (room != upstreamRoom && room != downstreamRoom) || !room->UnsealConditionsMet()) return false;
    // A maximum of 0 or less means no limit. Otherwise the player must be nearer than it to the
    // first bars, which must exist in that case.
    if (unsealDistanceMaximum > 0 && Vector2::Distance(sealAnimators.at(0)->Sprite()->WorldCenter(),
                                                       player->specRigidbody()->UnitCenter()) >= unsealDistanceMaximum)
        return false;
    // For these doors KeepBossDoorSealed alone decides, and enemies left in the room do not
    // matter.
    if (doorMode == DungeonDoorMode::BOSS_DOOR_ONLY_UNSEALS) return !KeepBossDoorSealed;
    return !room->HasActiveEnemies(RoomHandlerActiveEnemyType::RoomClear) ||
           std::ranges::none_of(room->ActiveEnemies(), [](const AIActor* enemy) {
               return enemy && !enemy->IgnoreForRoomClear && enemy->HasBeenEngaged() && enemy->IsNormalEnemy;
           });
}

void DungeonDoorController::UnsealForNearPlayers() {
    bool isFinalDoor = doorMode == DungeonDoorMode::FINAL_BOSS_DOOR;
    // The final door opens by this route once. If it is sealed again later, something else has to
    // unseal it.
    if (!isSealed || (doorMode != DungeonDoorMode::BOSS_DOOR_ONLY_UNSEALS && !isFinalDoor) ||
        (isFinalDoor && m_finalBossDoorHasOpened))
        return;
    const std::vector<Ref<PlayerController>>* players = &GameManager::Instance()->AllPlayers();
    // Online the list of the net manager replaces the local one, if it has one.
    if (GameNetPortal::IsMultiplayerMode())
        if (const NetProcessMgr* net = GameNetPortal::Instance()->NetProcessMgr; net && net->GetAllPlayers())
            players = net->GetAllPlayers();
    // One player who meets the conditions is enough.
    if (std::ranges::none_of(*players, [&](const PlayerController* player) { return MayUnsealFor(player); })) return;
    // Stays false for the other boss doors, which can therefore unseal here again after each new
    // seal.
    m_finalBossDoorHasOpened = isFinalDoor;
    UnsealInternal(true);
}
