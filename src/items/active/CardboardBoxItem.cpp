/*
 * Puts a box over the player and, when no NPC or boss of the room has him in sight, makes him
 * stealthed and able to steal. DoEffect checks the sight lines, subscribes to the wearer's events
 * and attaches the box; HandlePutOn hides him after a short delay, and EachFrameLate keeps the box
 * at his feet. A second use, a switch of items, a drop, destruction, damage or an unstealthy
 * action ends in BreakStealth, which undoes what DoEffect set up. m_player and m_isCurrentlyActive
 * tie these calls together.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "items/active/ItemEvent.h"
#include "items/active/PlayerItem.h"
#include "physics/PhysicsEngine.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/StaticReferenceManager.h"
#include "text/TalkDoerLite.h"

// A box to hide under. Whom nobody saw putting it on is not noticed until he does something.
class CardboardBoxItem : public PlayerItem {
public:
    Ref<GameObject> prefabToAttachToPlayer;
    float SneakAttackDamageMultiplier = 2;

    void OnItemSwitched(PlayerController* user) override {
        if (m_isCurrentlyActive) BreakStealth(user);
    }
    void EachFrameLate() override {
        if (m_isCurrentlyActive && instanceBoxSprite) FollowWearer();
    }

    // The box comes off before the base clean-up; otherwise the wearer would stay hidden and keep
    // handlers that point at a destroyed item.
    void WhenDestroyed() override {
        if (m_isCurrentlyActive && m_player) BreakStealth(m_player);
        PlayerItem::WhenDestroyed();
    }

protected:
    void DoEffect(PlayerController* user) override;
    void DoActiveEffect(PlayerController* user) override { BreakStealth(user); }
    void OnPreDrop(PlayerController* user) override {
        if (m_isCurrentlyActive) BreakStealth(user);
        PlayerItem::OnPreDrop(user);
    }

private:
    static bool CanAnyBossSee(PlayerController* user);
    static bool CanSee(SpeculativeRigidbody* watcher, PlayerController* user);
    static FreeRoutine HandlePutOn(Ref<CardboardBoxItem> item, Ref<PlayerController> user);
    void BreakStealth(PlayerController* obj);
    // What drives him out befalls him on his own peer alone.
    void ComeOut(PlayerController* wearer) {
        // Peers run BreakStealth directly, not ComeOut, so the message is not sent on again.
        s_comeOut.Tell(*this, wearer);
        BreakStealth(wearer);
    }
    void OnDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) { ComeOut(m_player); }
    static const ItemEvent<CardboardBoxItem> s_comeOut;
    void SneakAttackProcessor(Projectile* projectile, float) {
        // Stealth from any source counts. If he was seen putting the box on, shots keep their
        // damage unless something else hides him. With the default of 2, a shot of 10 becomes 20.
        if (m_player && m_player->IsStealthed()) projectile->baseData.damage *= SneakAttackDamageMultiplier;
    }
    void FollowWearer();
    std::string ClipForWearer() const;

    Ref<GameObject> instanceBox;
    Ref<spkSprite> instanceBoxSprite;
    Ref<PlayerController> m_player;
};
CLASS(CardboardBoxItem, PlayerItem, prefabToAttachToPlayer, SneakAttackDamageMultiplier);

const ItemEvent<CardboardBoxItem> CardboardBoxItem::s_comeOut("CardboardBoxItem.ComeOut",
                                                              &CardboardBoxItem::BreakStealth);

void CardboardBoxItem::DoEffect(PlayerController* user) {
    m_player = user;
    // The gun stops before ComeOut is subscribed, so ending the attack cannot throw off the box
    // just put on.
    if (user->CurrentGun()) user->CurrentGun()->CeaseAttack(false);
    SetIsCurrentlyActive(true);
    // Asked before stealth is set, and it decides about stealth and stealing alone: a player who
    // was seen still wears the box and still listens for what ends it.
    bool isSeen = CanAnyBossSee(user);
    user->OnDidUnstealthyAction.Add<&CardboardBoxItem::ComeOut>(this);
    user->PostProcessProjectile.Add<&CardboardBoxItem::SneakAttackProcessor>(this);
    user->healthHaver()->OnDamaged.Add<&CardboardBoxItem::OnDamaged>(this);
    if (!isSeen) {
        user->SetIsStealthed(true, "box");
        user->SetCapableOfStealing(true, "CardboardBoxItem");
    }

    instanceBox = user->RegisterAttachedObject(prefabToAttachToPlayer, "");
    instanceBoxSprite = instanceBox->GetComponentInChildren<spkSprite>();
    instanceBoxSprite->PlaceAtLocalPositionByAnchor({}, spkBaseSprite::Anchor::LowerLeft);
    instanceBoxSprite->spriteAnimator()->Play("cardboard_on");
    user->StartRoutine(HandlePutOn(this, user));
}

FreeRoutine CardboardBoxItem::HandlePutOn(Ref<CardboardBoxItem> item, Ref<PlayerController> user) {
    co_await Seconds(0.2f);
    // He may have come out within the 0.2 seconds; hiding him then would leave him invisible with
    // no box.
    if (!item || !item->m_isCurrentlyActive) co_return;
    user->SetIsVisible(false, "box");
    item->instanceBoxSprite->renderer()->SetEnabled(true);
}

bool CardboardBoxItem::CanAnyBossSee(PlayerController* user) {
    const RoomHandler* room = user->CurrentRoom();
    // Despite the name, NPCs of his room count as well, while enemies that are not bosses do not.
    // The null check can follow this loop because the room is merely compared here, not read.
    for (TalkDoerLite* npc : StaticReferenceManager::AllNpcs)
        if (npc && npc->specRigidbody() && npc->ParentRoom() == room && CanSee(npc->specRigidbody(), user)) return true;
    if (!room) return false;
    for (const AIActor* enemy : room->ActiveEnemies())
        if (enemy && enemy->specRigidbody() && enemy->healthHaver() && enemy->healthHaver()->IsBoss() &&
            CanSee(enemy->specRigidbody(), user))
            return true;
    return false;
}

bool CardboardBoxItem::CanSee(SpeculativeRigidbody* watcher, PlayerController* user) {
    // The ray is as long as the distance to his centre and leaves out the watcher, which would
    // otherwise be in its own way. He is seen when the body hit is his; anything nearer that the
    // mask includes hides him.
    Vector2 eye = watcher->UnitCenter(), way = user->CenterPosition() - eye;
    std::unique_ptr<RaycastResult> hit;
    bool isHit = PhysicsEngine::Instance()->Raycast(eye, way, way.Magnitude(), hit, true, true,
                                                    CollisionMask::StandardEnemyVisibilityMask, {}, false, {}, watcher);
    bool isSeen = isHit && hit->SpeculativeRigidbody && hit->SpeculativeRigidbody->gameObject() == user->gameObject();
    // The result goes back to the pool here, so the answer is worked out before.
    RaycastResult::Pool.Free(hit);
    return isSeen;
}

void CardboardBoxItem::FollowWearer() {
    bool isFlipped = m_player->sprite()->FlipX();
    instanceBoxSprite->SetFlipX(isFlipped);
    // The offset is mirrored with the sprite: 0.5 units to the left of his bottom centre, or 0.5
    // to the right when flipped.
    Vector3 feet = m_player->SpriteBottomCenter() + Vector3(isFlipped ? 0.5f : -0.5f, 0, 0);
    instanceBoxSprite->PlaceAtPositionByAnchor(feet, spkBaseSprite::Anchor::LowerCenter);
    spkSpriteAnimator* animator = instanceBoxSprite->spriteAnimator();
    if (animator->IsPlaying("cardboard_on")) return;
    if (std::string clip = ClipForWearer(); !animator->IsPlaying(clip)) animator->Play(clip);
}

std::string CardboardBoxItem::ClipForWearer() const {
    // Compared with a squared speed, so the limit is a speed of 0.00001.
    constexpr float kStandingSqr = 1e-10f;
    const spkSpriteAnimationClip* clip = m_player->spriteAnimator()->currentClip;
    auto isNamed = [&](const char* part) { return clip && clip->name.find(part) != std::string::npos; };
    // The name of his own clip tells which way he faces. Without a clip the front view is taken.
    if (m_player->specRigidbody()->Velocity.SqrMagnitude() < kStandingSqr)
        return isNamed("backward") || isNamed("_bw") ? "idle_back" : "idle";
    return isNamed("run_up") || isNamed("_bw") ? "move_right_backwards" : "move_right_forward";
}

void CardboardBoxItem::BreakStealth(PlayerController* obj) {
    // The handlers come off m_player, who got them in DoEffect, while the states are lifted from
    // obj.
    if (m_player) {
        m_player->OnDidUnstealthyAction.Remove<&CardboardBoxItem::ComeOut>(this);
        m_player->PostProcessProjectile.Remove<&CardboardBoxItem::SneakAttackProcessor>(this);
        m_player->healthHaver()->OnDamaged.Remove<&CardboardBoxItem::OnDamaged>(this);
    }
    SetIsCurrentlyActive(false);
    obj->SetIsVisible(true, "box");
    obj->SetIsStealthed(false, "box");
    obj->SetCapableOfStealing(false, "CardboardBoxItem");
    // A repeated call ends here, because the box was let go of the first time.
    if (!instanceBox) return;

    // It is thrown off where he stands.
    obj->DeregisterAttachedObject(instanceBox, false);
    // The lambda holds its own reference to the box, as the member is cleared below before the
    // clip has ended.
    instanceBoxSprite->spriteAnimator()->PlayAndDestroyObject("cardboard_off",
                                                              [whole = instanceBox] { whole->Destroy(); });
    instanceBoxSprite = nullptr;
    instanceBox = nullptr;
}
