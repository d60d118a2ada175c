/*
 * Holds the game still while a second bird acts out the boss's entrance, then hands over to the
 * real one. Entering the room, here or over the net, starts FrameDelayedTriggerSequence, which
 * stops the game, hides the boss and sets m_isRunning. From then on InvariantUpdate, fed with real
 * time, runs the methods in kPhases in turn; a phase is left when a motion ends, a countdown runs
 * out or the boss card is gone. Finish, EndSequenceForNet and BreakOff are the ways out, and
 * m_holdsGame records whether the game still has to be given back.
 */
#include "bosses/gull/ZivuvezIvovIntroDoer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossRoomBounds.h"
#include "bosses/common/CutsceneMotion.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/common/PortraitSlideSettings.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "core/shown/BossBars.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/DepthLookupManager.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

CLASS(ZivuvezIvovIntroDoer, TimeInvariantBehaviour, initialDelay, cameraMoveSpeed, portraitSlideSettings,
      landingShakeSettings, featherShakeSettings, gullAnimator, feathersVFX, feathersDebris, numFeathersToSpawn);

// Taking a frame's time from the largest float leaves it unchanged, so a countdown set to this
// doesn't run out.
static constexpr float kForever = std::numeric_limits<float>::max();

const std::array<ZivuvezIvovIntroDoer::Phase, 15> ZivuvezIvovIntroDoer::kPhases = {
    &ZivuvezIvovIntroDoer::CameraToBoss, &ZivuvezIvovIntroDoer::WaitBefore,  &ZivuvezIvovIntroDoer::ShadowCrosses,
    &ZivuvezIvovIntroDoer::WaitAfter,    &ZivuvezIvovIntroDoer::SwoopDown,   &ZivuvezIvovIntroDoer::PickUpGun,
    &ZivuvezIvovIntroDoer::FlyOff,       &ZivuvezIvovIntroDoer::WaitOutside, &ZivuvezIvovIntroDoer::Drop,
    &ZivuvezIvovIntroDoer::Land,         &ZivuvezIvovIntroDoer::Flex,        &ZivuvezIvovIntroDoer::ShedFeathers,
    &ZivuvezIvovIntroDoer::ShowBossCard, &ZivuvezIvovIntroDoer::CameraBack,  &ZivuvezIvovIntroDoer::Finish};
// Positions in kPhases, counted from 0; a phase put in before them moves both.
static constexpr int kCardPhase = 12, kWayBackPhase = 13;

void ZivuvezIvovIntroDoer::ConfigureOnPlacement(RoomHandler* room) {
    m_room = room;
    room->Entered.Add<&ZivuvezIvovIntroDoer::TriggerSequence>(this);
}

void ZivuvezIvovIntroDoer::WhenDestroyed() {
    if (m_room) m_room->Entered.Remove<&ZivuvezIvovIntroDoer::TriggerSequence>(this);
    // If the boss went in the middle of the intro, time would stay at 0 and the HUD hidden without
    // this.
    if (m_holdsGame && GameManager::HasInstance()) BreakOff();
    TimeInvariantBehaviour::WhenDestroyed();
}

// --- The beginning ---

// A partner may come while it already fights, or dies.
bool ZivuvezIvovIntroDoer::MayBegin() const { return IsEnabled() && !m_hasBegun && healthHaver()->IsAlive(); }

void ZivuvezIvovIntroDoer::TriggerSequence(PlayerController* enterer) {
    if (!MayBegin()) return;
    // Only the own player's entry is reported; one that came over the net would otherwise be sent
    // back.
    if (enterer == OwnPlayer()) GenericIntroDoer::TellStart(Name());
    // Started on the GameManager and not on the boss; the routine checks self after each wait, as
    // the boss may be gone.
    Routines::Start(GameManager::Instance(), this, FrameDelayedTriggerSequence(enterer));
}

void ZivuvezIvovIntroDoer::PlayerEnteredForNet() {
    if (!MayBegin()) return;
    GameManager* game = GameManager::Instance();
    PlayerController* player = OwnPlayer();
    // A living player on this side is fetched to the one who entered, so that both are there for
    // the intro.
    if (player && !player->healthHaver()->IsDead()) player->ReuniteWithOtherPlayer(game->SecondaryPlayer(), false);
    TriggerSequence(game->SecondaryPlayer());
}

Routine ZivuvezIvovIntroDoer::FrameDelayedTriggerSequence(Ref<PlayerController> enterer) {
    Ref<ZivuvezIvovIntroDoer> self = this;
    // Asked again, since another trigger may have begun in between. m_hasBegun is set only behind
    // this check, so an entry turned down because of PreventPausing can be followed by a later
    // one.
    if (!MayBegin() || GameManager::Instance()->PreventPausing()) co_return;
    m_hasBegun = true;
    if (m_room) m_room->Entered.Remove<&ZivuvezIvovIntroDoer::TriggerSequence>(this);
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->AniHideTouchControl({}, {}, true);
    GatherCoopPlayers(enterer);
    StopTheGame();
    ShowBoss(false);
    StaticReferenceManager::DestroyAllProjectiles();
    HandlePlayerWalkIn(enterer);
    TakeCamera();
    if (!gullAnimator) MakePlaceholders();
    // The boss may be shown again in these first frames, and InvariantUpdate doesn't hide it
    // before m_isRunning is set.
    for (int i = 0; i < 2; ++i) {
        co_await NextFrame();
        if (!self) co_return;
        ShowBoss(false);
    }
    if (FloorMap* map = FloorMap::Instance()) map->TemporarilyPreventMinimap.Hold(gameObject());
    m_isRunning = true;
    // An end that came over the net during the two frames was only noted, and is carried out now.
    if (m_isOverForNet) EndSequenceForNet();
}

void ZivuvezIvovIntroDoer::GatherCoopPlayers(PlayerController* enterer) {
    if (!GameManager::IsLocalCoop()) return;
    PlayerController* other = GameManager::Instance()->GetOtherPlayer(enterer);
    if (other && !other->healthHaver()->IsDead()) other->ReuniteWithOtherPlayer(enterer, false);
}

void ZivuvezIvovIntroDoer::StopTheGame() {
    // Set first, so that WhenDestroyed gives back whatever is taken from here on.
    m_holdsGame = true;
    GameManager* game = GameManager::Instance();
    game->DungeonMusicController()->SwitchToBossMusic("Play_MUS_Boss_Theme_Gull", gameObject());
    // From here scaled time stands still: waits in the intro have to count frames or unscaled
    // seconds, and motions need the real frame time.
    OrvikTime::RegisterTimeScaleMultiplier(0, gameObject());
    GameManager::IsBossIntro = true;
    GamePause::Forbid(gameObject());
    Hud::Hide();
}

// Its shadow stays: it is that of the bird which plays the intro.
void ZivuvezIvovIntroDoer::ShowBoss(bool isShown) const {
    aiAnimator()->SetEnabled(isShown);
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), isShown);
    renderer()->SetEnabled(isShown);
}

void ZivuvezIvovIntroDoer::HandlePlayerWalkIn(PlayerController* leadPlayer) {
    if (!m_entrance.BeginWalkIn() || !m_room || !leadPlayer) return;
    const RoomHandler* from = BossEntrance::RoomTheyCameFrom(m_room);
    const RuntimeExitDefinition* exit = from ? m_room->GetExitDefinitionForConnectedRoom(from) : nullptr;
    if (!exit || !exit->upstreamExit || !exit->downstreamExit) return;
    const PrototypeRoomExit& door = *exit->upstreamExit->referencedExit;
    // With a room base of (10, 20), an attach point of (5, 1) and a direction of (0, 1) this gives
    // (14, 21).
    const IntVector2 cell = exit->upstreamRoom->area->basePosition + door.GetExitAttachPoint() - IntVector2::One() +
                            DungeonData::GetIntVector2FromDirection(door.exitDirection);
    const int way = exit->upstreamExit->TotalExitLength() + exit->downstreamExit->TotalExitLength();
    m_entrance.WalkIn(leadPlayer, door.exitDirection, cell, static_cast<float>(way));
}

void ZivuvezIvovIntroDoer::TakeCamera() {
    m_camera = GameManager::Instance()->MainCameraController();
    m_camera->SetManualControl(this, true, false);
    // Manual control starts from where the camera is, so it doesn't jump.
    m_camera->OverridePosition = m_camera->transform()->Position();
}

void ZivuvezIvovIntroDoer::MakePlaceholders() {
    gullAnimator = MakeBird();
    gunObject = MakeGun();
}

spkSpriteAnimator* ZivuvezIvovIntroDoer::MakeBird() {
    GameObject* bird = GameObject::Create("gull_placeholder");
    bird->transform()->SetPosition(transform()->Position());
    auto* picture = spkBaseSprite::AddComponent<spkSprite>(bird, sprite()->Collection(), sprite()->spriteId());
    auto* animator = spkSpriteAnimator::AddComponent(bird, spriteAnimator()->library, spriteAnimator()->defaultClipId);
    SpriteOutlineManager::AddOutlineToSprite(picture, Color::Black(), 0.5f);
    DepthLookupManager::ProcessRenderer(picture->renderer());
    // The tags on the copy's frames are looked up in the boss's own list of audio events.
    animator->AnimationEventTriggered.Add<&ZivuvezIvovIntroDoer::HandleAnimationEvent>(this);
    picture->UpdateZDepth();
    // Out of sight until SwoopDown; before that only the shadow gives the bird away.
    picture->renderer()->SetEnabled(false);
    SpriteOutlineManager::ToggleOutlineRenderers(picture, false);
    return animator;
}

GameObject* ZivuvezIvovIntroDoer::MakeGun() const {
    GameObject* gun = GameObject::Create("gull_gun_placeholder");
    gun->transform()->SetPosition(transform()->Position());
    auto* picture = spkBaseSprite::AddComponent<spkSprite>(gun, sprite()->Collection(), "gatling_gun_stationary");
    DepthLookupManager::ProcessRenderer(picture->renderer());
    picture->UpdateZDepth();
    picture->renderer()->SetEnabled(false);  // until he takes it out from under his wing
    return gun;
}

void ZivuvezIvovIntroDoer::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    if (!GameManager::AUDIO_ENABLED) return;
    for (const ActorAudioEvent& sound : aiActor()->animationAudioEvents)
        if (sound.eventTag == clip->GetFrame(frame).eventInfo) Audio::Post(sound.eventName, gameObject());
}

// --- Frame ---

void ZivuvezIvovIntroDoer::InvariantUpdate(float realDeltaTime) {
    // SkipFrame is used up by the one frame it drops, and is left alone while this intro isn't
    // running.
    if (!m_isRunning || !IsEnabled() || std::exchange(GenericIntroDoer::SkipFrame, false)) return;
    ShowBoss(false);  // the room shows it again
    // Goes over a copy, so the list may change while animations are updated. Entries can be null
    // once their objects are gone.
    for (spkSpriteAnimator* animator : std::vector(m_animators))
        if (animator) animator->UpdateAnimation(realDeltaTime);
    AdvanceMotions(realDeltaTime);
    UpdateSkip();
    // m_phaseComplete stays true until ShowBossCard has run, so the phase can't be left before the
    // card was asked for.
    if (m_currentPhase == kCardPhase && !m_phaseComplete && !m_waitingForBossCard) NextPhase();
    if (m_phaseComplete) {
        m_phaseComplete = false;
        (this->*kPhases[m_currentPhase])();
        // Finish has cleared m_isRunning and destroyed the bird, so nothing below may touch it.
        if (!m_isRunning) return;
    }
    // Counts only if the phase has set it; at 0 the phase waits for something else, such as a
    // motion. A phase that only waits therefore needs a time above 0, initialDelay included.
    if (m_phaseCountdown > 0) {
        m_phaseCountdown -= realDeltaTime;
        if (m_phaseCountdown <= 0) NextPhase();
    }
    // Moved on by hand, because the time scale is 0.
    if (feathersSystem) feathersSystem->Simulate(realDeltaTime);
    if (!gullAnimator) return;
    spkBaseSprite* bird = gullAnimator->sprite();
    bird->UpdateZDepth();
    if (!aiActor()->ShadowObject) return;
    Transform* shadow = aiActor()->ShadowObject->transform();
    Vector3 place = shadow->Position();
    // Only x follows the bird, so the shadow keeps its line on the ground while the bird climbs or
    // drops.
    place.x = gullAnimator->transform()->Position().x + bird->GetUntrimmedBounds().center.x;
    shadow->SetPosition(place);
}

void ZivuvezIvovIntroDoer::AdvanceMotions(float realDeltaTime) {
    const size_t removed =
        std::erase_if(activeMotions, [&](const Ref<CutsceneMotion>& motion) { return motion->Advance(realDeltaTime); });
    // One finished motion is enough to leave the phase, and several in one frame count as a single
    // step. The phases start one motion each; a second, slower one would run on into the next
    // phase and end that too early.
    if (removed > 0) NextPhase();
}

void ZivuvezIvovIntroDoer::GoToPhase(int phase) {
    // Past the end it stays at the last phase, 15 becoming 14. The method itself is called by
    // InvariantUpdate when it next sees m_phaseComplete.
    m_currentPhase = std::min(phase, static_cast<int>(kPhases.size()) - 1);
    m_phaseCountdown = 0;
    m_phaseComplete = true;
}

void ZivuvezIvovIntroDoer::UpdateSkip() {
    // Who came in fighting still presses buttons while the camera leaves him, and further presses don't delay its
    // return.
    const bool areButtonsHeard = m_currentPhase > 0 && m_currentPhase < kWayBackPhase;
    const bool isWanted =
        std::exchange(InputManagerEx::isNeedSkip, false) || (areButtonsHeard && GenericIntroDoer::WasSkipPressed());
    if (!isWanted) return;
    m_isSkipped = true;
    m_entrance.MaybeTeleportCoopPlayers();
    // Not straight to Finish: the camera still has to come back, and m_isSkipped makes it hurry.
    GoToPhase(kWayBackPhase);
    BossBars::OnPresentationOver(healthHaver());
    activeMotions.clear();
    LetBossFight();
}

void ZivuvezIvovIntroDoer::LetBossFight() {
    // A skip calls this and EndSequence calls it again, so whatever is added here has to bear
    // being done twice.
    specRigidbody()->CollideWithOthers = true;
    aiActor()->IsGone = false;
    aiActor()->State = AIActor::ActorState::Normal;
    for (auto* animator : gameObject()->GetComponentsInChildren<spkSpriteAnimator>())
        animator->alwaysUpdateOffscreen = true;
    if (m_camera) m_camera->AddFocusPoint(specRigidbody());  // until it is dead, or goes
}

// --- Phase by phase ---

void ZivuvezIvovIntroDoer::GlideBird(Vector2 goal, float speed, bool isSmooth) {
    auto motion = New<CutsceneMotion>(gullAnimator->transform(), goal, speed);
    motion->isSmoothStepped = isSmooth;
    activeMotions.push_back(motion);
}

void ZivuvezIvovIntroDoer::PlayForWholeClip(const std::string& name) {
    gullAnimator->Play(name);
    const spkSpriteAnimationClip* clip = gullAnimator->currentClip;
    // 12 frames at 8 a second give 1.5 seconds. The clip must exist and its fps must not be 0.
    m_phaseCountdown = static_cast<float>(clip->frames.size()) / clip->fps;
}

void ZivuvezIvovIntroDoer::PlayShadow(const std::string& name) const {
    if (m_shadowAnimator) m_shadowAnimator->Play(name);
}

// As far beside and above his place as he has to be, wings and all, in a picture of this size.
Vector2 ZivuvezIvovIntroDoer::OutOfSight() const {
    constexpr Vector2 kBird(4, 1.6f);
    // A view 30 wide and 16 high gives (15, 8) + (4, 1.6) = (19, 9.6).
    return (m_camera->MaxVisiblePoint() - m_camera->MinVisiblePoint()) / 2 + kBird;
}

void ZivuvezIvovIntroDoer::CameraToBoss() {
    if (auto* button = InputFunctionInteractKeyController::Instance())
        button->RecordAndUpdateView(InputFunctionInteractKeyType::Do);
    gullAnimator->transform()->SetPosition(transform()->Position() + Vector3(OutOfSight().x, 6, 0));
    SpriteOutlineManager::ToggleOutlineRenderers(gullAnimator->sprite(), false);
    activeMotions = {CutsceneMotion::Of(m_camera, specRigidbody()->UnitCenter(), cameraMoveSpeed)};
}

void ZivuvezIvovIntroDoer::WaitBefore() {
    m_phaseCountdown = initialDelay;
    m_entrance.MaybeTeleportCoopPlayers();
}

void ZivuvezIvovIntroDoer::ShadowCrosses() {
    if (aiActor()->ShadowObject) m_shadowAnimator = aiActor()->ShadowObject->GetComponent<spkSpriteAnimator>();
    if (m_shadowAnimator) m_animators.push_back(m_shadowAnimator);
    m_animators.push_back(gullAnimator);
    // In a view 30 wide the unseen bird goes from 19 right of its place to 19 left of it: 38 units
    // at 27 take about 1.4 seconds.
    GlideBird(gullAnimator->transform()->Position() - Vector3(2 * OutOfSight().x, 0, 0), 27, false);
    Audio::Post("Play_ANM_Gull_Shadow_01", gameObject());
}

void ZivuvezIvovIntroDoer::WaitAfter() { m_phaseCountdown = initialDelay / 2; }

void ZivuvezIvovIntroDoer::SwoopDown() {
    gullAnimator->renderer()->SetEnabled(true);
    SpriteOutlineManager::ToggleOutlineRenderers(gullAnimator->sprite(), true);
    PlayShadow("shadow_out");
    Audio::Post("Play_ANM_Gull_Intro_01", gameObject());
    // InvariantUpdate moves this animator on with real time; left enabled, it could be updated
    // from two places. GiveBirdBack turns it on again.
    gullAnimator->SetEnabled(false);
    gullAnimator->Play("fly");
    GlideBird(transform()->Position() + Vector3(0, 1, 0), 20, false);
}

void ZivuvezIvovIntroDoer::PickUpGun() {
    gunObject->Destroy();
    Transform* bird = gullAnimator->transform();
    // SwoopDown ended 1 above the boss's place; this sets the bird down on it.
    bird->SetPosition(bird->Position() - Vector3(0, 1, 0));
    PlayForWholeClip("pick_up");
    Audio::Post("Play_ANM_Gull_Lift_01", gameObject());
}

void ZivuvezIvovIntroDoer::FlyOff() {
    PlayShadow("shadow_in");
    gullAnimator->Play("fly_pick_up");
    // Taken back in WaitOutside, so the two amounts have to match.
    gullAnimator->sprite()->HeightOffGround += 3;
    // The height serves for both axes, which gives a climb at 45 degrees; leaving by the top edge
    // is enough to be out of sight.
    GlideBird(transform()->Position() + Vector3(1, 1, 0) * OutOfSight().y, 15, false);
}

void ZivuvezIvovIntroDoer::WaitOutside() {
    m_phaseCountdown = 0.1f;  // the room is empty meanwhile
    gullAnimator->sprite()->HeightOffGround -= 3;
    gullAnimator->Play("land_feathered");
    // Stopped at once, the clip waits until PlayLanding plays it again during the fall.
    gullAnimator->Stop();
}

void ZivuvezIvovIntroDoer::Drop() {
    aiActor()->ToggleShadowVisiblity(true);
    PlayShadow("shadow_out");
    Audio::Post("Play_ANM_Gull_Descend_01", gameObject());
    StartRoutine(PlayLanding());
    gullAnimator->transform()->SetPosition(transform()->Position() + Vector3(0, 50, 0));
    // 50 units at a speed of 50 come to one second, so the clip that PlayLanding starts after 0.8
    // begins shortly before the ground.
    GlideBird(transform()->Position(), 50, true);
}

Routine ZivuvezIvovIntroDoer::PlayLanding() {
    // Unscaled, as scaled seconds don't pass here. A skip may have removed the bird by the time
    // this returns.
    co_await UnscaledSeconds(0.8f);
    if (gullAnimator) gullAnimator->Play("land_feathered");
}

void ZivuvezIvovIntroDoer::Land() {
    m_camera->DoScreenShake(landingShakeSettings, std::nullopt);
    m_phaseCountdown = 0.5f;
}

void ZivuvezIvovIntroDoer::Flex() {
    std::erase(m_animators, m_shadowAnimator);
    PlayForWholeClip("awaken_feathered");
    Audio::Post("Play_ANM_Gull_Flex_01", gameObject());
}

void ZivuvezIvovIntroDoer::ShedFeathers() {
    Vector3 origin = transform()->Position() + sprite()->GetBounds().center;
    origin.z -= 5;
    if (feathersVFX) {
        const GameObject* shower = SpawnManager::SpawnVFX(feathersVFX, origin, feathersVFX->transform()->Rotation());
        feathersSystem = shower->GetComponent<ParticleSystem>();
        if (feathersSystem) feathersSystem->Play();
    }
    if (feathersDebris) ThrowFeathers(origin);
    m_camera->DoScreenShake(featherShakeSettings, std::nullopt);
    PlayForWholeClip("awaken_plucked");
}

void ZivuvezIvovIntroDoer::ThrowFeathers(Vector3 origin) const {
    for (int i = 0; i < numFeathersToSpawn; ++i) {
        // Evenly spaced: 8 feathers leave at 0, 45, 90 degrees and so on, each with its own
        // strength. With a count of 0 the loop never gets to the division.
        const float angle = 360.0f * static_cast<float>(i) / static_cast<float>(numFeathersToSpawn);
        const Vector2 force = OrvikMathCollege::DegreesToVector(angle, Random::Range(4.0f, 10.0f));
        auto* feather = SpawnManager::SpawnDebris(feathersDebris, origin)->GetComponent<DebrisObject>();
        feather->Trigger(Vector3(force.x, force.y, Random::Range(2.0f, 5.0f)), Random::Range(0.5f, 2.0f));
    }
}

void ZivuvezIvovIntroDoer::ShowBossCard() {
    Audio::Post("Play_UI_boss_intro_01", gameObject());
    // Time doesn't end this phase; InvariantUpdate does, once WaitForBossCard has cleared its
    // flag.
    m_phaseCountdown = kForever;
    StartRoutine(WaitForBossCard());
}

Routine ZivuvezIvovIntroDoer::WaitForBossCard() {
    m_waitingForBossCard = true;
    co_await BossBars::Present(healthHaver(), portraitSlideSettings, false);
    m_waitingForBossCard = false;
}

void ZivuvezIvovIntroDoer::CameraBack() {
    GiveBirdBack();
    m_camera->ForceUpdateControllerCameraState(CameraController::ControllerCameraState::RoomLock);
    constexpr float kHurry = 3;  // whoever has pressed a button doesn't wait
    activeMotions = {CutsceneMotion::Of(m_camera, std::nullopt, cameraMoveSpeed * (m_isSkipped ? kHurry : 1))};
}

void ZivuvezIvovIntroDoer::GiveBirdBack() {
    std::erase(m_animators, gullAnimator);
    if (gullAnimator) gullAnimator->SetEnabled(true);
}

void ZivuvezIvovIntroDoer::Finish() {
    RemovePlaceholders();
    GenericIntroDoer::TellEnd(Name());
    EndSequence();
    if (auto* button = InputFunctionInteractKeyController::Instance()) button->UpdateToRecordView();
}

void ZivuvezIvovIntroDoer::RemovePlaceholders() {
    if (gunObject) gunObject->Destroy();
    if (gullAnimator) gullAnimator->gameObject()->Destroy();
}

// --- The end ---

void ZivuvezIvovIntroDoer::EndSequenceForNet() {
    m_isOverForNet = GameManager::IsBossIntro;  // after a pause of the line, the end may come with the beginning
    // If the intro has not got past its first frames, FrameDelayedTriggerSequence reads the flag
    // and calls this again.
    if (!m_isRunning) return;
    // Does at once what a skip, CameraBack and Finish do between them, without the glide of the
    // camera and without TellEnd.
    activeMotions.clear();
    LetBossFight();
    GiveBirdBack();
    if (m_camera) m_camera->ForceUpdateControllerCameraState(CameraController::ControllerCameraState::RoomLock);
    RemovePlaceholders();
    EndSequence();
    if (auto* button = InputFunctionInteractKeyController::Instance()) button->UpdateToRecordView();
}

void ZivuvezIvovIntroDoer::EndSequence() {
    // A second end, from here or over the net, does nothing.
    if (!m_isRunning) return;
    BossRoomBounds::Hold(m_room);
    BossBars::OnPresentationOver(healthHaver());
    m_camera->SetManualControl(this, false);
    ShowBoss(true);
    LayShadowDown();
    LetBossFight();
    if (feathersSystem) feathersSystem->gameObject()->Destroy();
    // With m_holdsGame false, a later destruction of the boss doesn't run BreakOff.
    m_isRunning = m_holdsGame = false;
    GenericIntroDoer::LetGameGoOn(gameObject());
}

// As the usual intro does when its boss is gone.
void ZivuvezIvovIntroDoer::BreakOff() {
    m_holdsGame = false;
    RemovePlaceholders();
    if (m_camera) m_camera->SetManualControl(this, false, false);
    BossBars::OnPresentationOver(healthHaver());
    GenericIntroDoer::LetGameGoOn(gameObject());
    if (auto* button = InputFunctionInteractKeyController::Instance()) button->UpdateToRecordView();
}

void ZivuvezIvovIntroDoer::LayShadowDown() const {
    if (!aiActor()->ShadowObject) return;
    // During the intro the shadow's x followed the copy; here it goes back under the boss.
    aiActor()->ShadowObject->transform()->SetPosition(specRigidbody()->UnitCenter());
    PlayShadow("shadow_static");
    auto* shadow = aiActor()->ShadowObject->GetComponent<spkBaseSprite>();
    shadow->independentOrientation = true;
    shadow->SetIsPerpendicular(false);
    shadow->HeightOffGround = -1;
    shadow->UpdateZDepth();
}
