/*
 * Flies a player as a ship: input sets the aim angle and the firing flag, and the frame step turns
 * them into sprite rotation and laser shots. HandleTrigger only switches m_isFiring while
 * EachFrame shoots, so the laser rate hangs on m_fireCooldown and not on presses. Missiles leave
 * straight from the input step, held back by m_missileCooldown. Die deactivates the object and may
 * start a delayed ending, which gives up once it finds the object active again.
 */
#include "player/PlayerSpaceshipController.h"
#include "player/PlayerParts.h"

#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/active/PlayerItem.h"
#include "items/loot/Chest.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerDeathSequence.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/PlatformInterface.h"
#include "view/camera/CameraController.h"

CLASS(PlayerSpaceshipController, PlayerController, PaletteTex, LaserShootPoints, TimefallCorpseLibrary, LaserACooldown,
      MissileCooldown);

void PlayerSpaceshipController::WhenStarted() {
    PlayerController::WhenStarted();
    if (PaletteTex) {
        sprite()->SetUsesOverrideMaterial(true);
        SelfRenderer()->OwnMaterial()->SetTexture("_PaletteTex", PaletteTex);
    }
    ToggleHandRenderers(false, "ships don't have hands");
    sprite()->SetIsPerpendicular(false);
    sprite()->HeightOffGround = 3;
    sprite()->UpdateZDepth();
}

// --- Flying ---

int PlayerSpaceshipController::Octant() const { return OrvikMathCollege::AngleToOctant(m_aimAngle); }

std::string PlayerSpaceshipController::OctantName() const {
    // The order follows Octant, clockwise from up. The index is not checked, so Octant must stay
    // within 0 to 7.
    const char* const kNames[] = {"n", "ne", "e", "se", "s", "sw", "w", "nw"};
    return kNames[Octant()];
}

std::string PlayerSpaceshipController::GetBaseAnimationName(Vector2, float, bool, bool) {
    // The arguments play no part: firing with the aim in octant 1 gives "fire_ne".
    return (m_isFiring ? "fire_" : "idle_") + OctantName();
}

void PlayerSpaceshipController::PlayBrindlecrestAnimation(Vector2 direction) {
    if (CurrentRollState() == RizovOrivState::PreRollDelay) return;
    // Angles grow counter-clockwise, so a negative difference lies to the right of the aim: aiming
    // up at 90 and rolling towards 0 gives -90, a right roll.
    bool isRight = OrvikMathCollege::ClampAngle180(ToAngle(direction) - m_aimAngle) < 0;
    spkSpriteAnimationClip* clip =
        spriteAnimator()->GetClipByName((isRight ? "rizovoriv_right_" : "rizovoriv_left_") + OctantName());
    if (!clip) return;
    // The rate makes the clip last as long as the roll: 8 frames in 0.5 s play at 16 a second.
    spriteAnimator()->Play(clip, 0, static_cast<float>(clip->frames.size()) / rollStats.GetModifiedTime(this));
    m_handlingQueuedAnimation = true;
}

void PlayerSpaceshipController::EachFrame() {
    PlayerController::EachFrame();
    // HandleTrigger can set the flag without asking AcceptingNonMotionInput, so it is cleared here
    // before it can lead to a shot.
    if (!AcceptingNonMotionInput()) m_isFiring = false;
    if (!IsRizovOriving()) TurnBody();
    if (m_isFiring && m_fireCooldown <= 0) {
        FireProjectiles();
        // Starts again from the full length, whatever the overshoot was. With 0.15 s and frames of
        // 0.1 s the value goes to 0.05, then -0.05, so a shot leaves on every second frame.
        m_fireCooldown = LaserACooldown;
    }
    m_fireCooldown -= OrvikTime::DeltaTime();
    m_missileCooldown -= OrvikTime::DeltaTime();
}

// The clips show eight directions; the rest of the angle is turned, in steps.
void PlayerSpaceshipController::TurnBody() const {
    constexpr float kStep = 10;
    // Adding 45 per octant brings the aim back to about 90, whichever clip is shown, and taking
    // off 90 leaves the remainder. An aim of 60 in octant 1 gives 105, floored to 100, so the body
    // turns by 10.
    float angle = std::floor((m_aimAngle + 45 * static_cast<float>(Octant())) / kStep) * kStep - 90;
    sprite()->transform()->Parent()->SetRotation(Quaternion::Euler(0, 0, angle));
}

// --- Input ---

Vector2 PlayerSpaceshipController::HandlePlayerInput() {
    OrvikInput* input = m_own->commands.OwnInput();
    if (!input || !m_activeActions) return {};
    Vector2 direction = m_own->commands.HandleBaseAction({});
    if (AcceptingNonMotionInput()) HandleBlankAndMissiles(input);
    // Cleared even when it was not acted on, so a click made while input is refused does not fire
    // a volley later.
    UseShipItemButtonClicked = false;
    if (AcceptingNonMotionInput() || CurrentInputState() == PlayerInputState::FoyerInputOnly)
        m_aimAngle = ToAngle(Vector2(DetermineAimPointInWorld()) - CenterPosition());
    HandleTrigger(input);
    return direction;
}

void PlayerSpaceshipController::HandleBlankAndMissiles(OrvikInput* input) {
    constexpr auto kUseItem = OrvikInput::TombrelActionType::UseItem;
    // No blank goes off while time stands still; missiles have no such test here.
    if (Time::TimeScale() > 0 && (m_activeActions->BlankAction.WasPressed() || m_own->blanks.PressesSticksForBlank()))
        DoConsumableBlank();
    if (input->GetButtonDown(kUseItem)) {
        FireMissileVolley();
        // The press is used up even if the cooldown held the volley back, so it does not wait for
        // the next one. A click in the same call adds no second volley.
        input->ConsumeButtonDown(kUseItem);
    } else if (UseShipItemButtonClicked) {
        FireMissileVolley();
    }
}

void PlayerSpaceshipController::HandleTrigger(OrvikInput* input) {
    constexpr auto kShoot = OrvikInput::TombrelActionType::Shoot;
    m_own->aim.ForgetReleasedAim();  // no shot is let go here
    // Goes by the button itself, so firing ends even if no release event arrives.
    if (m_isFiring && !input->GetButton(kShoot)) m_isFiring = m_own->guns.shouldContinueFiring = false;
    if (SuppressThisClick) {
        // Drains the queued presses with their releases, and keeps doing so in later calls until
        // the button is up. Otherwise the suppressed click would start firing once the flag falls.
        while (input->GetButtonDown(kShoot)) {
            input->ConsumeButtonDown(kShoot);
            if (input->GetButtonUp(kShoot)) input->ConsumeButtonUp(kShoot);
        }
        if (!input->GetButton(kShoot)) SuppressThisClick = false;
    } else if (m_own->guns.CanAttack() && input->GetButtonDown(kShoot)) {
        m_isFiring = m_own->guns.shouldContinueFiring = true;
        input->ConsumeButtonDown(kShoot);
    } else if (input->GetButtonUp(kShoot)) {
        m_isFiring = m_own->guns.shouldContinueFiring = false;
        input->ConsumeButtonUp(kShoot);
    }
}

// --- Weapons ---

void PlayerSpaceshipController::FireProjectiles() {
    for (Transform* port : LaserShootPoints) FireBullet(port, m_aimAngle, "default");
}

void PlayerSpaceshipController::FireMissileVolley() {
    constexpr int kMissiles = 5;
    // The fan is spread evenly about the aim: the gap is 40 / 4 = 10, so each port fires at -20,
    // -10, 0, 10 and 20 degrees from it.
    constexpr float kFan = 20, kGap = 2 * kFan / (kMissiles - 1);
    if (m_missileCooldown > 0) return;
    for (Transform* port : LaserShootPoints)
        for (int i = 0; i < kMissiles; ++i)
            FireBullet(port, m_aimAngle - kFan + kGap * static_cast<float>(i), "missile");
    m_missileCooldown = MissileCooldown;
    PlayerItem* item = CurrentItem();
    if (!item) return;
    // m_missileCooldown alone decides when the next volley may leave, and the missiles fly even
    // without an item.
    item->timeCooldown = MissileCooldown;  // for the HUD
    float destroyTime = -1;
    item->Use(this, destroyTime);
}

void PlayerSpaceshipController::FireBullet(const Transform* shootPoint, float angle, const std::string& bulletType) {
    GameObject* object =
        bulletBank()->CreateProjectileFromBank(shootPoint->Position(), angle, bulletType, {}, false, true);
    auto* projectile = object ? object->GetComponent<Projectile>() : nullptr;
    if (!projectile) return;
    projectile->SetOwner(this);
    projectile->SetShooter(specRigidbody());
    projectile->collidesWithPlayer = false;
    // Together with collidesWithPlayer this keeps the shot from striking the ship that it starts
    // from.
    projectile->specRigidbody()->RegisterSpecificCollisionException(specRigidbody());
}

// --- Death ---

void PlayerSpaceshipController::ResurrectFromBossKill() {
    // An active object is also what tells a pending HandleDelayedEndGame to stop.
    gameObject()->SetActive(true);
    Chest::ToggleCoopChests(false);
    healthHaver()->FullHeal();
    ClearDeadFlags();
}

void PlayerSpaceshipController::Die(Vector2) {
    GameManager* manager = GameManager::Instance();
    // In local co-op the ending waits until nobody lives; before that a fallen ship is only
    // deactivated.
    if (!GameManager::IsLocalCoop() || manager->NumberOfLivingPlayers() == 0) {
        if (manager->CurrentLevelOverrideState() == GameManager::LevelOverrideState::CHARACTER_PAST &&
            manager->platformInterface)
            manager->platformInterface->AchievementUnlock(Achievement::DIE_IN_PAST);
        m_own->commands.isHelpless.AddOverride(PlayerDeath::kDying);
        if (Gun* gun = CurrentGun()) gun->CeaseAttack();
        if (CameraController* camera = manager->MainCameraController())
            camera->OverridePosition = camera->transform()->Position();
        // Started through the manager because the ship's own object goes inactive right below.
        // That must happen before the first wait is over, or the routine takes the ship for
        // revived.
        manager->StartRoutine(this, HandleDelayedEndGame());
    }
    gameObject()->SetActive(false);
}

Routine PlayerSpaceshipController::HandleDelayedEndGame() {
    const Ref self = this;
    // The scene may end meanwhile, or the enemy's ship, which brings this one back.
    const auto isLost = [self] { return self && !self->gameObject()->IsActive(); };
    co_await Seconds(0.25f);
    if (!isLost()) co_return;
    HandleDeathPhotographyPublic();
    co_await Seconds(4);
    if (!isLost()) co_return;
    PlayerDeathSequence::DarkenPicture();
    PlayerDeathSequence::EndRunOf(this);
}
