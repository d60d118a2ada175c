// Active items that turn their user into something else for some seconds. Only content names them.
#include "actors/HealthHaver.h"
#include "combat/modifiers/RadialSlowInterface.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Material.h"
#include "items/active/TimedStateItem.h"
#include "items/passive/PassiveReflectItem.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"

namespace {
const int kEnemies = CollisionMask::LayerToMask(CollisionLayer::EnemyHitBox, CollisionLayer::EnemyCollider);

// Nothing can hurt the user, who shines in all colours.
class TemporaryInvulnerabilityPlayerItem : public TimedStateItem {
public:
    float Duration = 5;

protected:
    float StateLength() const override { return Duration; }
    void BeginState(PlayerController* user) override {
        Audio::Post("Play_OBJ_powerstar_use_01", user->gameObject());
        for (Material* material : user->SetOverrideShader(ShaderCache::Acquire("Orvik/Internal/RainbowChestShader")))
            if (material) material->SetFloat("_AllColorsToggle", 1);
    }
    void KeepState(PlayerController* user) override { user->healthHaver()->SetIsVulnerable(false, "star"); }
    void EndState(PlayerController* user) override {
        user->ClearOverrideShader();
        user->healthHaver()->SetIsVulnerable(true, "star");
        Audio::Post("Stop_SND_OBJ", user->gameObject());
    }
};
CLASS(TemporaryInvulnerabilityPlayerItem, TimedStateItem, Duration);

// Slows the enemies around, but not its own time.
class TimeSlowPlayerItem : public TimedStateItem {
public:
    float duration = 5;
    RadialSlowInterface test;

    void WhenDestroyed() override {
        EndStateNow();
        TimedStateItem::WhenDestroyed();
    }

protected:
    float StateLength() const override { return duration; }
    float FrameTime() const override { return GameManager::INVARIANT_DELTA_TIME; }
    void BeginState(PlayerController* user) override {
        HeldSound::Begin(this, "State_Bullet_Time_on");
        if (user->CurrentRoom()) test.DoRadialSlow(user->CenterPosition(), user->CurrentRoom());
    }
    void EndState(PlayerController*) override { HeldSound::End(this, "State_Bullet_Time_on", "State_Bullet_Time_off"); }
    void OnPreDrop(PlayerController* user) override {
        EndStateNow();
        TimedStateItem::OnPreDrop(user);
    }
};
CLASS(TimeSlowPlayerItem, TimedStateItem, duration, test);

// Smoke in which nobody sees a player, until he does something that can't be overlooked. It outlives the item.
class StealthSmoke : public Object {
public:
    Ref<PlayerController> user;
    Ref<GameObject> poofVfx;

    void Begin() {
        user->ChangeSpecialShaderFlag(kStealthFlag, 1);
        user->SetIsStealthed(true, kReason);
        user->SetCapableOfStealing(true, kStealReason);
        user->specRigidbody()->AddCollisionLayerIgnoreOverride(kEnemies);
        ShowPoof();
        user->OnDidUnstealthyAction.Add<&StealthSmoke::BreakStealth>(this);
        user->OnItemStolen.Add<&StealthSmoke::BreakStealthOnSteal>(this);
    }
    void BreakStealth(PlayerController* player) {
        ShowPoof();
        player->OnDidUnstealthyAction.Remove<&StealthSmoke::BreakStealth>(this);
        player->OnItemStolen.Remove<&StealthSmoke::BreakStealthOnSteal>(this);
        player->specRigidbody()->RemoveCollisionLayerIgnoreOverride(kEnemies);
        player->ChangeSpecialShaderFlag(kStealthFlag, 0);
        player->SetIsStealthed(false, kReason);
        player->SetCapableOfStealing(false, kStealReason);
        Audio::Post("Play_ENM_wizardred_appear_01", player->gameObject());
    }

private:
    static constexpr int kStealthFlag = 1;
    static constexpr const char* kReason = "smoke";
    static constexpr const char* kStealReason = "ConsumableStealthItem";

    void BreakStealthOnSteal(PlayerController* player, ShopItemController*) { BreakStealth(player); }
    void ShowPoof() {
        if (poofVfx) user->PlayEffectOnActor(poofVfx, {}, false, true);
    }
};
CLASS(StealthSmoke, Object);

class ConsumableStealthItem : public PlayerItem {
public:
    float Duration = 10;
    Ref<GameObject> poofVfx;

protected:
    void DoEffect(PlayerController* user) override {
        PlayerItem::DoEffect(user);
        Audio::Post("Play_ENM_wizardred_appear_01", gameObject());
        auto smoke = New<StealthSmoke>();
        smoke->user = user;
        smoke->poofVfx = poofVfx;
        user->StartRoutine(HandleStealth(smoke, Duration));
    }

private:
    static FreeRoutine HandleStealth(Ref<StealthSmoke> smoke, float duration) {
        smoke->Begin();
        co_await During(duration, [&] { return smoke->user->IsStealthed(); });
        if (smoke->user->IsStealthed()) smoke->BreakStealth(smoke->user);
    }
};
CLASS(ConsumableStealthItem, PlayerItem, Duration, poofVfx);

// A ghost that flies through enemies and bullets.
class GaseousFormPlayerItem : public TimedStateItem {
public:
    float Duration = 5;

protected:
    float StateLength() const override { return Duration; }
    void BeginState(PlayerController* user) override {
        Audio::Post("Play_OBJ_metalskin_activate_01", gameObject());
        user->specRigidbody()->AddCollisionLayerIgnoreOverride(kUntouched);
        user->IsEthereal = true;
        user->SetIsFlying(true, "gaseousform");
        user->SetCapableOfStealing(true, "GaseousFormPlayerItem");
        ChangeRendering(user, true);
    }
    void KeepState(PlayerController* user) override { user->healthHaver()->SetIsVulnerable(false, "gaseousform"); }
    void EndState(PlayerController* user) override {
        ChangeRendering(user, false);
        user->SetIsFlying(false, "gaseousform");
        user->IsEthereal = false;
        user->healthHaver()->SetIsVulnerable(true, "gaseousform");
        user->SetCapableOfStealing(false, "GaseousFormPlayerItem");
        user->specRigidbody()->RemoveCollisionLayerIgnoreOverride(kUntouched);
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(user->specRigidbody());
        if (IsAlive(this)) Audio::Post("Play_OBJ_metalskin_end_01", gameObject());
    }
    void OnPreDrop(PlayerController* user) override {
        EndStateNow();
        TimedStateItem::OnPreDrop(user);
    }

private:
    static inline const int kUntouched = kEnemies | CollisionMask::LayerToMask(CollisionLayer::Projectile);

    static void ChangeRendering(PlayerController* user, bool isGas) {
        constexpr int kGhostFlag = 0;
        constexpr Color kGas(0.4f, 0.31f, 0.49f, 1);
        user->ChangeSpecialShaderFlag(kGhostFlag, isGas ? 1 : 0);
        user->FlatColorOverridden = isGas;
        user->ChangeFlatColorOverride(isGas ? kGas : Color::Clear());
        user->ToggleShadowVisiblity(!isGas);
        if (isGas)
            SpriteOutlineManager::RemoveOutlineFromSprite(user->sprite());
        else if (!SpriteOutlineManager::HasOutline(user->sprite()))
            SpriteOutlineManager::AddOutlineToSprite(user->sprite(), user->outlineColor, 0.1f);
    }
};
CLASS(GaseousFormPlayerItem, TimedStateItem, Duration);

// Metal, from which bullets fly back.
class ReflectShieldPlayerItem : public TimedStateItem {
public:
    float duration = 5;

protected:
    float StateLength() const override { return duration; }
    void BeginState(PlayerController* user) override {
        Audio::Post("Play_OBJ_metalskin_activate_01", gameObject());
        m_usedOverrideMaterial = user->sprite()->usesOverrideMaterial();
        user->sprite()->SetUsesOverrideMaterial(true);
        user->SetOverrideShader(ShaderCache::Acquire("Orvik/ItemSpecific/MetalSkinShader"));
        user->specRigidbody()->OnPreRigidbodyCollision.Add<&ReflectShieldPlayerItem::OnPreCollision>(this);
    }
    void KeepState(PlayerController* user) override { user->healthHaver()->SetIsVulnerable(false, "metal skin"); }
    void EndState(PlayerController* user) override {
        user->healthHaver()->SetIsVulnerable(true, "metal skin");
        user->ClearOverrideShader();
        user->sprite()->SetUsesOverrideMaterial(m_usedOverrideMaterial);
        user->specRigidbody()->OnPreRigidbodyCollision.Remove<&ReflectShieldPlayerItem::OnPreCollision>(this);
        if (IsAlive(this)) Audio::Post("Play_OBJ_metalskin_end_01", gameObject());
    }
    void OnPreDrop(PlayerController* user) override {
        EndStateNow();
        TimedStateItem::OnPreDrop(user);
    }

private:
    void OnPreCollision(SpeculativeRigidbody* myBody, PixelCollider*, SpeculativeRigidbody* otherBody, PixelCollider*) {
        constexpr float kMinReflectedSpeed = 10;
        Projectile* projectile = otherBody->projectile();
        if (!projectile || Is<PlayerController>(projectile->Owner())) return;
        PassiveReflectItem::ReflectBullet(projectile, true, myBody->gameActor(), kMinReflectedSpeed);
        PhysicsEngine::SkipCollision = true;
    }

    bool m_usedOverrideMaterial = false;
};
CLASS(ReflectShieldPlayerItem, TimedStateItem, duration);
}  // namespace
