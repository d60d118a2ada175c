/*
 * Begins and ends a boss's intro and keeps both co-op peers in step. An entering player, a trigger
 * zone or the other peer leads to TriggerSequence, whose routine stops the game, takes the camera
 * and, two frames later, sets m_isRunning; from then on InvariantUpdate drives the phases.
 * EndSequence gives everything back, whether the phases ran out or the peer reported the end.
 * Whatever StopTheGame takes is registered under the boss's game object and has to be released
 * under the same one. m_holdsGame covers the time from the stop to the release, so that a boss
 * destroyed in between still frees the game.
 */
#include "bosses/common/GenericIntroDoer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "bosses/common/CutsceneMotion.h"
#include "bosses/common/PortraitSlideSettings.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/enemies/SuperReaperController.h"
#include "bosses/gull/ZivuvezIvovIntroDoer.h"
#include "core/OrvikTime.h"
#include "core/shown/BossBars.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/DungeonFloorMusicController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/GlobalGuids.h"
#include "run/RunData.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"

CLASS(GenericIntroDoer, TimeInvariantBehaviour, triggerType, initialDelay, cameraMoveSpeed, specifyIntroAiAnimator,
      BossMusicEvent, PreventBossMusic, InvisibleBeforeIntroAnim, preIntroAnim, preIntroDirectionalAnim, introAnim,
      introDirectionalAnim, continueAnimDuringOutro, AdditionalHeightOffset, SkipBossCard, portraitSlideSettings,
      HideGunAndHand, cameraFocus, roomPositionCameraFocus, restrictPlayerMotionToRoom, zovedoduLock);
WORLD_STATIC(GenericIntroDoer::SkipFrame);

static constexpr const char *kInputOverride = "BossIntro", *kGunReason = "genericIntro";

// Stays null for a boss without such a component, which is why each use checks it.
void GenericIntroDoer::WhenCreated() { m_specificIntroDoer = GetComponent<SpecificIntroDoer>(); }

void GenericIntroDoer::ConfigureOnPlacement(RoomHandler* room) {
    m_room = room;
    room->Entered.Add<&GenericIntroDoer::PlayerEntered>(this);
}

void GenericIntroDoer::WhenDestroyed() {
    if (m_room) m_room->Entered.Remove<&GenericIntroDoer::PlayerEntered>(this);
    ModifyCamera(false);
    // EndSequence and BreakOff clear m_holdsGame, so this runs only if the boss goes while the
    // game still stands.
    if (m_holdsGame && GameManager::HasInstance()) BreakOff();
    TimeInvariantBehaviour::WhenDestroyed();
}

// The specific intro's own place comes first, then the body's center, then the middle of the
// placeable, and last the bare position. A placeable of 4 by 2 at (10, 20) gives (12, 21).
Vector2 GenericIntroDoer::BossCenter() const {
    if (std::optional<Vector2> place =
            m_specificIntroDoer ? m_specificIntroDoer->OverrideIntroPosition() : std::nullopt)
        return *place;
    if (specRigidbody()) return specRigidbody()->UnitCenter();
    Vector2 position = transform()->Position();
    if (const DungeonPlaceableBehaviour* placeable = dungeonPlaceable())
        return position + Vector2(placeable->placeableWidth, placeable->placeableHeight) / 2;
    return position;
}

AIAnimator* GenericIntroDoer::IntroAnimator() const {
    return specifyIntroAiAnimator ? specifyIntroAiAnimator.Get() : aiAnimator();
}

// Leaves out this intro itself, so callers can end or ask the others without coming back to
// themselves.
std::vector<GenericIntroDoer*> GenericIntroDoer::OtherIntrosInRoom() const {
    std::vector<GenericIntroDoer*> intros;
    if (!m_room) return intros;
    for (const AIActor* enemy : m_room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        auto* intro = enemy ? enemy->GetComponent<GenericIntroDoer>() : nullptr;
        if (intro && intro != this) intros.push_back(intro);
    }
    return intros;
}

// --- The beginning ---

// Both may have come in together: then the fight has been shut in already.
static void LetBothIn(RoomHandler* room) {
    // Has to come before TriggerSequence, whose routine sets IsBossIntro; after that the room
    // would no longer be unsealed.
    if (room && !GameManager::IsBossIntro) room->UnsealRoom(true);
}

// Finds the intro by the boss's object name, so the name must be the same on both peers. Only
// intros that start on entering the room are considered; if none fits, the other kind of intro is
// tried, whatever the name.
static const PlayerEvent<std::string> s_start({1195524626, 3668390441}, [](const std::string& name) {
    if (!IsAnybodyHere()) return;
    for (GenericIntroDoer* intro : FindAll<GenericIntroDoer>(true))
        if (intro->Name() == name && intro->triggerType == GenericIntroDoer::TriggerType::PlayerEnteredRoom)
            return intro->PlayerEnteredForNet();
    if (auto* intro = FindFirst<ZivuvezIvovIntroDoer>(true); intro && intro->MayBegin()) {
        LetBothIn(intro->Room());
        intro->PlayerEnteredForNet();
    }
});
// Unlike the start, the end is matched by name alone, so it also reaches intros begun by a trigger
// zone.
static const PlayerEvent<std::string> s_end(
    {3981905347, 711133917},
    [](const std::string& name) {
        if (!IsAnybodyHere()) return;
        for (GenericIntroDoer* intro : FindAll<GenericIntroDoer>(true))
            if (intro->Name() == name) return intro->EndSequenceForNet();
        if (auto* intro = FindFirst<ZivuvezIvovIntroDoer>(true)) intro->EndSequenceForNet();
    },
    EventPath::ToAll);

void GenericIntroDoer::TellStart(const std::string& name) { s_start.Tell(name); }
void GenericIntroDoer::TellEnd(const std::string& name) { s_end.Tell(name); }

void GenericIntroDoer::EndForTheDead() {
    if (!GameManager::IsBossIntro) return;
    // Intros that aren't running merely note the end, or ignore it if they were never triggered,
    // so it is fine to call it on all of them.
    for (GenericIntroDoer* intro : FindAll<GenericIntroDoer>(true)) intro->EndSequenceForNet();
    if (auto* intro = FindFirst<ZivuvezIvovIntroDoer>(true)) intro->EndSequenceForNet();
}

void GenericIntroDoer::PlayerEntered(PlayerController* player) {
    // Only the own player's entry is told to the peer, so that the message isn't sent back and
    // forth.
    bool isOwnPlayer = player == OwnPlayer();
    if (isOwnPlayer && triggerType == TriggerType::PlayerEnteredRoom) TellStart(Name());
    SpawnAngryToadie();
    if (triggerType == TriggerType::PlayerEnteredRoom) TriggerSequence(player, false);
}

void GenericIntroDoer::PlayerEnteredForNet() {
    // Has to stand before LetBothIn, or a returning player would open the room in the middle of
    // the fight.
    if (m_hasBeenTriggered) return;  // he comes back into the fight, which stays shut in
    LetBothIn(m_room);
    SpawnAngryToadie();
    if (triggerType == TriggerType::PlayerEnteredRoom)
        TriggerSequence(GameManager::Instance()->SecondaryPlayer(), true);
}

// One that saw its king die comes after the players.
void GenericIntroDoer::SpawnAngryToadie() {
    constexpr int kLastFloor = 4;
    if (!GameManager::HasInstance()) return;
    GameManager* game = GameManager::Instance();
    bool isBoss = healthHaver() && !healthHaver()->IsSubboss();
    // Bosses that aren't subbosses, up to floor 4, qualify.
    if (!game->RunData->SpawnAngryToadie || !isBoss || game->CurrentFloor() > kLastFloor) return;
    if (Name().starts_with("BossStatues") || Name().starts_with("ZezizIduv")) return;
    AIActor* toadie = EnemyDatabase::GetOrLoadByGuid(GlobalEnemyGuids::ZivudaZivaToadieAngry);
    AIActor::Spawn(toadie, specRigidbody()->UnitBottomRight() + Vector2(2.5f, 0.25f), aiActor()->parentRoom, true);
    // Cleared only once it has been spawned, so a boss ruled out above leaves it for a later one.
    game->RunData->SpawnAngryToadie = false;
}

void GenericIntroDoer::TriggerSequence(PlayerController* enterer, bool isNet) {
    // Several paths lead here for the same boss, such as the room event and the peer's message;
    // the first one wins.
    if (std::exchange(m_hasBeenTriggered, true)) return;
    Routines::Start(nullptr, this, FrameDelayedTriggerSequence(enterer, isNet));  // goes on without the boss
    if (GameNetPortal::IsMultiplayerMode() && m_room && IsAnybodyHere()) PlaceInRoom(enterer);
}

Routine GenericIntroDoer::FrameDelayedTriggerSequence(Ref<PlayerController> enterer, bool isNet) {
    // The routine isn't tied to the boss's life, so this reference tells after the waits whether
    // the boss still exists.
    Ref<GenericIntroDoer> self = this;
    // When the peer began the intro, a disabled actor doesn't hold it up; a disabled intro does in
    // either case.
    if (!IsEnabled() || (!isNet && aiActor() && !aiActor()->IsEnabled())) co_return;
    if (m_room) m_room->Entered.Remove<&GenericIntroDoer::PlayerEntered>(this);
    InputManagerEx::AniHideTouchControl({}, {}, true);
    // Another intro already running in the room keeps the game and the camera. This has to be
    // asked before StopTheGame, because leaving afterwards would keep time at zero. Two that begin
    // in the same frame both get past it, since neither runs yet.
    if (std::ranges::any_of(OtherIntrosInRoom(), &GenericIntroDoer::IsRunning)) co_return;
    SwitchMusic();
    StopTheGame();
    if (aiAnimator()) aiAnimator()->SetEnabled(false);
    if (renderer()) renderer()->SetEnabled(true);
    if (HideGunAndHand && aiShooter()) aiShooter()->ToggleGunAndHandRenderers(false, kGunReason);
    StaticReferenceManager::DestroyAllProjectiles();
    HandlePlayerWalkIn(enterer);
    TakeCamera();
    // Comes before PlayerWalkedIn, so a specific intro can still change what has been set here.
    PlayPreIntro();
    if (m_specificIntroDoer) m_specificIntroDoer->PlayerWalkedIn(enterer, m_animators);
    co_await NextFrame();
    co_await NextFrame();
    // If the boss is gone, WhenDestroyed has already called BreakOff, and nothing is left to undo.
    if (!self) co_return;
    if (FloorMap* map = FloorMap::Instance()) map->TemporarilyPreventMinimap.Hold(gameObject());
    m_isRunning = true;
    // The peer's end may have arrived during the two frames, when EndSequenceForNet could only
    // note it; now it can be carried out.
    if (m_isOverForNet) EndSequenceForNet();
}

void GenericIntroDoer::SwitchMusic() {
    if (PreventBossMusic) return;
    // The specific intro's choice comes before the boss's own event, and the general theme is the
    // last resort.
    std::string music = m_specificIntroDoer ? m_specificIntroDoer->OverrideBossMusicEvent() : "";
    if (music.empty()) music = BossMusicEvent;
    if (music.empty()) music = "Play_MUS_Boss_Theme_Zezidurav";
    GameManager::Instance()->DungeonMusicController()->SwitchToBossMusic(music, gameObject());
}

void GenericIntroDoer::StopTheGame() {
    // Set before anything is taken, so BreakOff also covers a boss that goes before m_isRunning is
    // set.
    m_holdsGame = true;
    if (FloorMap* map = FloorMap::Instance()) map->ToggleMinimap(false);
    // Game time stands still from here on; the intro itself moves by the real time that
    // InvariantUpdate gets.
    OrvikTime::RegisterTimeScaleMultiplier(0, gameObject());
    GameManager* game = GameManager::Instance();
    GameManager::IsBossIntro = true;
    for (PlayerController* player : game->AllPlayers())
        if (player) player->SetInputOverride(kInputOverride);
    GamePause::Forbid(gameObject());
    Hud::Hide();
}

void GenericIntroDoer::TakeCamera() {
    m_camera = GameManager::Instance()->MainCameraController();
    m_camera->SetManualControl(this, true, false);
    // Starts the override where the camera already is, so that it stays there until the first
    // motion moves it.
    m_camera->OverridePosition = m_camera->transform()->Position();
}

void GenericIntroDoer::PlayPreIntro() {
    // LowerSprites takes the same offset off again, so AdditionalHeightOffset must not change in
    // between.
    RaiseSprites(AdditionalHeightOffset);
    if (InvisibleBeforeIntroAnim) ShowBoss(false);
    if (!preIntroAnim.empty()) spriteAnimator()->Play(preIntroAnim);
    if (!preIntroDirectionalAnim.empty()) IntroAnimator()->PlayUntilFinished(preIntroDirectionalAnim);
}

void GenericIntroDoer::ShowBoss(bool isShown) {
    if (aiActor()) aiActor()->ToggleRenderers(isShown);
}

void GenericIntroDoer::RaiseSprites(float height) {
    if (height == 0) return;
    // The parts all move by the same amount and keep their order among themselves. A negative
    // height lowers them.
    for (auto* part : gameObject()->GetComponentsInChildren<spkBaseSprite>()) part->HeightOffGround += height;
    sprite()->UpdateZDepth();
}

void GenericIntroDoer::LetBodiesCollide() {
    for (auto* body : gameObject()->GetComponentsInChildren<SpeculativeRigidbody>()) body->CollideWithOthers = true;
    for (auto* actor : gameObject()->GetComponentsInChildren<AIActor>()) actor->IsGone = false;
}

// --- The end ---

void GenericIntroDoer::EndSequence(bool isChildSequence) {
    // An intro that never got as far as running has only its hold on time cleared.
    if (!m_isRunning) {
        OrvikTime::ClearMultiplier(gameObject());
        return;
    }
    if (!isChildSequence) {
        // The others are ended as children, which don't end their neighbors in turn; otherwise two
        // bosses in a room would call each other without end.
        for (GenericIntroDoer* other : OtherIntrosInRoom()) other->EndSequence(true);
        GiveScreenBack();
    }
    GiveCameraBack();  // two who began at once have both taken it
    if (HideGunAndHand && aiShooter()) aiShooter()->ToggleGunAndHandRenderers(true, kGunReason);
    if (aiAnimator()) aiAnimator()->SetEnabled(true);
    if (renderer()) renderer()->SetEnabled(true);
    if (spriteAnimator()) spriteAnimator()->SetEnabled(true);
    LetBodiesCollide();
    // After a skip this is the second call, since Skip has made it already; an EndIntro has to
    // bear being called twice.
    if (m_specificIntroDoer) m_specificIntroDoer->EndIntro();
    if (aiActor()) aiActor()->State = AIActor::ActorState::Normal;
    if (InvisibleBeforeIntroAnim) ShowBoss(true);
    if (FloorMap* map = FloorMap::Instance(); map && m_room) map->RevealMinimapRoom(m_room, true, true, true);

    for (auto* animator : gameObject()->GetComponentsInChildren<spkSpriteAnimator>())
        animator->alwaysUpdateOffscreen = true;
    SuperReaperController::PreventShooting = false;
    // Both are cleared before the listeners of OnIntroFinished run, so they see an intro that is
    // over, and destroying the boss later doesn't break it off again.
    m_isRunning = m_holdsGame = false;
    LetGameGoOn(gameObject());
    OnIntroFinished();
}

void GenericIntroDoer::GiveScreenBack() {
    BossBars::OnPresentationOver(healthHaver());
    GiveCameraBack();
}

void GenericIntroDoer::GiveCameraBack() {
    if (m_camera) m_camera->SetManualControl(this, false, false);
}

// The counterpart of StopTheGame. The boss passed in is the key under which time, the pause and
// the minimap were held, so a different object would release nothing.
void GenericIntroDoer::LetGameGoOn(GameObject* boss) {
    GameManager* game = GameManager::Instance();
    for (PlayerController* player : game->AllPlayers()) {
        if (!player) continue;
        // Dead players don't get their guns shown again, but their input override is cleared like
        // that of the others.
        if (player->healthHaver()->IsAlive()) player->ToggleGunRenderers(true);
        player->ClearInputOverride(kInputOverride);
    }
    GamePause::Allow(boss);
    Hud::Show();
    OrvikTime::ClearMultiplier(boss);
    GameManager::IsBossIntro = false;
    if (FloorMap* map = FloorMap::Instance()) map->TemporarilyPreventMinimap.LetGo(boss);
    InputManagerEx::AniShowTouchControl(true);
}

// Who is gone in the middle of it must not let time stand still for ever.
void GenericIntroDoer::BreakOff() {
    m_holdsGame = false;
    // Frees only what belongs to the game and the screen; the boss's own renderers and bodies are
    // left alone, as it is being destroyed.
    GiveScreenBack();
    LetGameGoOn(gameObject());
    if (auto* button = InputFunctionInteractKeyController::Instance()) button->UpdateToRecordView();
}

void GenericIntroDoer::EndSequenceForNet() {
    m_isOverForNet = m_hasBeenTriggered;  // after a pause of the line, the end may come with the beginning
    if (!m_isRunning) return;
    // True once StartCameraOutro has run. CameraOutro with m_phaseComplete still set, as right
    // after a skip, means that it is due but hasn't started.
    const bool hasOutro =
        m_currentPhase > Phase::CameraOutro || (m_currentPhase == Phase::CameraOutro && !m_phaseComplete);
    // The outro would have set up the camera and the players' bounds for the fight, so that is
    // made up for here.
    if (!hasOutro) HoldViewAndPlayers();
    // Without continueAnimDuringOutro the start of the outro has lowered the sprites already, and
    // a second time would sink them below their old height. With it they are lowered only in the
    // cleanup, which this call replaces.
    if (!hasOutro || continueAnimDuringOutro) LowerSprites();
    if (!preIntroDirectionalAnim.empty()) IntroAnimator()->EndAnimationIf(preIntroDirectionalAnim);
    GiveAnimatorsBack();
    if (m_specificIntroDoer) m_specificIntroDoer->OnCleanup();
    EndSequence(false);
    if (auto* button = InputFunctionInteractKeyController::Instance()) button->UpdateToRecordView();
}
