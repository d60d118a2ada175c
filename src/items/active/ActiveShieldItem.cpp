/*
 * Holds a shield before the player, which stops shots and pushes enemies away. DoEffect attaches
 * it, hooks into the player's events and starts HandleDuration, which counts the time. A second
 * press, an attack, a switch, a drop or the end of the time all lead to Lower, which undoes what
 * DoEffect did. Both sides must be kept in step: whatever is hooked or held in one has to be
 * released in the other. m_isCurrentlyActive tells them whether the shield is up.
 */
#include "actors/AIActor.h"
#include "actors/KnockbackDoer.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "items/active/PlayerItem.h"
#include "items/passive/PassiveReflectItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

// A shield behind which the player stands still, until he has had enough of it.
class ActiveShieldItem : public PlayerItem {
public:
    Ref<GameObject> prefabToAttachToPlayer;
    float MaxShieldTime = 7;
    float DurationPortionToFlicker = 2;  // its last seconds

    void OnItemSwitched(PlayerController* user) override {
        PlayerItem::OnItemSwitched(user);
        Lower(user);
    }
    void EachFrameLate() override {
        if (m_isCurrentlyActive) PlaceSprite();
    }
    void WhenDestroyed() override {
        // The player's events still point to this item and must let go of it before it is gone.
        if (LastOwner) Lower(LastOwner);
        PlayerItem::WhenDestroyed();
    }

protected:
    void DoEffect(PlayerController* user) override;
    void DoActiveEffect(PlayerController* user) override { Lower(user); }
    void OnPreDrop(PlayerController* user) override {
        Lower(user);
        PlayerItem::OnPreDrop(user);
    }

private:
    static bool IsMirror(const PlayerController* user) {
        // Null counts as no mirror, so LastOwner can be passed as it is.
        return user && user->HasActiveBonusSynergy(CustomSynergyType::MIRROR_SHIELD);
    }
    static FreeRoutine HandleDuration(Ref<ActiveShieldItem> item, Ref<PlayerController> user);
    void Lower(PlayerController* user);
    // That press only ends it.
    void HandleTriedToAttack(PlayerController* user) {
        Lower(user);
        // Lower has just released the gun, so the same click could otherwise fire it.
        user->SuppressThisClick = true;
    }
    void PlaceSprite();
    // Writes through the reference, which cancels only the movement the player wants; the other
    // velocity, such as a push, stays.
    void StandStill(Vector2& voluntaryVelocity, Vector2&) { voluntaryVelocity = {}; }
    void HandlePreCollision(SpeculativeRigidbody* myBody, PixelCollider*, SpeculativeRigidbody* otherBody,
                            PixelCollider*);

    Ref<GameObject> instanceShield;
    Ref<spkSprite> instanceShieldSprite;
};
CLASS(ActiveShieldItem, PlayerItem, prefabToAttachToPlayer, MaxShieldTime, DurationPortionToFlicker);

void ActiveShieldItem::DoEffect(PlayerController* user) {
    // Leaves before anything is hooked or held, so there is nothing to undo.
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::END_TIMES) return;
    Audio::Post("Play_OBJ_item_throw_01", gameObject());
    SetIsCurrentlyActive(true);
    instanceShield = user->RegisterAttachedObject(prefabToAttachToPlayer, "jetpack");
    instanceShieldSprite = instanceShield->GetComponentInChildren<spkSprite>();
    if (IsMirror(user)) instanceShieldSprite->spriteAnimator()->Play("shield2_on");
    user->ChangeAttachedSpriteDepth(instanceShieldSprite, -1);

    user->specRigidbody()->OnPreRigidbodyCollision.Add<&ActiveShieldItem::HandlePreCollision>(this);
    user->specRigidbody()->BlockBeams = true;
    user->MovementModifiers.Add<&ActiveShieldItem::StandStill>(this);
    // Held in this item's name, so that LetGo in Lower gives up only its own hold. BlockBeams
    // above is a plain flag instead.
    user->IsStationary.Hold(this);
    user->IsGunLocked.Hold(this);
    user->OnPreBrindlecrest.Add<&ActiveShieldItem::Lower>(this);
    user->OnTriedToInitiateAttack.Add<&ActiveShieldItem::HandleTriedToAttack>(this);
    // The routine runs on the player and is static with its own references to both, so it doesn't
    // lean on a bare this between frames.
    user->StartRoutine(HandleDuration(this, user));
}

void ActiveShieldItem::HandlePreCollision(SpeculativeRigidbody* myBody, PixelCollider*, SpeculativeRigidbody* otherBody,
                                          PixelCollider*) {
    constexpr float kForce = 25, kMinReflectedSpeed = 10;
    if (Projectile* projectile = otherBody->projectile()) {
        if (IsMirror(LastOwner))
            PassiveReflectItem::ReflectBullet(projectile, true, LastOwner, kMinReflectedSpeed);
        else
            projectile->DieInAir();
        // The shot has been dealt with, so the ordinary collision must not follow.
        PhysicsEngine::SkipCollision = true;
    } else if (AIActor* enemy = otherBody->aiActor()) {
        // Pushes along the line from the player's center to the enemy's. An enemy without a
        // KnockbackDoer stays where it is, but the collision is skipped all the same.
        if (enemy->knockbackDoer())
            enemy->knockbackDoer()->ApplyKnockback(otherBody->UnitCenter() - myBody->UnitCenter(), kForce);
        PhysicsEngine::SkipCollision = true;
    }
}

void ActiveShieldItem::PlaceSprite() {
    // Lower clears the sprite, and the shield may be gone before the item is.
    if (!instanceShieldSprite) return;
    instanceShieldSprite->HeightOffGround = 0.5f;
    instanceShieldSprite->UpdateZDepth();
}

FreeRoutine ActiveShieldItem::HandleDuration(Ref<ActiveShieldItem> item, Ref<PlayerController> user) {
    constexpr float kFlickers = 6;  // a second
    float length = item->MaxShieldTime;
    item->m_activeDuration = length;
    if (IsMirror(user)) {
        co_await NextFrame();  // in which it plays its default clip
        if (item->instanceShieldSprite) item->instanceShieldSprite->spriteAnimator()->Play("shield2_on");
    }
    for (float elapsed = 0; elapsed < length;) {
        // Something else may have lowered the shield since the last frame; then there is nothing
        // left to count or to undo.
        if (!item->m_isCurrentlyActive) co_return;
        elapsed += OrvikTime::DeltaTime();
        item->m_activeElapsed = elapsed;
        float phase = elapsed * kFlickers;
        // With 7 seconds and a portion of 2, it is steady up to 5 and then flickers, hidden in the
        // first half of each beat: at 5.05 the phase is 30.3 and it is hidden, at 5.1 it is 30.6
        // and it shows.
        bool isShown = elapsed <= length - item->DurationPortionToFlicker || phase - std::floor(phase) > 0.5f;
        if (item->instanceShieldSprite) item->instanceShieldSprite->renderer()->SetEnabled(isShown);
        co_await NextFrame();
    }
    item->Lower(user);
}

void ActiveShieldItem::Lower(PlayerController* user) {
    // Several endings can meet, such as a switch and then a drop; only the first one does
    // anything.
    if (!m_isCurrentlyActive) return;
    SetIsCurrentlyActive(false);
    user->MovementModifiers.Remove<&ActiveShieldItem::StandStill>(this);
    user->specRigidbody()->OnPreRigidbodyCollision.Remove<&ActiveShieldItem::HandlePreCollision>(this);
    user->specRigidbody()->BlockBeams = false;
    user->IsStationary.LetGo(this);
    user->IsGunLocked.LetGo(this);
    user->OnPreBrindlecrest.Remove<&ActiveShieldItem::Lower>(this);
    user->OnTriedToInitiateAttack.Remove<&ActiveShieldItem::HandleTriedToAttack>(this);
    if (!instanceShield) return;

    // It folds up where it was.
    Transform* place = instanceShield->transform()->Parent();
    // The parent was read beforehand and is set again afterwards, so that the shield stays where
    // it hung, whatever deregistering does to it.
    user->DeregisterAttachedObject(instanceShield, false);
    instanceShield->transform()->SetParent(place);
    // The flicker may have left it hidden.
    instanceShieldSprite->renderer()->SetEnabled(true);
    PlaceSprite();
    // The callback has its own reference, because the fields are cleared below while the clip
    // still runs. By then a new shield may already be up, and it must not be the one destroyed.
    instanceShieldSprite->spriteAnimator()->PlayAndDestroyObject(IsMirror(user) ? "shield2_off" : "shield_off",
                                                                 [whole = instanceShield] { whole->Destroy(); });
    instanceShieldSprite = nullptr;
    instanceShield = nullptr;
}
