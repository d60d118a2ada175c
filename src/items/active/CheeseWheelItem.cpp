/*
 * Turns the player for a limited time into an invulnerable, flying wheel whose touch swallows
 * ordinary enemies and hurts bosses. BeginState puts up the effect and subscribes to the body's
 * collisions, KeepState renews the protection and steers the picture, and EndState takes these
 * back. HandleRigidbodyCollision sends the other body to Swallow, HitBoss or HitBodyPart. A
 * swallowed enemy is erased at once, while a copy of its sprite flies into the wheel in a
 * coroutine. m_isRolling marks the step from the intro clip to the rolling one.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "bosses/common/BodyPartController.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/active/TimedStateItem.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/TombrelFlags.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"

namespace {
// Turns the player into a rolling wheel that swallows whom it meets.
class CheeseWheelItem : public TimedStateItem {
public:
    float duration = 10;
    float BossContactDamage = 30;
    Ref<GameObject> TransformationVFX;

protected:
    float StateLength() const override { return duration; }
    void BeginState(PlayerController* user) override;
    void KeepState(PlayerController* user) override;
    void EndState(PlayerController* user) override;

private:
    static constexpr const char* kIntro = "Thieving_Rat_pac_intro";
    static constexpr const char* kRolling = "Thieving_Rat_pac_player";
    static constexpr const char* kOutro = "Thieving_Rat_pac_outro";
    static constexpr const char* kDamageSource = "pakku pakku";

    static void ShowWheel(PlayerController* user, bool isWheel) {
        user->SetIsVisible(!isWheel, "wheel");
        if (isWheel) user->ToggleShadowVisiblity(true);
    }
    void AnimateWheel();
    void HandlePrerigidbodyCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherBody,
                                     PixelCollider*) {
        // Dead bodies are passed through instead of stopping the wheel.
        if (otherBody->healthHaver() && otherBody->healthHaver()->IsDead()) PhysicsEngine::SkipCollision = true;
    }
    void HandleRigidbodyCollision(CollisionData* collision);
    static void Swallow(AIActor* enemy, SpeculativeRigidbody* wheel);
    void HitBoss(AIActor* boss, const CollisionData& collision);
    void HitBodyPart(const CollisionData& collision);
    static FreeRoutine HandleEnemySuck(Ref<Transform> picture, Ref<SpeculativeRigidbody> wheel);

    Ref<GameObject> m_wheel;
    bool m_isRolling = false;  // the intro is over
};
CLASS(CheeseWheelItem, TimedStateItem, duration, BossContactDamage, TransformationVFX);

void CheeseWheelItem::BeginState(PlayerController* user) {
    // A second use needs this: left true, AnimateWheel would skip the step that starts the rolling
    // clip.
    m_isRolling = false;
    m_wheel = user->PlayEffectOnActor(TransformationVFX, {}, true, true);
    if (m_wheel) {
        Vector3 place = m_wheel->transform()->LocalPosition();
        // Rounds down to sixteenths of a unit: 0.3 gives 4.8, floored to 4, so 0.25, while -0.3
        // gives -5 / 16 = -0.3125.
        m_wheel->transform()->SetLocalPosition(
            {std::floor(place.x * 16) / 16, std::floor(place.y * 16) / 16, std::floor(place.z * 16) / 16});
        m_wheel->GetComponent<spkSpriteAnimator>()->Play(kIntro);
    }
    ShowWheel(user, true);
    user->SetIsFlying(true, "pacman", false);
    user->specRigidbody()->OnPreRigidbodyCollision.Add<&CheeseWheelItem::HandlePrerigidbodyCollision>(this);
    user->specRigidbody()->OnRigidbodyCollision.Add<&CheeseWheelItem::HandleRigidbodyCollision>(this);
}

void CheeseWheelItem::KeepState(PlayerController* user) {
    // Set again on each call, so that nothing else can leave him vulnerable, burning, poisoned or
    // visible for long during the state.
    user->healthHaver()->SetIsVulnerable(false, "pacman");
    user->SetIsOnFire(false);
    user->CurrentPoisonMeterValue = 0;
    if (user->IsVisible()) ShowWheel(user, true);
    if (!m_wheel) return;
    AnimateWheel();
    Vector2 velocity = user->specRigidbody()->Velocity;
    // At rest there is no direction to turn to, so the wheel keeps its last angle.
    if (velocity == Vector2::Zero()) return;
    m_wheel->transform()->SetRotation(Quaternion::AroundZ(ToAngle(velocity)));
    m_wheel->GetComponent<spkBaseSprite>()->ForceRotationRebuild();
}

void CheeseWheelItem::AnimateWheel() {
    // The outro starts this long before the end, after 9.1 seconds when the active duration is 10,
    // and is not restarted while it plays.
    constexpr float kOutroLength = 0.9f;
    auto* animator = m_wheel->GetComponent<spkSpriteAnimator>();
    if (!m_isRolling) {
        if (animator->IsPlaying(kIntro)) return;
        animator->Play(kRolling);
        m_isRolling = true;
    } else if (m_activeElapsed > m_activeDuration - kOutroLength && !animator->IsPlaying(kOutro)) {
        animator->Play(kOutro);
    }
}

void CheeseWheelItem::EndState(PlayerController* user) {
    // The reasons given here must match those used to set the states, or they would stay on him
    // after the wheel is gone.
    user->healthHaver()->SetIsVulnerable(true, "pacman");
    user->specRigidbody()->OnPreRigidbodyCollision.Remove<&CheeseWheelItem::HandlePrerigidbodyCollision>(this);
    user->specRigidbody()->OnRigidbodyCollision.Remove<&CheeseWheelItem::HandleRigidbodyCollision>(this);
    user->SetIsFlying(false, "pacman", false);
    ShowWheel(user, false);
    if (m_wheel) SpawnManager::Despawn(m_wheel);
    m_wheel = nullptr;
}

// --- Whom it meets ---

void CheeseWheelItem::HandleRigidbodyCollision(CollisionData* collision) {
    constexpr float kApart = 0.5f;
    SpeculativeRigidbody* other = collision->OtherRigidbody;
    AIActor* enemy = other->aiActor();
    if (enemy && enemy->IsNormalEnemy && enemy->healthHaver() && enemy->healthHaver()->IsVulnerable()) {
        // This one is kept out of Swallow even if its health does not count as a boss's, and
        // HitBoss throws the wheel back differently for it.
        bool isWall = enemy->FlagToSetOnDeath == TombrelFlags::BOSSKILLED_ZEZIZIDUV;
        if (!isWall && !enemy->healthHaver()->IsBoss()) return Swallow(enemy, collision->MyRigidbody);
        HitBoss(enemy, *collision);
    } else if (other->GetComponent<BodyPartController>() && other->majorBreakable()) {
        HitBodyPart(*collision);
    } else {
        return;
    }
    // Without this pause a lasting contact could deal its damage again at once; for half a second
    // the two bodies do not collide. A swallowed enemy needs no such pause and has returned above.
    collision->MyRigidbody->RegisterTemporaryCollisionException(other, kApart);
}

void CheeseWheelItem::HitBoss(AIActor* boss, const CollisionData& collision) {
    constexpr float kForce = 40, kForceOfWall = 80;
    // The blow goes against the contact normal, and the wheel is thrown back along it.
    boss->healthHaver()->ApplyDamage(BossContactDamage, -collision.Normal, kDamageSource);
    KnockbackDoer* wheel = collision.MyRigidbody->knockbackDoer();
    if (!wheel) return;
    // Here the throw is straight down and twice as strong, 80 against 40, whichever side was
    // touched.
    if (boss->FlagToSetOnDeath == TombrelFlags::BOSSKILLED_ZEZIZIDUV)
        wheel->ApplyKnockback({0, -1}, kForceOfWall);
    else
        wheel->ApplyKnockback(collision.Normal, kForce);
}

void CheeseWheelItem::HitBodyPart(const CollisionData& collision) {
    constexpr float kShare = 0.5f, kForce = 40;
    SpeculativeRigidbody* part = collision.OtherRigidbody;
    Vector2 direction = (collision.MyRigidbody->UnitCenter() - part->UnitCenter()).Normalized();
    // The damage is split: of 30, 15 goes to the breakable and 15 to the part's health, where it
    // has any.
    part->majorBreakable()->ApplyDamage(BossContactDamage * kShare, -direction, false);
    if (part->healthHaver()) part->healthHaver()->ApplyDamage(BossContactDamage * kShare, -direction, kDamageSource);
    if (KnockbackDoer* wheel = collision.MyRigidbody->knockbackDoer()) wheel->ApplyKnockback(direction, kForce);
}

// --- How they are swallowed ---

// A picture of the enemy that turns about its centre.
static Transform* CreateEmptySprite(const AIActor* target) {
    const spkBaseSprite* original = target->sprite();
    // The parent sits at the sprite's centre and the image below it keeps the original position,
    // so turning and scaling the parent does not swing the image about its own origin.
    GameObject* center = GameObject::Create("image parent", SpawnManager::Instance()->VFX);
    center->transform()->SetPosition(original->WorldCenter());
    GameObject* image = GameObject::Create("suck image", center->transform());
    image->SetLayer(target->gameObject()->Layer());
    image->transform()->SetPosition(original->transform()->Position());
    auto* sprite = spkBaseSprite::AddComponent<spkSprite>(image, original->Collection(), original->spriteId());
    if (target->optionalPalette) {
        sprite->SetUsesOverrideMaterial(true);
        sprite->renderer()->OwnMaterial()->SetTexture("_PaletteTex", target->optionalPalette);
    }
    return center->transform();
}

void CheeseWheelItem::Swallow(AIActor* enemy, SpeculativeRigidbody* wheel) {
    // The picture is copied from the enemy's sprite, so this comes before the erasure. The dungeon
    // runs the routine, which therefore depends on neither the enemy nor this item to finish.
    GameManager::Instance()->Dungeon()->StartRoutine(HandleEnemySuck(CreateEmptySprite(enemy), wheel));
    enemy->EraseFromExistenceWithRewards();
}

FreeRoutine CheeseWheelItem::HandleEnemySuck(Ref<Transform> picture, Ref<SpeculativeRigidbody> wheel) {
    constexpr float kTime = 0.25f, kTurn = 720, kLastScale = 0.1f;
    auto* sprite = picture->gameObject()->GetComponentInChildren<spkSprite>();
    sprite->HeightOffGround = -1.25f;
    Vector3 start = picture->Position();
    co_await Over(kTime, [&](float part) {
        if (!picture) return false;
        if (wheel) {
            // Squaring makes it start slowly: at half the time t is 0.25, a quarter of the way,
            // with a scale of 1 - 0.9 * 0.25 = 0.775. The goal is read anew at each step, so the
            // picture follows a moving wheel.
            float t = part * part;
            picture->SetPosition(Vector3::Lerp(start, wheel->UnitCenter(), t));
            picture->SetRotation(Quaternion::AroundZ(OrvikTime::DeltaTime() * kTurn) * picture->Rotation());
            float scale = Mathf::Lerp(1, kLastScale, t);
            picture->SetLocalScale({scale, scale, scale});
            sprite->UpdateZDepth();
        }
        return true;
    });
    // If the wheel vanished, the picture hung still until the time was up and is removed here all
    // the same.
    if (picture) picture->gameObject()->Destroy();
}
}  // namespace
