/*
 * Directs the guide's past from the fade-in to the closing scene. Begin fetches the guide, the
 * partner and the dog and hooks the two cutscene steps to the artifact's interaction. Meanwhile
 * EachFrame feeds the particle effects and starts two short talks as the guide climbs. The
 * interaction leads to the scene with the doctor, whose last step swaps his talking figure for the
 * fighting one and starts the boss. OnBossKilled begins the ending. The routines share m_guide,
 * m_dog and m_trapActive, and m_guide is unset until Begin has seen the floor ready.
 */
#include "world/pasts/GuidePastController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "text/PlayerCommentInteractable.h"
#include "text/TalkDoerLite.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/pasts/PastEnding.h"
#include "world/pasts/PastStage.h"

CLASS(GuidePastController, Component, TargetInteractable, ArtifactSprite, DrVareTalkDoer, DrVareEnemyRigidbody,
      PhantomEndTalkDoer, SpinnyGreenMachinePart);

static constexpr const char* kBark = "Play_PET_dog_bark_02";
static constexpr Vector2 kDown{0, -1};

HealthHaver* GuidePastController::FindDoctor() {
    // Bosses are left out, so a boss whose name also contains the text is not taken for him. The
    // first match wins.
    for (HealthHaver* health : StaticReferenceManager::AllHealthHavers)
        if (health && !health->IsBoss() && health->Name().find("DrVare") != std::string::npos) return health;
    return nullptr;
}

// Only the first companion counts as the dog; the result is null when there is none.
static AIActor* CompanionOf(const PlayerController& player) {
    return player.companions.empty() ? nullptr : player.companions.front().Get();
}

Routine GuidePastController::Begin() {
    co_await PastStage::FloorReady();
    GameManager* game = GameManager::Instance();
    m_guide = game->PrimaryPlayer();
    // Stays null outside local co-op, and the ending goes by that.
    if (GameManager::IsLocalCoop()) m_coop = game->SecondaryPlayer();
    m_dog = CompanionOf(*m_guide);
    TargetInteractable->OnInteractionBegan.Add<&GuidePastController::SetupCutscene>(this);
    TargetInteractable->OnInteractionFinished.Add<&GuidePastController::HandleBossCutscene>(this);
    // If no such enemy is found, the field keeps what it held, which may be null. Later uses check
    // it.
    if (const HealthHaver* doctor = FindDoctor()) {
        DrVareEnemyRigidbody = doctor->specRigidbody();
        DrVareEnemyRigidbody->CollideWithOthers = false;
        doctor->aiActor()->IsGone = true;
    }
    co_await NextFrame();
    Pixelator::Instance()->TriggerPastFadeIn();
    if (DrVareEnemyRigidbody) PastStage::HideUntilFight(DrVareEnemyRigidbody->gameObject());
    if (const HealthHaver* boss = PastStage::WaitingBoss()) PastStage::HideUntilFight(boss->gameObject());
}

void GuidePastController::EachFrame() {
    constexpr float kFirstMoment = 0.5f, kInitialHeight = 8, kAntechamberHeight = 29;
    // Begin has not found the guide yet, and everything below needs her.
    if (!m_guide) return;
    // The effects go on during a boss intro, when they run on the invariant time instead of the
    // game's.
    const float time = GameManager::IsBossIntro ? GameManager::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime();
    if (time > 0 && SpinnyGreenMachinePart) MakeSparks(time);
    if (ArtifactSprite && ArtifactSprite->renderer()->IsEnabled()) MakeSmoke(time);
    if (Time::TimeSinceLevelLoad() < kFirstMoment) return;
    // Measured from this object, not from the bottom of the level, so moving it shifts both
    // thresholds.
    const float height = m_guide->transform()->Position().y - transform()->Position().y;
    if (!m_hasTriggeredInitial && height > kInitialHeight) {
        // The flag is set before the routine starts, so the talk comes once even if she walks back
        // and forth. Only one talk starts per frame: if she is already above 29, the second
        // follows a frame after the first.
        m_hasTriggeredInitial = true;
        StartRoutine(HandleIntroConversation());
    } else if (!m_hasTriggeredAntechamber && height > kAntechamberHeight) {
        m_hasTriggeredAntechamber = true;
        StartRoutine(HandleAntechamberConversation());
    }
}

void GuidePastController::MakeSparks(float time) const {
    constexpr float kRate = 15;
    const Vector2 center = SpinnyGreenMachinePart->WorldCenter(), half(0.5f, 0.5f);
    // Rounded up, so each call makes at least one particle: at 60 frames a second 0.25 becomes 1.
    // The real rate is therefore above kRate at short frames.
    GlobalSparksDoer::DoRandomParticleBurst(Mathf::CeilToInt(time * kRate), ToVector3ZUp(center - half),
                                            ToVector3ZUp(center + half), {0, 3, 0}, 30, 0.5f, {}, {}, Color(0, 1, 0));
}

void GuidePastController::MakeSmoke(float time) const {
    constexpr float kRate = 80;
    // At 60 frames a second 1.33 becomes 2. The lower bound of 1 keeps the smoke coming even when
    // no time passes.
    GlobalSparksDoer::DoRandomParticleBurst(Mathf::CeilToInt(std::max(1.0f, time * kRate)),
                                            ToVector3ZisY(ArtifactSprite->WorldBottomLeft()),
                                            ToVector3ZisY(ArtifactSprite->WorldTopRight()), {0, 1, 0}, 180, 0.5f, {},
                                            {}, {}, GlobalSparksDoer::SparksType::BLACK_PHANTOM_SMOKE);
}

// --- On the way ---

void GuidePastController::MakeDogTalk(const std::string& key, float seconds) const {
    PastStage::Say(m_dog->transform(), {0.25f, 1}, key, seconds);
}

Routine GuidePastController::HandleIntroConversation() {
    // The dog may have joined after Begin looked. Without one the whole talk is dropped, the
    // hero's answer included.
    if (!m_dog) m_dog = CompanionOf(*m_guide);
    if (!m_dog) co_return;
    MakeDogTalk("#DOG_YIPYIP", 3);
    Audio::Post(kBark, gameObject());
    co_await Seconds(1);
    PastStage::LetHeroSay("#GUIDEPAST_ZIPIT", 3);
}

Routine GuidePastController::HandleAntechamberConversation() {
    PastStage::LetHeroSay("#GUIDEPAST_OMINOUS", 3);
    co_await Seconds(2);
    if (m_dog) MakeDogTalk("#DOG_YIP", 3);
    Audio::Post(kBark, gameObject());
}

// --- At the artifact ---

void GuidePastController::SetupCutscene() {
    constexpr float kWay = 15.5f;  // that he comes up
    PastCameraUtility::LockConversation(XY(DrVareTalkDoer->speakPoint->Position()) + Vector2(0, kWay));
    DrVareTalkDoer->gameObject()->SetActive(true);
}

Routine GuidePastController::BossCutscene_CR() {
    CameraController* camera = GameManager::Instance()->MainCameraController();
    // No other comment can be started while the scene runs.
    for (PlayerCommentInteractable* comment : FindAll<PlayerCommentInteractable>()) comment->ForceDisable();
    co_await WalkDoctorTo({0, 12}, 8, false);
    m_guide->ForceIdleFacePoint(kDown);
    co_await PastStage::Talk(DrVareTalkDoer);

    // Must be set before the dog's routine starts, since that one circles only while it is true.
    // The trap and the dog are not awaited and run beside the doctor's walk.
    m_trapActive = true;
    StartRoutine(HandleBulletTrap());
    StartRoutine(HandleDogGoingNuts());
    camera->UpdateOverridePosition(camera->OverridePosition + Vector3(0, 5, 0), 4);
    co_await WalkDoctorTo({-7, 9.75f}, 16, true);
    co_await PastStage::Talk(DrVareTalkDoer);

    m_guide->ForceBlank();
    co_await Over(1, [&](float part) { BurstTrap(part); });
    // Lets the dog stop circling and get its own behavior back before the fight.
    m_trapActive = false;
    co_await PastStage::Talk(DrVareTalkDoer);
    PastCameraUtility::UnlockConversation();
    DrVareTalkDoer->specRigidbody()->SetEnabled(false);
    DrVareTalkDoer->gameObject()->SetActive(false);
    TriggerBoss();
}

// Around the guide, if he shall keep off her.
Routine GuidePastController::WalkDoctorTo(Vector2 offset, int threshold, bool keepsOff) {
    constexpr float kDistance = 8;
    SpeculativeRigidbody* body = DrVareTalkDoer->specRigidbody();
    // The guide's cell is taken once, so she has to stand still during the walk. With keepsOff,
    // cells within 8 of her are closed to the path.
    const IntVector2 guide = ToIntVector2(m_guide->CenterPosition(), VectorConversions::Round);
    std::function<bool(IntVector2)> isFree;
    if (keepsOff) isFree = [guide](IntVector2 cell) { return IntVector2::Distance(cell, guide) > kDistance; };
    // The offset counts from where he stands now, so the walks add up: 12 up, then 7 to the left
    // and 9.75 up, ends 21.75 above his start.
    DrVareTalkDoer->PathfindToPosition(body->UnitCenter() + offset, {}, isFree);
    for (Vector2 last = body->UnitCenter(); DrVareTalkDoer->CurrentPath; co_await NextFrame()) {
        // The path only suggests a velocity, which has to be set anew each frame from the position
        // before the last step.
        body->Velocity = DrVareTalkDoer->GetPathVelocityContribution(last, threshold);
        last = body->UnitCenter();
    }
    // Without this he would keep the last velocity after the path has ended.
    body->Velocity = {};
}

Routine GuidePastController::HandleBulletTrap() {
    constexpr float kTime = 1;
    constexpr int kStep = 18;
    const Vector2 center = m_guide->CenterPosition();
    GameObject* bullet = OrvikResources::Load("Global Prefabs/FakeBullet");
    int next = 0;
    co_await Over(kTime, [&](float part) {
        // Catches up with the time passed, so a slow frame leaves no holes. At a quarter of the
        // time the sweep is 90 and the steps 0 to 72 are laid, 15 bullets. A full sweep gives 20
        // steps and 60 bullets, and 360 itself is left out, as it would repeat 0.
        for (const float sweep = 360 * part; static_cast<float>(next) < sweep; next += kStep)
            for (int arm = 0; arm < 3; ++arm) {
                // Three arms a third of a circle apart, at distances 2, 3 and 4, which makes three
                // rings around her.
                const float angle = static_cast<float>(next + 120 * arm), distance = 2 + static_cast<float>(arm);
                const Vector2 place = center + OrvikMathCollege::DegreesToVector(angle, distance);
                m_fakeBullets.emplace_back(GameObject::Instantiate(bullet, ToVector3ZUp(place)));
            }
    });
}

// From the inside outwards, as far as the blank has come.
void GuidePastController::BurstTrap(float part) {
    constexpr float kReach = 12;
    // The reach grows to 12, far beyond the outer ring at 4. At part 0.2 it is 2.4 and the inner
    // ring goes, at 0.3 it is 3.6 and takes the middle one, and at 0.4 the last is gone. Each
    // bullet is destroyed as it leaves the list, so no later call touches it.
    std::erase_if(m_fakeBullets, [&](Ref<GameObject>& bullet) {
        if (Vector2::Distance(bullet->transform()->Position(), m_guide->CenterPosition()) > part * kReach) return false;
        bullet->Destroy();
        return true;
    });
}

// Round and round the trap.
Routine GuidePastController::HandleDogGoingNuts() {
    constexpr float kRadius = 5.5f;
    if (!m_dog) m_dog = CompanionOf(*m_guide);
    Audio::Post("Play_BOSS_energy_shield_01", gameObject());
    Audio::Post(kBark, gameObject());
    if (!m_dog) co_return;
    m_dog->ClearPath();
    // Otherwise its own behavior could send it elsewhere between two corners.
    m_dog->behaviorSpeculator()->InterruptAndDisable();
    const Vector2 center = m_guide->CenterPosition();
    const float speed = m_dog->MovementSpeed;
    for (int corner = 6; m_trapActive; co_await NextFrame()) {
        // The next corner is set only when the last path is done. The dog is checked each frame,
        // as it may vanish meanwhile.
        if (!m_dog || !m_dog->PathComplete()) continue;
        // Eight corners, 45 degrees apart: it begins at 270, then 315, then 0.
        const float angle = 45 * static_cast<float>(corner);
        m_dog->PathfindToPosition(center + OrvikMathCollege::DegreesToVector(angle, kRadius));
        corner = (corner + 1) % 8;
    }
    if (!m_dog) co_return;
    m_dog->MovementSpeed = speed;
    m_dog->behaviorSpeculator()->SetEnabled(true);
}

void GuidePastController::TriggerBoss() {
    if (m_hasTriggeredBoss) return;
    if (DrVareEnemyRigidbody) DrVareEnemyRigidbody->gameObject()->SetActive(true);
    // Takes the result of BeginFight, so a start that failed can be tried again, while one that
    // worked is not repeated.
    m_hasTriggeredBoss = PastStage::BeginFight();
}

// --- The ending ---

Routine GuidePastController::ShowPhantom() {
    PhantomEndTalkDoer->gameObject()->SetActive(true);
    PhantomEndTalkDoer->SetShowOutlines(false);
    SpriteOutlineManager::RemoveOutlineFromSprite(PhantomEndTalkDoer->sprite());
    co_await NextFrame();
    // Done once more a frame later, so that an outline put on during the phantom's first frame
    // goes as well.
    SpriteOutlineManager::RemoveOutlineFromSprite(PhantomEndTalkDoer->sprite());
}

Routine GuidePastController::HandleBossKilled() {
    // Recorded before the first wait, so the victory does not depend on the scene being played to
    // its end.
    PastEnding::RecordVictory(PlayableCharacters::Guide, TombrelFlags::BOSSKILLED_GUIDE_PAST);
    co_await ShowPhantom();
    // The players are moved only once nothing holds the camera under manual control any more.
    CameraController* camera = GameManager::Instance()->MainCameraController();
    while (camera->ManualControl()) co_await NextFrame();

    m_guide->WarpToPoint(TargetInteractable->specRigidbody()->UnitCenter() + Vector2(-0.5f, -2.5f));
    m_guide->ForceIdleFacePoint(kDown);
    if (m_coop) {
        // Placed from the guide's new position, so she has to be warped first. The same holds for
        // the dog.
        m_coop->WarpToPoint(m_guide->specRigidbody()->UnitCenter() + Vector2(-3, 0));
        m_coop->ForceIdleFacePoint(kDown);
    }
    if (m_dog) m_dog->CompanionWarp(m_guide->CenterPosition() + Vector2(1, -0.5f));
    co_await NextFrame();
    PastCameraUtility::LockConversation(m_guide->CenterPosition());
    co_await Seconds(1);
    Pixelator::Instance()->FadeToColor(1, Color::White(), true);
    co_await Seconds(1);
    PastStage::LookAt(m_guide->CenterPosition());
    m_guide->ForceIdleFacePoint(kDown);
    co_await PastStage::Talk(PhantomEndTalkDoer);

    constexpr float kWay = 5, kDelay = 10, kWalk = 0.5f;
    // The walk is not awaited. From a height of 40 she heads for 35, the camera follows her for
    // half a second, and then the ending closes wherever she is.
    m_guide->ForceMoveInDirectionUntilThreshold(kDown, m_guide->CenterPosition().y - kWay, kDelay, 1);
    co_await During(kWalk, InvariantTime, [&] { PastStage::LookAt(m_guide->CenterPosition()); });
    co_await PastEnding::Close(gameObject(), true);
}
