// Active items that turn their user into something else for some seconds. Only content names them.
#include "actors/HealthHaver.h"
#include "combat/modifiers/RadialSlowInterface.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Material.h"
#include "items/HeldLooks.h"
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
// Shared by the smoke and the gaseous form, which both let their user pass through enemies.
const int kEnemies = CollisionMask::LayerToMask(CollisionLayer::EnemyHitBox, CollisionLayer::EnemyCollider);

// Nothing can hurt the user, who shines in all colours.
class TemporaryInvulnerabilityPlayerItem : public TimedStateItem {
public:
    float Duration = 5;

protected:
    float StateLength() const override { return Duration; }
    void BeginState(PlayerController* user) override {
        Audio::Post("Play_OBJ_powerstar_use_01", user->gameObject());
        // An object of its own, under the user, is the key for the shine, so that the looks can be
        // taken back without the item.
        m_shine = GameObject::Create("Shine", user->transform());
        for (Material* material :
             HeldLooks::Of(user)->Shine(m_shine, ShaderCache::Acquire("Orvik/Internal/RainbowChestShader")))
            if (material) material->SetFloat("_AllColorsToggle", 1);
    }
    // The reason "star" must be the same here and in EndState, which lifts the protection under
    // that name.
    void KeepState(PlayerController* user) override { user->healthHaver()->SetIsVulnerable(false, "star"); }
    void EndState(PlayerController* user) override {
        // The shine is taken off while its key still exists; only then is the key destroyed.
        HeldLooks::Of(user)->Shine(m_shine.Get(), nullptr);
        m_shine->Destroy();
        user->healthHaver()->SetIsVulnerable(true, "star");
        Audio::Post("Stop_SND_OBJ", user->gameObject());
    }

private:
    Ref<GameObject> m_shine;  // holds his looks: the star itself is used up by then
};
CLASS(TemporaryInvulnerabilityPlayerItem, TimedStateItem, Duration);

// Slows the enemies around, but not its own time.
class TimeSlowPlayerItem : public TimedStateItem {
public:
    float duration = 5;
    RadialSlowInterface test;

protected:
    float StateLength() const override { return duration; }
    // Counts the state by the invariant frame time. On a clock slowed to half speed, a duration of
    // 5 would last 10 seconds.
    float FrameTime() const override { return GameManager::INVARIANT_DELTA_TIME; }
    void BeginState(PlayerController* user) override {
        HeldSound::Begin(this, "State_Bullet_Time_on");
        // Without a room nothing is slowed, but the sound and the state still run their course.
        if (user->CurrentRoom()) test.DoRadialSlow(user->CenterPosition(), user->CurrentRoom());
    }
    // Ends the sound only. The slow that was started through test is not touched here.
    void EndState(PlayerController*) override { HeldSound::End(this, "State_Bullet_Time_on", "State_Bullet_Time_off"); }
};
CLASS(TimeSlowPlayerItem, TimedStateItem, duration, test);

// Smoke in which nobody sees a player, until he does something that can't be overlooked. He has it, not the item, and
// another one makes it last longer.
class StealthSmoke : public OrvikBehaviour {
public:
    void Add(float duration, GameObject* poof) {
        // Must be read before m_left is overwritten. Begin runs only for the first smoke, so the
        // handlers are added once, while a later one just renews the time and the poof. The time
        // is set, not summed: with 3 seconds left, a smoke of 10 leaves 10, not 13.
        const bool isFirst = m_left <= 0;
        m_left = duration;
        m_poof = poof;
        ShowPoof();
        if (isFirst) Begin();
    }

    void EachFrame() override {
        // 0 or less means that there is no smoke. The component stays on the player and waits like
        // this for the next Add.
        if (m_left <= 0) return;
        m_left -= OrvikTime::DeltaTime();
        // Also ends when something else has taken the stealth away, so that the ignored layers and
        // the stealing don't outlast it.
        if (m_left <= 0 || !User()->IsStealthed()) End(User());
    }

private:
    static constexpr int kStealthFlag = 1;
    static constexpr const char* kReason = "smoke";
    static constexpr const char* kStealReason = "ConsumableStealthItem";

    PlayerController* User() const { return GetComponent<PlayerController>(); }
    void Begin() {
        PlayerController* user = User();
        // Each of these is held under this component or a reason string. End has to undo every one
        // with the same key, so a new one here needs its counterpart there.
        HeldLooks::Of(user)->ShowFlag(this, kStealthFlag, true);
        user->SetIsStealthed(true, kReason);
        user->SetCapableOfStealing(true, kStealReason);
        user->specRigidbody()->IgnoreLayers(this, kEnemies);
        user->OnDidUnstealthyAction.Add<&StealthSmoke::End>(this);
        user->OnItemStolen.Add<&StealthSmoke::EndOnSteal>(this);
    }
    // Reached from EachFrame when the time is up, from an unstealthy action and, through
    // EndOnSteal, from a theft.
    void End(PlayerController* user) {
        // Cleared first, so that EachFrame does not end the smoke a second time and the next Add
        // counts as a first one.
        m_left = 0;
        ShowPoof();
        user->OnDidUnstealthyAction.Remove<&StealthSmoke::End>(this);
        user->OnItemStolen.Remove<&StealthSmoke::EndOnSteal>(this);
        // A mask of 0 leaves no layers ignored under this key.
        user->specRigidbody()->IgnoreLayers(this, 0);
        HeldLooks::Of(user)->ShowFlag(this, kStealthFlag, false);
        user->SetIsStealthed(false, kReason);
        user->SetCapableOfStealing(false, kStealReason);
        Audio::Post("Play_ENM_wizardred_appear_01", user->gameObject());
    }
    // Only fits End to the event, which also passes the shop item.
    void EndOnSteal(PlayerController* user, ShopItemController*) { End(user); }
    void ShowPoof() {
        if (m_poof) User()->PlayEffectOnActor(m_poof, {}, false, true);
    }

    Ref<GameObject> m_poof;
    float m_left = 0;
};
CLASS(StealthSmoke, OrvikBehaviour);

class ConsumableStealthItem : public PlayerItem {
public:
    float Duration = 10;
    Ref<GameObject> poofVfx;

protected:
    void DoEffect(PlayerController* user) override {
        PlayerItem::DoEffect(user);
        Audio::Post("Play_ENM_wizardred_appear_01", gameObject());
        // The state lives on the player's component, so it doesn't depend on this item. A second
        // use finds the same component and renews it.
        GetOrAddComponent<StealthSmoke>(user->gameObject())->Add(Duration, poofVfx);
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
        // This mask, the flight, the ethereal hold and the stealing each have their counterpart in
        // EndState, under the same key.
        user->specRigidbody()->IgnoreLayers(this, kUntouched);
        user->IsEthereal.Hold(this);
        user->SetIsFlying(true, "gaseousform");
        user->SetCapableOfStealing(true, "GaseousFormPlayerItem");
        ChangeRendering(user, true);
    }
    void KeepState(PlayerController* user) override { user->healthHaver()->SetIsVulnerable(false, "gaseousform"); }
    void EndState(PlayerController* user) override {
        ChangeRendering(user, false);
        user->SetIsFlying(false, "gaseousform");
        user->IsEthereal.LetGo(this);
        user->healthHaver()->SetIsVulnerable(true, "gaseousform");
        user->SetCapableOfStealing(false, "GaseousFormPlayerItem");
        user->specRigidbody()->IgnoreLayers(this, 0);
        // He may be inside an enemy when the layers count again, so the bodies that overlap him
        // now get exceptions. This has to follow the end of the ignoring. The engine may already
        // be gone, hence the question.
        if (PhysicsEngine::HasInstance())
            PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(user->specRigidbody());
        // The state can also end because the item itself goes, and then there is no object left to
        // play the sound from.
        if (IsAlive(this)) Audio::Post("Play_OBJ_metalskin_end_01", gameObject());
    }

private:
    // Bullets as well as enemies, unlike the smoke, which ignores enemies alone.
    static inline const int kUntouched = kEnemies | CollisionMask::LayerToMask(CollisionLayer::Projectile);

    // Works both ways, so that what the gas changes and what is restored stay side by side. The
    // outline goes while he is gas; on the way back it is added only if there is none, so that he
    // doesn't get two.
    void ChangeRendering(PlayerController* user, bool isGas) {
        constexpr int kGhostFlag = 0;
        constexpr Color kGas(0.4f, 0.31f, 0.49f, 1);
        HeldLooks::Of(user)->ShowFlag(this, kGhostFlag, isGas);
        user->FlatColorOverridden = isGas;
        user->ChangeFlatColorOverride(isGas ? kGas : Color::Clear());
        user->ToggleShadowVisiblity(!isGas);
        spkBaseSprite* sprite = user->sprite();
        if (!sprite) return;  // who goes together with his item has lost it already
        if (isGas)
            SpriteOutlineManager::RemoveOutlineFromSprite(sprite);
        else if (!SpriteOutlineManager::HasOutline(sprite))
            SpriteOutlineManager::AddOutlineToSprite(sprite, user->outlineColor, 0.1f);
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
        // The item is the key here, so EndState must pass the same one with no shader to take the
        // metal off.
        HeldLooks::Of(user)->Shine(this, ShaderCache::Acquire("Orvik/ItemSpecific/MetalSkinShader"));
        user->specRigidbody()->OnPreRigidbodyCollision.Add<&ReflectShieldPlayerItem::OnPreCollision>(this);
    }
    void KeepState(PlayerController* user) override { user->healthHaver()->SetIsVulnerable(false, "metal skin"); }
    void EndState(PlayerController* user) override {
        user->healthHaver()->SetIsVulnerable(true, "metal skin");
        HeldLooks::Of(user)->Shine(this, nullptr);
        // Without this, bullets would still be reflected after the state, and the body would keep
        // a handler to an item that may be gone.
        user->specRigidbody()->OnPreRigidbodyCollision.Remove<&ReflectShieldPlayerItem::OnPreCollision>(this);
        if (IsAlive(this)) Audio::Post("Play_OBJ_metalskin_end_01", gameObject());
    }

private:
    void OnPreCollision(SpeculativeRigidbody* myBody, PixelCollider*, SpeculativeRigidbody* otherBody, PixelCollider*) {
        constexpr float kMinReflectedSpeed = 10;
        Projectile* projectile = otherBody->projectile();
        // Other bodies, and bullets that belong to a player, go on to the ordinary collision.
        if (!projectile || Is<PlayerController>(projectile->Owner())) return;
        PassiveReflectItem::ReflectBullet(projectile, true, myBody->gameActor(), kMinReflectedSpeed);
        // The bullet has been turned round already, so this contact must not be handled as a hit
        // as well.
        PhysicsEngine::SkipCollision = true;
    }
};
CLASS(ReflectShieldPlayerItem, TimedStateItem, duration);
}  // namespace
