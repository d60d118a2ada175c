/*
 * Directs a past in two chains of routines: HandlePastIntro leads the hero from his arrival
 * through two talks and, if wanted, waves of enemies to the bosses, and OnBossKilled_CR runs the
 * ending. Talks are mostly started alongside and watched through IsTalking, so that the scene can
 * move the camera or the players meanwhile. Conversation locks and the held camera pass from step
 * to step: HearEmperor leaves the camera held, and StartBossFight lets it go.
 */
#include "world/pasts/RobotPastController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "bosses/common/BossKillCam.h"
#include "bosses/common/GenericIntroDoer.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Hud.h"
#include "dungeon/prototypes/RoomEventDefinition.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "guikit/qvGUIManager.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "text/TalkDoerLite.h"
#include "view/BloomEffect.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/pasts/PastEnding.h"
#include "world/pasts/PastStage.h"
#include "world/pasts/TerminatorPanelController.h"

CLASS(RobotPastController, PastDirector, InstantBossFight, DoWavesOfEnemies, WelcomeBot, EmperorBot, EmperorSprite,
      Crowd, WarpVFX, CritterIds);

static constexpr Vector2 kDown(0, -1);
static constexpr const char* kWarpSound = "Play_OBJ_chestwarp_use_01";

static CameraController* TheCamera() { return GameManager::Instance()->MainCameraController(); }

// Where the camera sees it and those before it.
Vector2 RobotPastController::BelowThrone() const { return EmperorSprite->WorldCenter() - Vector2(0, 3); }

void RobotPastController::WhenStarted() {
    if (InstantBossFight)
        PastStage::BeginAllFights();
    else
        StartRoutine(HandlePastIntro());
}

// --- The way to the throne ---

Routine RobotPastController::HandlePastIntro() {
    constexpr float kAudience = 12;
    co_await PastStage::FloorReady();
    if (const HealthHaver* boss = PastStage::WaitingBoss()) PastStage::HideUntilFight(boss->gameObject());
    co_await WarpIn();
    // Null when the prefab cannot be loaded; the story then goes on without the overlay.
    const Ref<TerminatorPanelController> panel = HandleTerminatorUIOverlay();
    while (panel && panel->IsActive) co_await NextFrame();
    StartRoutine(PastStage::Talk(WelcomeBot));
    PastStage::LookAt(Hero()->CenterPosition());
    Hero()->ForceIdleFacePoint(kDown, true);
    // Waits a frame before the first test, because the talk has only just been started.
    do co_await NextFrame();
    while (WelcomeBot->IsTalking());
    // The hero may walk from here on. The next scene begins when he is within 12 of the Emperor's
    // height: with the Emperor at y = 50, from y = 38.
    PastCameraUtility::UnlockConversation();

    while (Hero()->CenterPosition().y < EmperorBot->transform()->Position().y - kAudience) co_await NextFrame();
    co_await HearEmperor();
    if (DoWavesOfEnemies) co_await FightWaves();
    // A copy, because waking the hidden boss or starting a fight may change the shared list, which
    // would break a loop over it. An entry can also be gone by its turn, hence the test for null.
    const std::vector<Ref<HealthHaver>> all(StaticReferenceManager::AllHealthHavers.begin(),
                                            StaticReferenceManager::AllHealthHavers.end());
    // Awake before StartBossFight reaches for its components.
    if (HealthHaver* hidden = PastStage::WaitingBoss()) hidden->gameObject()->SetActive(true);
    for (HealthHaver* health : all)
        if (health && health->IsBoss()) StartRoutine(StartBossFight(health));
}

// Takes four seconds: two of an empty hall, one of the effect alone, and one to look at the hero
// after he has appeared in it.
Routine RobotPastController::WarpIn() {
    constexpr float kSilence = 2, kFlash = 1, kLook = 1;
    PastCameraUtility::LockConversation(Hero()->CenterPosition());
    Hero()->SetIsVisible(false);
    co_await Seconds(kSilence);
    SpawnManager::SpawnVFX(WarpVFX, ToVector3ZUp(Hero()->CenterPosition()), {}, true);
    Audio::Post(kWarpSound, gameObject());
    co_await Seconds(kFlash);
    Hero()->SetIsVisible(true);
    PastStage::LookAt(Hero()->CenterPosition());
    co_await Seconds(kLook);
}

// The world as it looks through the eyes of the one it was made for.
TerminatorPanelController* RobotPastController::HandleTerminatorUIOverlay() {
    GameObject* prefab = OrvikResources::Load("Global Prefabs/TerminatorPanel");
    if (!prefab) return nullptr;
    qvGUIManager* gui = Hud::Instance()->Manager();
    qvControl* control = gui->AddPrefab(prefab);
    control->SetSize(gui->GetScreenSize());
    auto* panel = control->GetComponent<TerminatorPanelController>();
    // Runs on the manager, not on the panel: the panel deactivates itself when its readout ends,
    // and the picture has to fade back after that.
    gui->StartRoutine(HandleTerminatorUIOverlay_CR(panel));
    return panel;
}

FreeRoutine RobotPastController::HandleTerminatorUIOverlay_CR(Ref<TerminatorPanelController> panel) {
    constexpr float kIn = 0.5f, kOut = 1.25f, kPlain = 1, kBright = 2.5f, kUsualBloom = 0.05f, kStrongBloom = 0.25f;
    Pixelator* picture = Pixelator::Instance();
    // Red tints the picture, glare raises brightness and bloom together: a glare of 0.5 gives a
    // fade of 1.75 and a bloom of 0.15. A picture without bloom is just brightened.
    auto show = [=](float red, float glare) {
        picture->SetSaturationColorPower(Color::Red(), red);
        picture->fade = Mathf::Lerp(kPlain, kBright, glare);
        if (auto* bloom = picture->GetComponent<BloomEffect>())
            bloom->intensity = Mathf::Lerp(kUsualBloom, kStrongBloom, glare);
    };
    panel->Trigger();
    // Glare runs from -1 to 1 here, so this counts on Lerp holding negative parts at the start
    // value.
    co_await Over(kIn, [=](float part) { show(part, 2 * part - 1); });  // the glare comes in the second half
    while (panel && panel->IsActive) co_await NextFrame();
    // Has to run to its end, since it brings the tint back to 0 and fade and bloom to their usual
    // values.
    co_await Over(kOut, [=](float part) { show(1 - part, 1 - part); });
}

Routine RobotPastController::HearEmperor() {
    constexpr float kStepsBack = 5, kDelay = 0.25f, kMostTime = 1, kPause = 1;
    constexpr Vector2 kArrival(6, -10);
    PastCameraUtility::LockConversation(Hero()->CenterPosition());
    PastStage::LookAt(BelowThrone());
    co_await NextFrame();
    StartRoutine(PastStage::Talk(EmperorBot));
    PastStage::LookAt(BelowThrone());
    Hero()->ForceIdleFacePoint(kDown, true);
    // The first speaker leaves before the players are moved down through the hall.
    WelcomeBot->specRigidbody()->SetEnabled(false);
    WelcomeBot->gameObject()->SetActive(false);
    // Each player backs away from his own place: from y = 38 down to 33, after a short delay and
    // for a second at most.
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        player->ForceMoveInDirectionUntilThreshold(kDown, player->CenterPosition().y - kStepsBack, kDelay, kMostTime);

    // The Emperor's script can set this variable in the middle of his talk, so the pointer is kept
    // and read in each frame. Without such a variable the camera simply stays.
    const bool* recenter = EmperorBot->GetComponent<ScriptrailFsm>()->FindVariable<bool>("recenter");
    bool hasRecentered = false;
    do {
        co_await NextFrame();
        // In this kind of loop continue still goes through the condition below, so the end of the
        // talk is not missed.
        if (hasRecentered || !recenter || !*recenter) continue;
        hasRecentered = true;
        StartRoutine(LaunchRecenter(Hero()->CenterPosition()));
    } while (EmperorBot->IsTalking());

    PastCameraUtility::UnlockConversation();
    // The players are free again but the camera is not; it stays held until a boss begins his
    // intro. With the Emperor at (20, 50) it looks at (26, 40).
    PastCameraUtility::HoldCamera(true);
    PastStage::LookAt(XY(EmperorBot->transform()->Position()) + kArrival);
    co_await Seconds(kPause);
}

// Not a coroutine itself: it hands on the one from Over. Its locals are gone when that runs, so
// the lambda has to capture by value.
Routine RobotPastController::LaunchRecenter(Vector2 targetPosition) {
    constexpr float kTime = 0.4f;
    const Vector2 start = TheCamera()->OverridePosition;
    return Over(kTime, [=](float part) {
        // Slow at both ends: after a quarter of the time the camera has gone about 0.16 of the
        // way.
        PastStage::LookAt(Vector2::Lerp(start, targetPosition, Mathf::SmoothStep(0, 1, part)));
    });
}

Routine RobotPastController::FightWaves() {
    constexpr float kUntilTheyAreThere = 5, kPause = 1;
    RoomHandler* room = Hero()->CurrentRoom();
    room->TriggerReinforcementLayersOnEvent(RoomEventTriggerCondition::NPC_TRIGGER_A, false);
    // Without this wait the count could be taken before the reinforcements have arrived, and the
    // waves would seem beaten at once.
    co_await Seconds(kUntilTheyAreThere);
    while (room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All) > 1) co_await Seconds(kPause);
}

// --- The fight ---

Routine RobotPastController::StartBossFight(Ref<HealthHaver> boss) {
    // Runs once for each boss, side by side if there are several. The effect starts first and
    // covers the moment in which the boss becomes visible; the intro follows a second later.
    constexpr float kFlash = 0.25f, kPause = 1, kKillCamTime = 5;
    Audio::Post(kWarpSound, gameObject());
    SpawnManager::SpawnVFX(WarpVFX, ToVector3ZUp(boss->specRigidbody()->UnitCenter()));
    co_await Seconds(kFlash);
    boss->visibilityManager()->ChangeToVisibility(RoomHandler::VisibilityStatus::CURRENT);
    co_await Seconds(kPause);
    boss->OverrideKillCamTime = kKillCamTime;
    // A boss in this past needs a GenericIntroDoer.
    boss->GetComponent<GenericIntroDoer>()->TriggerSequence(Hero(), false);
    PastCameraUtility::HoldCamera(false);  // the fight has a view of its own
}

void RobotPastController::OnBossKilled(Transform*) { StartRoutine(OnBossKilled_CR()); }

// --- The end of the machines ---

Routine RobotPastController::OnBossKilled_CR() {
    constexpr float kSilence = 2, kLast = 3;
    co_await Seconds(kSilence);
    // StartBossFight gives the kill camera five seconds, so it can still be running after these
    // two; it has to let go before the conversation takes the view.
    if (auto* killCam = FindFirst<BossKillCam>()) killCam->ForceCancelSequence();
    PastEnding::RecordVictory(PlayableCharacters::Robot, TombrelFlags::BOSSKILLED_ROBOT_PAST);
    PastCameraUtility::LockConversation(Hero()->CenterPosition());
    co_await NextFrame();
    StartRoutine(PastStage::Talk(EmperorBot));
    PastStage::LookAt(BelowThrone());
    Hero()->ForceIdleFacePoint(kDown, true);
    do co_await NextFrame();
    while (EmperorBot->IsTalking());

    // Only after the last word, because the Emperor's eye goes out with the others.
    TurnRobotsOff();
    co_await Seconds(kSilence);
    // Comes before the critters, as they are set around the place where the hero stands
    // afterwards.
    LeaveThrone();
    PastEnding::SweepFloor();
    ReleaseCritters();
    co_await Seconds(kLast);
    Hero()->QueueSpecificAnimation("select_choose_long");
    co_await Seconds(kSilence);
    co_await PastEnding::Freeze(gameObject());
    PastCameraUtility::LockConversation(Hero()->CenterPosition());
    co_await PastEnding::RollCredits(gameObject(), true);
}

// Where there is room for what comes.
void RobotPastController::LeaveThrone() const {
    constexpr float kNear = 6, kGoopRadius = 1;
    constexpr Vector2 kPlace(3.5f, -22);
    const Vector2 throne = EmperorBot->transform()->Position();
    // With the throne at (20, 50), a hero below y = 44 is put at (23.5, 28); one who is nearer
    // stays where he is. After the move by hand his body is initialised again, and only then does
    // its centre tell where to clear the goop.
    if (Hero()->transform()->Position().y < throne.y - kNear) {
        Hero()->transform()->SetPosition(ToVector3ZUp(throne + kPlace));
        Hero()->specRigidbody()->Reinitialize();
        DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(Hero()->specRigidbody()->UnitCenter(), kGoopRadius);
    }
    // Unlocking also lets go of the camera and the players, so both are held again below, the
    // camera now on the hero.
    PastCameraUtility::UnlockConversation();
    Hud::Hide();  // nothing lies over the last picture
    PastCameraUtility::HoldCamera(true);
    PastStage::LookAt(Hero()->specRigidbody()->HitboxPixelCollider()->UnitCenter());
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) HoldUntilNextFloor(*player);
}

void RobotPastController::ReleaseCritters() const {
    constexpr int kCount = 10, kReach = 5;
    const IntVector2 center = Vector2Extensions::ToIntVector2(Hero()->CenterPosition());
    // An empty list releases nothing, as there would be no element to draw. Each draw is
    // independent, so the same kind can come several times.
    for (int i = 0; i < kCount && !CritterIds.empty(); ++i) {
        // At most five cells from the hero along each axis.
        const IntVector2 aside(Random::Range(-kReach, kReach), Random::Range(-kReach, kReach));
        AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(OrvikUtility::RandomElement(CritterIds)), center + aside,
                       Hero()->CurrentRoom(), true, AIActor::AwakenAnimationType::Default, true);
    }
}

void RobotPastController::TurnRobotsOff() {
    // The crowd gets its signal at once, while the Emperor's part plays out over the following
    // frames.
    Crowd->RobotsOff = true;
    StartRoutine(TurnRobotsOffCR());
}

Routine RobotPastController::TurnRobotsOffCR() {
    static constexpr const char *kEyeOff = "EMP_eye_off", *kPetOff = "EMP_pet_off";
    co_await NextFrame();
    EmperorBot->aiAnimator()->PlayUntilCancelled(kEyeOff);
    // Needs a child named "pet" with an animator of its own.
    EmperorBot->transform()->Find("pet")->GetComponent<spkSpriteAnimator>()->Play(kPetOff);
    while (EmperorBot->spriteAnimator()->IsPlaying(kEyeOff)) co_await NextFrame();
    // The eye disappears when its clip is over, so that clip must not loop, or the wait above
    // would never end.
    EmperorBot->renderer()->SetEnabled(false);
}
