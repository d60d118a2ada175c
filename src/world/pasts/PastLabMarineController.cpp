/*
 * Runs the marine's past from the fade-in to the credits. Open waits for the floor, keeps the hero
 * in his cell for a while and shakes the camera until he reaches the height of the marines; then
 * Engage seals the gate and starts the portal, the boss and the first line. During the fight
 * EachFrame starts one turn of hiding or shooting at a time, and m_occupied keeps these turns and
 * the dialogue apart. OnBossKilled stops new turns, records the victory and leads through the last
 * talk to the credits.
 */
#include "world/pasts/PastLabMarineController.h"

#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/pasts/PastEnding.h"
#include "world/pasts/PastStage.h"

CLASS(PastLabMarineController, PastDirector, LeftRedMarine, LeftGreenMarine, RightRedMarine, RightGreenMarine,
      LeftRedMarineShootPoint, RightRedMarineShootPoint, AreaDoor, CellDoor, SpeakPoints, VictoryTalkDoer,
      BossCollisionExceptions, AmbientScreenShakeSettings, MinTimeBetweenAmbientShakes, MaxTimeBetweenAmbientShakes,
      TerrorPortal, Exit);

// --- The way to the gate ---

Routine PastLabMarineController::Open() {
    co_await PastStage::FloorReady();
    // Switched off before the fade-in, so that he is not seen waiting; BeginFight switches him on
    // again.
    if (const HealthHaver* boss = PastStage::WaitingBoss()) PastStage::HideUntilFight(boss->gameObject());
    StartRoutine(HandleInitialRoomLockdown());
    Pixelator::Instance()->TriggerPastFadeIn();
    float timer = Random::Range(MinTimeBetweenAmbientShakes, MaxTimeBetweenAmbientShakes);
    // Only the height counts: passing the left red marine's y starts the fight, however far to the
    // side the hero is.
    while (Hero()->CenterPosition().y < LeftRedMarine->transform()->Position().y) {
        timer -= OrvikTime::DeltaTime();
        if (timer <= 0) {
            GameManager::Instance()->MainCameraController()->DoScreenShake(AmbientScreenShakeSettings, {});
            // Added to the timer, not assigned, so the overshoot carries over: -0.02 plus 4 gives
            // 3.98, and long frames do not stretch the gaps.
            timer += Random::Range(MinTimeBetweenAmbientShakes, MaxTimeBetweenAmbientShakes);
        }
        co_await NextFrame();
    }
    Engage();
}

Routine PastLabMarineController::HandleInitialRoomLockdown() {
    constexpr float kTimeInCell = 5;
    CellDoor->SetIsSealed(true);
    co_await Seconds(kTimeInCell);
    CellDoor->SetIsSealed(false);
    CellDoor->Open(false);
}

void PastLabMarineController::EachFrame() {
    // Has to come first, as it brings HasHero up to date and stops the routines of a hero who is
    // gone.
    PastDirector::EachFrame();
    if (!HasHero()) return;
    if (m_inCombat && !m_occupied) {
        constexpr int kMostCover = 2;
        // An even chance of taking cover, but at most twice in a row: HandleHide counts up,
        // HandleShoot resets the count, so after two covers the third turn is a shooting one. Both
        // set m_occupied before their first wait, which keeps the next frame from starting
        // another.
        StartRoutine(Random::Value() > 0.5f && m_idleCounter < kMostCover ? HandleHide() : HandleShoot());
    }
    // The remark is made once, outside a fight, when the hero has gone to the right of Exit.
    if (m_hasRemarkedOnDoorway || m_inCombat || Hero()->IsInCombat() || !Exit ||
        Hero()->transform()->Position().x <= Exit->Position().x)
        return;
    m_hasRemarkedOnDoorway = true;
    MakeSoldierTalkAmbient("#DUVURUVOZE_MARINE_CANT_LEAVE", 5, true);
}

void PastLabMarineController::MakeSoldierTalkAmbient(const std::string& stringKey, float duration,
                                                     bool isThoughtBubble) {
    PastStage::LetHeroSay(stringKey, duration, isThoughtBubble);
}

// --- The fight ---

void PastLabMarineController::Engage() {
    // Fetched before m_inCombat is set, because the shooting which that flag allows goes through
    // the bank.
    m_bulletBank = GetComponent<AIBulletBank>();
    m_bulletBank->CollidesWithEnemies = true;
    m_inCombat = true;
    AreaDoor->DoSeal(GameManager::Instance()->Dungeon()->data->Entrance);
    StartRoutine(HandlePortal());
    if (const HealthHaver* boss = PastStage::WaitingBoss()) {
        PastStage::BeginFight();
        for (SpeculativeRigidbody* body : BossCollisionExceptions)
            boss->specRigidbody()->RegisterSpecificCollisionException(body);
    }
    // This sets m_occupied, so the comrades neither shoot nor hide until the line is cleared.
    StartRoutine(HandleDialogue("#DUVURUVOZE_MARINE_ENTRY_01"));
}

Routine PastLabMarineController::HandlePortal() {
    constexpr float kDelay = 0.5f, kOpenTime = 5;
    co_await InvariantSeconds(kDelay);
    TerrorPortal->gameObject()->SetActive(true);
    // The boss's entry stops game time. The portal must go on through it, so its clip ignores the
    // time scale and the waits around it are unscaled.
    TerrorPortal->ignoreTimeScale = true;
    co_await InvariantSeconds(kOpenTime);
    TerrorPortal->PlayAndDisableObject("portal_out");
}

Routine PastLabMarineController::HandleDialogue(std::string stringKey) {
    constexpr float kTime = 3;
    m_occupied = true;
    Transform* place = SpeakPoints.at(0);
    // The time of -1 leaves the box open; it is cleared below by the same transform it was shown
    // for.
    TextBoxManager::ShowTextBox(place->Position(), place, -1, StringTableManager::GetString(stringKey));
    co_await InvariantSeconds(kTime);  // the boss enters meanwhile, for whom time stands still
    TextBoxManager::ClearTextBox(place);
    m_occupied = false;
}

void PastLabMarineController::TakeCover() {
    LeftGreenMarine->Play("marine_green_left");
    RightGreenMarine->Play("marine_green_right");
}

Routine PastLabMarineController::HandleHide() {
    m_occupied = true;
    ++m_idleCounter;
    TakeCover();
    co_await Seconds(Random::Range(2.0f, 3.0f));
    m_occupied = false;
}

Routine PastLabMarineController::HandleShoot() {
    static constexpr const char *kLeft = "marine_red_left", *kLeftFire = "marine_red_left_fire";
    constexpr float kPause = 0.15f;
    constexpr int kLastShot = 28;  // a frame of the left one's clip, by which both fire
    const bool isRight = Random::Value() > 0.33f;
    const bool isLeft = Random::Value() <= 0.33f || Random::Value() > 0.66f;
    m_idleCounter = 0;
    m_occupied = true;
    TakeCover();
    if (isLeft) LeftRedMarine->PlayForDuration(kLeftFire, -1, kLeft);
    if (isRight) RightRedMarine->PlayForDuration("marine_red_right_fire", -1, "marine_red_right");
    co_await Seconds(kPause);
    while (LeftRedMarine->IsPlaying(kLeftFire) && LeftRedMarine->CurrentFrame() < kLastShot) {
        if (isLeft) FireBullet(LeftRedMarineShootPoint, {1, 1.2f});
        if (isRight) FireBullet(RightRedMarineShootPoint, {-1, 1.1f});
        co_await Seconds(kPause);
    }
    co_await Seconds(Random::Range(0.25f, 1.0f));
    m_occupied = false;
}

// The left marine's direction (1, 1.2) is about 50 degrees, the right one's (-1, 1.1) about 132.
// Each shot strays by up to 10 degrees, so the left one fires between 40 and 60.
void PastLabMarineController::FireBullet(Transform* shootPoint, Vector2 dirVec) {
    constexpr float kSpread = 10;
    const float direction = Vector2Extensions::ToAngle(dirVec) + Random::Range(-kSpread, kSpread);
    GameObject* bullet = m_bulletBank->CreateProjectileFromBank(shootPoint->Position(), direction, "default");
    // The bank may give no bullet, or one without a Projectile. The comrades' shots must not hit
    // the players, who stand in the same fight.
    if (auto* projectile = bullet ? bullet->GetComponent<Projectile>() : nullptr)
        projectile->collidesWithPlayer = false;
}

// --- The end ---

void PastLabMarineController::OnBossKilled() {
    // Keeps EachFrame from starting another turn; one that is already running plays to its end.
    m_inCombat = false;
    m_hasRemarkedOnDoorway = true;  // the way is open now, and the end belongs to others
    PastEnding::RecordVictory(PlayableCharacters::Soldier, TombrelFlags::BOSSKILLED_SOLDIER_PAST);
    StartRoutine(HandleBossKilled());
}

void PastLabMarineController::PlacePlayersForVictory() const {
    constexpr Vector2 kIntoTheRoom(0, 11), kAside(2.5f, 0);
    // The transform moves first and the body is set up again after it, so that the body starts
    // from the new place.
    auto put = [](PlayerController* player, Vector2 place) {
        player->transform()->SetPosition(ToVector3ZUp(place));
        player->specRigidbody()->Reinitialize();
    };
    // A door at (20, 30) puts the hero at (20, 41), and a local partner at (22.5, 41).
    const Vector2 place = XY(AreaDoor->transform()->Position()) + kIntoTheRoom;
    put(Hero(), place);
    PlayerController* partner = GameManager::IsLocalCoop() ? GameManager::Instance()->SecondaryPlayer() : nullptr;
    if (partner) put(partner, place + kAside);
}

Routine PastLabMarineController::HandleBossKilled() {
    constexpr float kUntilWhite = 3.5f, kBreath = 0.5f, kFade = 2;
    co_await Seconds(kUntilWhite);
    PlacePlayersForVictory();
    PastEnding::SweepFloor();
    // The fighting figures make way for VictoryTalkDoer, who holds the last conversation.
    for (const spkSpriteAnimator* marine : {LeftRedMarine, LeftGreenMarine, RightRedMarine, RightGreenMarine})
        marine->gameObject()->SetActive(false);
    VictoryTalkDoer->gameObject()->SetActive(true);
    // Reads the hero's place anew at each call. The camera is held a second time without a lerp,
    // because the hero has just been moved and the view should not glide after him.
    auto lookAtSoldier = [] {
        PastCameraUtility::LockConversation(Hero()->CenterPosition());
        PastCameraUtility::HoldCamera(true, false);
        PastStage::LookAt(Hero()->CenterPosition());
    };
    lookAtSoldier();
    co_await Seconds(kBreath);
    lookAtSoldier();
    Pixelator::Instance()->FadeToColor(kFade, Color::White(), true);
    // As long as the fade itself, so the talk begins only when the picture is white.
    co_await Seconds(kFade);
    PastStage::LookAt(Hero()->CenterPosition());
    co_await PastStage::Talk(VictoryTalkDoer);
    co_await Seconds(kBreath);
    // Without the white flash, since the picture has faded to white already.
    co_await PastEnding::Close(gameObject(), false);
}
