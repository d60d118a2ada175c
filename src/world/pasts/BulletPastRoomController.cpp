/*
 * Runs a past told in four rooms, with one component for each, told apart by RoomIdentifier. Begin
 * waits for the floor and then binds the room's callbacks to its triggers and enemies; the first
 * room also links the others together. From there the events lead on: a gun opens the cell, a
 * cleared hall frees its door, and Virere's death breaks the floor above Vazer.
 * TriggerBulletmanEnding finally records the victory and plays the pictures and the credits.
 */
#include "world/pasts/BulletPastRoomController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/pasts/VazerIntroDoer.h"
#include "combat/guns/GunInventory.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "physics/BecomeSolid.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteFromTexture.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "view/lights/AdditionalOrvikLight.h"
#include "world/elevators/HeldFloor.h"
#include "world/elevators/WarpPointHandler.h"
#include "world/pasts/PastEnding.h"
#include "world/pasts/PastStage.h"

// Names the public data fields of the header and leaves out the private state. A field renamed
// there has to be renamed here too.
CLASS(BulletPastRoomController, Component, RoomIdentifier, ExitWarp, OldBulletTalkDoer, OldBulletTalkTrigger,
      VirerePreDeathTalker, VirerePostDeathTalker, VirereFloorChunk, VirerePostDeathShake, VirereFlightCollider,
      ThroneRoomDoor, ThroneRoomDoorTrigger, ThroneRoomDoorVfx, ThroneRoomDoorShake, BulletmanEndingQuad,
      BulletmanEndingFrames);

using BulletRoomCategory = BulletPastRoomController::BulletRoomCategory;
// The loop runs until the second event is posted, so each routine that begins the quake also has
// to post its end on the same object.
static constexpr const char *kQuake = "Play_ENV_quake_loop_01", *kQuakeEnd = "Stop_ENV_quake_loop_01";

static CameraController* MainCamera() { return GameManager::Instance()->MainCameraController(); }

BulletPastRoomController* BulletPastRoomController::Find(BulletRoomCategory room) {
    for (BulletPastRoomController* director : FindAll<BulletPastRoomController>(true))
        if (director->RoomIdentifier == room) return director;
    return nullptr;
}

// Worked out from the component's position at each call, so the object has to stand inside the
// room it directs.
RoomHandler* BulletPastRoomController::Room() const { return GetAbsoluteRoom(XY(transform()->Position())); }

Routine BulletPastRoomController::Begin() {
    co_await PastStage::FloorReady();
    const PlayerController* second = GameManager::IsLocalCoop() ? GameManager::Instance()->SecondaryPlayer() : nullptr;
    // Each room's component comes through here, so the gun may already have been taken by another
    // one.
    if (second && second->CurrentGun()) second->inventory->DestroyCurrentGun();
    switch (RoomIdentifier) {
        case BulletRoomCategory::ROOM_A: SetUpRoomA(); break;
        case BulletRoomCategory::ROOM_B: SetUpRoomB(); break;
        case BulletRoomCategory::ROOM_C: SetUpRoomC(); break;
        case BulletRoomCategory::ROOM_D: break;
    }
    co_await Seconds(1);
    // The exit is closed before the flag goes up, so EachFrame starts its test with a closed exit.
    if (RoomIdentifier == BulletRoomCategory::ROOM_A) ExitWarp->DISABLED_TEMPORARILY = true;
    m_readyForTests = true;
}

// --- The old bullet's cell ---

void BulletPastRoomController::SetUpRoomA() {
    // The hall's exit stays shut until HandleRoomBCleared opens it. The rooms B, C and D have to
    // exist, as the results of Find are used untested.
    Find(BulletRoomCategory::ROOM_B)->ExitWarp->DISABLED_TEMPORARILY = true;
    RoomHandler* lair = Find(BulletRoomCategory::ROOM_C)->Room();
    lair->TargetPitfallRoom = Find(BulletRoomCategory::ROOM_D)->Room();
    // Bound to the cell's component although the fall happens in the lair, so this object has to
    // outlive the player's stay in the cell.
    lair->OnTargetPitfallRoom.Add<&BulletPastRoomController::PitfallIntoVazerRoom>(this);
    // Comes after the links between the rooms, which are needed even in a cell without a trigger.
    if (!OldBulletTalkTrigger) return;
    const std::vector<TalkDoerLite*> talkers = Room()->GetComponentsInRoom<TalkDoerLite>();
    // The first talker found in the room replaces the one set on the component; an empty room
    // keeps the set one.
    if (!talkers.empty()) OldBulletTalkDoer = talkers.front();
    OldBulletTalkTrigger->OnEnterTrigger.Add<&BulletPastRoomController::WalkedByOldBullet>(this);
}

void BulletPastRoomController::WalkedByOldBullet(SpeculativeRigidbody*, SpeculativeRigidbody*, CollisionData*) {
    // The talk starts by itself as long as the gift has not been given. A missing talker, story or
    // variable ends it quietly.
    auto* story = OldBulletTalkDoer ? OldBulletTalkDoer->GetComponent<ScriptrailFsm>() : nullptr;
    const auto* given = story ? story->FindVariable<bool>("giftGiven") : nullptr;
    if (given && !*given) story->SendEvent("playerInteract");
}

// Nobody leaves without a gun.
void BulletPastRoomController::EachFrame() {
    // Once the exit is open the last test ends this at once, so dropping the gun later doesn't
    // close it again.
    if (!m_readyForTests || RoomIdentifier != BulletRoomCategory::ROOM_A || !ExitWarp->DISABLED_TEMPORARILY) return;
    const PlayerController* player = LeadingPlayer();
    if (player && player->CurrentGun()) ExitWarp->DISABLED_TEMPORARILY = false;
}

// --- The sorting hall ---

void BulletPastRoomController::SetUpRoomB() {
    Room()->Entered.Add<&BulletPastRoomController::PlayerEntered>(this);
    Room()->OnEnemiesCleared.Add<&BulletPastRoomController::HandleRoomBCleared>(this);
    // The trigger sleeps during the fight, so the door can't be set off before the hall is
    // cleared.
    ThroneRoomDoorTrigger->SetEnabled(false);
    ThroneRoomDoorTrigger->OnEnterTrigger.Add<&BulletPastRoomController::EnteredThroneDoorTrigger>(this);
    SetIsCutOff(true);
}

// It opens only when all are dead, and nobody shall hide behind it until then.
void BulletPastRoomController::SetIsCutOff(bool value) const {
    // Cells level with the door's lower edge or above it leave the grid: with the edge at 40.5,
    // row 41 is cut off and row 40 stays. Calling it with false joins the same cells again,
    // provided the door has not moved up or down.
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    const float gate = ThroneRoomDoor->UnitBottomLeft().y;
    for (const IntVector2 cell : Room()->roomCells)
        if (static_cast<float>(cell.y) >= gate) floor[cell]->isGridConnected = !value;
}

void BulletPastRoomController::PlayerEntered(PlayerController*) {
    // Shuts the players in with the enemies.
    if (RoomHandler* room = Room()) room->SealRoom();
}

void BulletPastRoomController::HandleRoomBCleared() {
    if (ThroneRoomDoorTrigger) {
        ThroneRoomDoorTrigger->SetEnabled(true);
        // The body was switched off during the fight, so it is set up afresh after being switched
        // on.
        ThroneRoomDoorTrigger->Reinitialize();
    }
    ExitWarp->DISABLED_TEMPORARILY = false;
    SetIsCutOff(false);
}

void BulletPastRoomController::EnteredThroneDoorTrigger(SpeculativeRigidbody*, SpeculativeRigidbody*, CollisionData*) {
    // Unbound at the first touch; otherwise a second step into the trigger would start another
    // door routine beside the first.
    ThroneRoomDoorTrigger->OnEnterTrigger.Remove<&BulletPastRoomController::EnteredThroneDoorTrigger>(this);
    if (ThroneRoomDoor) StartRoutine(MoveThroneRoomDoor());
}

Routine BulletPastRoomController::MoveThroneRoomDoor() {
    constexpr float kTime = 10, kPuffGap = 0.2f;
    MainCamera()->DoContinuousScreenShake(ThroneRoomDoorShake, this);
    HeldSound::Begin(this, kQuake);
    float nextPuff = 0;
    co_await Over(kTime, [&](float part, float elapsed) {
        // The speed follows a curve through 0, 1 and 0, so the door starts gently, moves left at
        // up to one unit a second and slows down again.
        ThroneRoomDoor->Velocity = {-OrvikMathCollege::DoubleLerpSmooth(0, 1, 0, part), 0};
        // Catches up after a slow frame: if the first step already stands at 0.5 seconds, the
        // puffs due at 0, 0.2 and 0.4 are all drawn now. Each appears with a chance equal to the
        // door's speed at its time, so the dust is thickest in mid-course.
        for (; elapsed > nextPuff; nextPuff += kPuffGap)
            if (OrvikMathCollege::DoubleLerpSmooth(0, 1, 0, nextPuff / kTime) > Random::Value())
                ThroneRoomDoorVfx.SpawnAtPosition(
                    OrvikUtility::RandomVector2(ThroneRoomDoor->UnitBottomLeft(), ThroneRoomDoor->UnitBottomRight()));
    });
    MainCamera()->StopContinuousScreenShake(this);
    Audio::Post(kQuakeEnd, gameObject());
    // The body would go on with its last velocity if it weren't cleared.
    ThroneRoomDoor->Velocity = {};
}

// --- Virere's lair ---

void BulletPastRoomController::SetUpRoomC() {
    const Vector2 chunk = VirereFloorChunk->transform()->Position();
    // The position is rounded before the offset: a chunk at (10.2, 20.6) becomes (10, 21) and
    // gives the base (12, 23). WayDown and HoldLairFloor both count from this cell.
    m_virereFloorBasePosition = ToIntVector2(chunk, VectorConversions::Round) + IntVector2(2, 2);
    // Keeps the 4 by 4 patch as floor until TriggerMagusFloorBreak lets go of it.
    HoldLairFloor(true);
}

void BulletPastRoomController::HoldLairFloor(bool holds) const { HoldFloor(m_virereFloorBasePosition, {4, 4}, holds); }

// Speaks in his place.
void BulletPastRoomController::StandIn(TalkDoerLite& talker, const Transform& boss) const {
    talker.gameObject()->SetActive(true);
    talker.transform()->SetPosition(boss.Position());
    // The body has to learn of the new place before it is made solid there.
    talker.specRigidbody()->Reinitialize();
    BecomeSolid(talker.specRigidbody());
    talker.sprite()->SetIsPerpendicular(true);
    talker.sprite()->HeightOffGround = -1;
    talker.sprite()->UpdateZDepth();
}

// Hides the boss behind a talker on the same spot, lets that one speak, then swaps them back and
// starts the fight's intro. The transform has to belong to an AIActor, which is used untested.
Routine BulletPastRoomController::HandleVirereIntro(Ref<Transform> bossTransform) {
    auto* boss = bossTransform->GetComponent<AIActor>();
    boss->ToggleRenderers(false);
    StandIn(*VirerePreDeathTalker, *bossTransform);
    PastStage::LookAt(VirerePreDeathTalker->specRigidbody()->UnitCenter());
    co_await PastStage::Talk(VirerePreDeathTalker);
    // Taken out before the boss returns, as both bodies stand in the same place.
    VirerePreDeathTalker->specRigidbody()->SetEnabled(false);
    VirerePreDeathTalker->gameObject()->SetActive(false);
    boss->ToggleRenderers(true);
    // Starts each intro found in this room, so the component has to share the room with the boss.
    // Enemies without one are passed over.
    for (const AIActor* enemy : Room()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (auto* intro = enemy ? enemy->GetComponent<GenericIntroDoer>() : nullptr)
            intro->TriggerSequence(LeadingPlayer(), false);
}

Routine BulletPastRoomController::HandleVirereDeath(Ref<Transform> bossTransform) {
    StandIn(*VirerePostDeathTalker, *bossTransform);
    co_await PastStage::Talk(VirerePostDeathTalker);
    // The death animation may need a moment to begin; tested at once, it would count as finished.
    co_await Seconds(1);
    while (VirerePostDeathTalker->aiAnimator()->IsPlaying("die")) co_await NextFrame();
    VirerePostDeathTalker->gameObject()->Destroy();
    MainCamera()->DoContinuousScreenShake(VirerePostDeathShake, this);
    HeldSound::Begin(this, kQuake);
    co_await Seconds(3);
    TriggerMagusFloorBreak();
    Audio::Post(kQuakeEnd, gameObject());
    co_await Seconds(1);
    // Bound after the floor has broken, so nobody is pulled down while it is still whole.
    if (VirereFlightCollider)
        VirereFlightCollider->OnTriggerCollision.Add<&BulletPastRoomController::HandleFlightCollider>(this);
    MainCamera()->StopContinuousScreenShake(this);
}

void BulletPastRoomController::TriggerMagusFloorBreak() {
    if (!VirereFloorChunk) return;
    // The renderer that goes off at the end of this animation is also the sign by which WayDown
    // knows of the hole.
    VirereFloorChunk->PlayAndDisableRenderer("virere_lair_burst");
    HoldLairFloor(false);
}

std::optional<Vector2> BulletPastRoomController::WayDown() const {
    // Empty while the chunk is still drawn. After that it gives the middle of the 4 by 4 patch: a
    // base of (12, 23) yields (14, 25).
    if (!VirereFloorChunk || VirereFloorChunk->renderer()->IsEnabled()) return std::nullopt;
    return m_virereFloorBasePosition.ToVector2() + Vector2(2, 2);
}

// Who flies over the hole is drawn in too.
void BulletPastRoomController::HandleFlightCollider(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    constexpr float kPatience = 0.5f;
    if (GameManager::Instance()->IsLoadingLevel()) return;
    auto* player = body->GetComponent<PlayerController>();
    if (!player || !player->IsFlying()) return;
    // The time adds up over separate visits, since nothing sets it back: 0.3 seconds now and 0.25
    // later pass the limit of 0.5. Walking players don't count.
    m_timeHovering += OrvikTime::DeltaTime();
    if (m_timeHovering > kPatience) player->ForceFall();
}

// While the picture fades, Vazer's intro gets a very fast camera and can't be skipped; after five
// seconds both are set to their usual values. Without such a boss there is just the fade.
Routine BulletPastRoomController::DoVazerPitfall() {
    constexpr float kTime = 5;
    Pixelator::Instance()->FadeToBlack(kTime, true);
    GenericIntroDoer* intro = nullptr;
    for (const AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy && enemy->GetComponent<VazerIntroDoer>()) intro = enemy->GetComponent<GenericIntroDoer>();
    if (!intro) co_return;
    // Held as a Ref, because the boss may be destroyed during the wait and is tested again after
    // it.
    const Ref boss = intro;
    boss->cameraMoveSpeed = 100;
    boss->SuppressSkipping = true;
    co_await InvariantSeconds(kTime);
    if (!boss) co_return;
    boss->cameraMoveSpeed = 15;
    boss->SuppressSkipping = false;
}

// --- The ending ---

void BulletPastRoomController::TriggerBulletmanEnding() {
    // The other rooms' components ignore the call, so the flag and the count of killed pasts are
    // written by the last room alone.
    if (RoomIdentifier != BulletRoomCategory::ROOM_D) return;
    GameStatsManager::Instance()->SetCharacterSpecificFlag(CharacterSpecificTombrelFlags::KILLED_PAST, true);
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::TIMES_KILLED_PAST, 1);
    PastEnding::EndRun();
    StartRoutine(TriggerBulletmanEnding_CR());
}

static void ShowPlayers(bool areShown) {
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->SetIsVisible(areShown);
}

Routine BulletPastRoomController::TriggerBulletmanEnding_CR() {
    Pixelator* picture = Pixelator::Instance();
    PastCameraUtility::LockConversation(MainCamera()->transform()->Position());
    co_await Seconds(1.5f);
    picture->SetVignettePower(5);
    // Remembered before the floor is swept and the players are hidden; the quad and the camera
    // both use this one point.
    const Vector2 place = LeadingPlayer()->CenterPosition();
    PastEnding::SweepFloor();
    ShowEndingPictures();
    ShowPlayers(false);  // they are in them
    picture->DoOcclusionLayer = false;
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->SetInputOverride("ending");
    if (BulletmanEndingQuad) GameObject::Instantiate(BulletmanEndingQuad, ToVector3ZUp(place));
    PastCameraUtility::HoldCamera(true, false);
    PastStage::LookAt(place);
    picture->FadeToBlack(1, true, 0.5f);
    co_await Seconds(5.5f);
    co_await PastEnding::Freeze(gameObject());
    // The players, the camera and the vignette are put back before the credits start.
    ShowPlayers(true);
    PastCameraUtility::HoldCamera(false, false);
    picture->SetVignettePower(1);
    co_await PastEnding::RollCredits(gameObject(), true);
}

void BulletPastRoomController::ShowEndingPictures() {
    constexpr float kHeight = 3;
    // Without a first picture nothing is made, and the ending goes on without the animation. This
    // also keeps the list from being empty in AnimateBulletmanEnding, which divides by its size.
    if (BulletmanEndingFrames.empty() || !BulletmanEndingFrames.front()) return;
    GameObject* pictures = GameObject::Create("ending sprite");
    pictures->transform()->SetPosition(ToVector3ZUp(LeadingPlayer()->CenterPosition(), 1));
    auto* sprite = pictures->AddComponent<spkSprite>();
    auto* frame = pictures->AddComponent<spkSpriteFromTexture>();
    frame->Create(spkSpriteCollectionSize::Explicit(0.5f, 16), BulletmanEndingFrames.front(),
                  spkBaseSprite::Anchor::MiddleCenter);
    GameObjectExtensions::SetLayerRecursively(pictures, Layers::FG_Critical);
    auto* light = pictures->AddComponent<AdditionalOrvikLight>();
    light->LightIntensity = 1;
    light->LightRadius = 20;
    sprite->renderer()->sortingLayer = SortingLayer::Foreground;  // as the night around them
    // The height grows with the position, so a place further up the map gets a larger one: at y 12
    // it is 15.
    sprite->HeightOffGround = pictures->transform()->Position().y + kHeight;
    sprite->UpdateZDepth();
    StartRoutine(AnimateBulletmanEnding(frame));
}

// Runs until the sprite is destroyed. The rest of the time is carried over, so the pace stays
// even: a change at 0.18 seconds leaves 0.005 for the next picture. After the last picture it
// begins again with the first.
Routine BulletPastRoomController::AnimateBulletmanEnding(Ref<spkSpriteFromTexture> sft) {
    constexpr float kFrameTime = 0.175f;
    size_t index = 0;
    for (float elapsed = 0; sft; co_await NextFrame()) {
        elapsed += OrvikTime::DeltaTime();
        if (elapsed <= kFrameTime) continue;
        elapsed -= kFrameTime;
        index = (index + 1) % BulletmanEndingFrames.size();
        sft->Create(sft->spriteCollectionSize, BulletmanEndingFrames[index], spkBaseSprite::Anchor::MiddleCenter);
    }
}
