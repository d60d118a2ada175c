/*
 * Turns a companion that circles its player into a lent gun for a while, once a secretly drawn
 * condition comes true. Events of the player and a look at the current gun in each frame lead to
 * TransformSprenIf, which starts one routine for the change, the time with the gun and the way
 * back. m_transformation goes from NORMAL through PRE_TRANSFORM to TRANSFORMED and keeps a second
 * change from starting meanwhile. The gun is taken back in DetransformSpren alone, which does
 * nothing unless the state is TRANSFORMED, so that several paths may call it.
 */
#include "actors/CoreDamageTypes.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/LentGun.h"
#include "core/Over.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/allies/PlayerOrbitalFollower.h"
#include "items/allies/PlayerOrbitalItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"

// AssignTrigger draws by number from 1 to ACTIVE_ITEM_USED, so the values must stay without gaps
// and that one must stay last.
ENUM(SprenOrbitalItemSprenTrigger, UNASSIGNED = 0, USED_LAST_BLANK = 1, LOST_LAST_ARMOR = 2, REDUCED_TO_ONE_HEALTH = 3,
     GUN_OUT_OF_AMMO = 4, SET_ON_FIRE = 5, ELECTROCUTED_OR_POISONED = 6, FELL_IN_PIT = 7, TOOK_ANY_HEART_DAMAGE = 8,
     FLIPPED_TABLE = 9, ACTIVE_ITEM_USED = 10);
// In PRE_TRANSFORM the clips of the change are playing and no gun has been lent yet.
ENUM(SprenOrbitalItemSprenTransformationState, NORMAL = 0, PRE_TRANSFORM = 1, TRANSFORMED = 2);

namespace {
// A small companion that becomes a gun for a while when its secret condition is met.
class SprenOrbitalItem : public PlayerOrbitalItem {
public:
    using SprenTrigger = SprenOrbitalItemSprenTrigger;
    using SprenTransformationState = SprenOrbitalItemSprenTransformationState;

    int LimitGunId = -1;
    // Counts from the moment the gun is handed over; the flight and the clips before it come on
    // top.
    float LimitDuration = 15;
    // Clips of the companion: of its change in two stages, and of the way back.
    std::string IdleAnimation;
    std::string GunChangeAnimation;
    // The routine waits until this clip no longer plays before it lends the gun, so the clip has
    // to come to an end. The same goes for BackchangeAnimation.
    std::string GunChangeMoreAnimation;
    std::string BackchangeAnimation;

    void WhenStarted() override;
    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void EachFrame() override;

private:
    void AssignTrigger();
    bool CheckTrigger(SprenTrigger target) const;
    // Each handler comes through here, so a condition that wasn't drawn costs nothing but the
    // comparison.
    void TransformSprenIf(SprenTrigger target) {
        if (CheckTrigger(target)) TransformSpren();
    }
    void TransformSpren();
    void DetransformSpren();
    bool IsInArcade() const;
    static FreeRoutine HandleTransformationDuration(Ref<SprenOrbitalItem> spren, Ref<PlayerController> player);
    void PullCompanion() const;
    void TakeGun(PlayerController* player);
    void WatchGun();

    void HandleBlank(PlayerController*, int blanksLeft) {
        if (blanksLeft == 0) TransformSprenIf(SprenTrigger::USED_LAST_BLANK);
    }
    void HandleLostArmor() {
        float last = m_owner->ForceZeroHealthState ? 1 : 0;  // who lives on armour alone keeps one
        if (m_owner->healthHaver()->Armor() == last) TransformSprenIf(SprenTrigger::LOST_LAST_ARMOR);
    }
    void HandleDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory, Vector2);
    void HandleActiveItemUsed(PlayerController*, PlayerItem*) { TransformSprenIf(SprenTrigger::ACTIVE_ITEM_USED); }
    void HandleTableFlipped(FlippableCover*) { TransformSprenIf(SprenTrigger::FLIPPED_TABLE); }
    void HandlePitfall() { TransformSprenIf(SprenTrigger::FELL_IN_PIT); }
    void HandleIgnited(PlayerController*) { TransformSprenIf(SprenTrigger::SET_ON_FIRE); }

    SprenTrigger m_trigger = SprenTrigger::UNASSIGNED;
    // Drawn for each companion, whether or not the synergy is there; CheckTrigger decides at the
    // moment of the event whether it counts.
    SprenTrigger m_secondaryTrigger = SprenTrigger::UNASSIGNED;  // with a synergy
    SprenTransformationState m_transformation = SprenTransformationState::NORMAL;
    // Also the key under which the gun lock of the inventory is held, so it must not be cleared
    // before the lock is let go.
    Ref<Gun> m_extantGun;
    // Kept apart from m_owner, so that the gun is taken from the player who got it, whoever the
    // owner is by then.
    Ref<PlayerController> m_gunHolder;
    // The gun and its ammo as WatchGun last saw them. With -1 the first look at a gun can't pass
    // for running out.
    int m_lastEquippedGunID = -1;
    int m_lastEquippedGunAmmo = -1;
};
CLASS(SprenOrbitalItem, PlayerOrbitalItem, LimitGunId, LimitDuration, IdleAnimation, GunChangeAnimation,
      GunChangeMoreAnimation, BackchangeAnimation);

// --- The condition ---

void SprenOrbitalItem::WhenStarted() {
    PlayerOrbitalItem::WhenStarted();
    AssignTrigger();
}

// May be called again at no risk to the condition: what is already drawn, or was remembered,
// stays.
void SprenOrbitalItem::AssignTrigger() {
    constexpr int kLast = static_cast<int>(SprenTrigger::ACTIVE_ITEM_USED);
    // The upper end is left out: kLast is 10, so Range(1, 11) gives 1 to 10 and never UNASSIGNED.
    auto draw = [] { return static_cast<SprenTrigger>(Random::Range(1, kLast + 1)); };
    if (m_trigger == SprenTrigger::UNASSIGNED) m_trigger = draw();
    // Draws again while both are the same, or else the synergy would add nothing.
    while (m_secondaryTrigger == SprenTrigger::UNASSIGNED || m_secondaryTrigger == m_trigger)
        m_secondaryTrigger = draw();
}

bool SprenOrbitalItem::CheckTrigger(SprenTrigger target) const {
    return target == m_trigger ||
           (target == m_secondaryTrigger && m_owner->HasActiveBonusSynergy(CustomSynergyType::SHARDBLADE));
}

void SprenOrbitalItem::EnableEffect(PlayerController* player) {
    PlayerOrbitalItem::EnableEffect(player);
    // Makes sure that there is a condition before the first event can arrive, whichever of
    // WhenStarted and this comes first.
    AssignTrigger();
    Subscribe<&SprenOrbitalItem::HandleBlank>(player->OnUsedBlank);
    Subscribe<&SprenOrbitalItem::HandleLostArmor>(player->LostArmor);
    Subscribe<&SprenOrbitalItem::HandleDamaged>(player->healthHaver()->OnDamaged);
    Subscribe<&SprenOrbitalItem::HandleActiveItemUsed>(player->OnUsedPlayerItem);
    Subscribe<&SprenOrbitalItem::HandleTableFlipped>(player->OnTableFlipped);
    Subscribe<&SprenOrbitalItem::HandlePitfall>(player->OnPitfall);
    Subscribe<&SprenOrbitalItem::HandleIgnited>(player->OnIgnited);
}

// Who loses it can't keep its gun.
void SprenOrbitalItem::DisableEffect(PlayerController* disablingPlayer) {
    // During PRE_TRANSFORM this does nothing. The routine then notices through goesOn that the
    // owner is another, and sets the state back itself.
    DetransformSpren();
    PlayerOrbitalItem::DisableEffect(disablingPlayer);
}

// One hit can meet several conditions. The first that matches leaves NORMAL, and TransformSpren
// turns the others away.
void SprenOrbitalItem::HandleDamaged(float resultValue, float, CoreDamageTypes damageTypes, DamageCategory, Vector2) {
    constexpr float kLastHealth = 0.5f;
    // The types are flags, so a hit that is both electric and something else counts too.
    if ((damageTypes & (CoreDamageTypes::Electric | CoreDamageTypes::Poison)) != CoreDamageTypes::None)
        TransformSprenIf(SprenTrigger::ELECTROCUTED_OR_POISONED);
    if (m_owner->healthHaver()->Armor() == 0) TransformSprenIf(SprenTrigger::TOOK_ANY_HEART_DAMAGE);
    if (m_owner->healthHaver()->GetCurrentHealth() <= kLastHealth)
        TransformSprenIf(SprenTrigger::REDUCED_TO_ONE_HEALTH);
}

// Looks for the step from some ammo to none on the same gun: 1 in the last frame and 0 now counts.
// Switching to a gun that is already empty doesn't, since the id differs.
void SprenOrbitalItem::WatchGun() {
    const Gun* gun = m_owner->CurrentGun();
    if (!gun) return;
    if (gun->PickupObjectId == m_lastEquippedGunID && m_lastEquippedGunAmmo > 0 && gun->CurrentAmmo() <= 0 &&
        !gun->InfiniteAmmo())
        TransformSprenIf(SprenTrigger::GUN_OUT_OF_AMMO);
    // Noted after the comparison, and also in the frame that sets off the change. So the same
    // empty gun, seen again after the way back, has 0 as its last ammo and doesn't set it off once
    // more.
    m_lastEquippedGunID = gun->PickupObjectId;
    m_lastEquippedGunAmmo = gun->CurrentAmmo();
}

// --- The change ---

bool SprenOrbitalItem::IsInArcade() const {
    return m_owner && m_owner->CurrentRoom() && m_owner->CurrentRoom()->IsRevaderiziArcadeRoom;
}

void SprenOrbitalItem::EachFrame() {
    // The lent gun must not go along to another floor or into the arcade, so it is taken back at
    // once instead of when its time is up.
    if (m_transformation == SprenTransformationState::TRANSFORMED &&
        (GameManager::Instance()->IsLoadingLevel() || Dungeon::IsGenerating || IsInArcade()))
        DetransformSpren();
    // Only in NORMAL, so the ammo of the lent gun is never taken for the player's own.
    if (m_owner && m_transformation == SprenTransformationState::NORMAL) WatchGun();
    PlayerOrbitalItem::EachFrame();
}

void SprenOrbitalItem::TransformSpren() {
    if (m_transformation != SprenTransformationState::NORMAL || IsInArcade() || !m_owner || m_owner->IsGhost) return;
    // Set before the routine starts, so that a second condition in the same frame finds the way
    // closed.
    m_transformation = SprenTransformationState::PRE_TRANSFORM;
    // Runs on the player, not on this item. The item may be gone while it goes on, which is why
    // the routine holds it by Ref and asks again after each wait.
    m_owner->StartRoutine(HandleTransformationDuration(this, m_owner));
}

// Has to be called in each frame, because the target is the player's centre at that moment and the
// player moves on.
void SprenOrbitalItem::PullCompanion() const {
    if (auto* follower = m_extantOrbital ? m_extantOrbital->GetComponent<PlayerOrbitalFollower>() : nullptr) {
        follower->OverridePosition = true;
        if (m_owner) follower->OverrideTargetPosition = m_owner->CenterPosition();
    }
}

void SprenOrbitalItem::TakeGun(PlayerController* player) {
    m_transformation = SprenTransformationState::TRANSFORMED;
    player->inventory->GunChangeForgiveness.Hold(this);
    m_extantGun = LentGun::Give(*player->inventory, As<Gun>(PickupObjectDatabase::GetById(LimitGunId)));
    m_gunHolder = player;
    // The lock comes last, since its key is the gun that Give has just returned.
    player->inventory->GunLocked.Hold(m_extantGun);
}

FreeRoutine SprenOrbitalItem::HandleTransformationDuration(Ref<SprenOrbitalItem> spren, Ref<PlayerController> player) {
    constexpr float kFlight = 1;
    constexpr float kHeight = 5;
    // Dropped, or on another floor: what is left has changed back already.
    auto goesOn = [&](const Ref<GameObject>& companion) { return spren && companion && spren->m_owner == player; };
    // Held from the start, so that goesOn judges the companion that began the change and not one
    // that took its place.
    const Ref<GameObject> companion = spren->m_extantOrbital;
    const Ref<spkSpriteAnimator> animator = companion->GetComponentInChildren<spkSpriteAnimator>();
    const Ref<PlayerOrbitalFollower> follower = companion->GetComponent<PlayerOrbitalFollower>();
    animator->Play(spren->GunChangeAnimation);
    animator->sprite()->HeightOffGround = kHeight;
    co_await During(kFlight, [&] {
        if (!goesOn(companion)) return false;
        spren->PullCompanion();
        return true;
    });
    if (goesOn(companion)) animator->Play(spren->GunChangeMoreAnimation);
    while (goesOn(companion) && animator->IsPlaying(spren->GunChangeMoreAnimation)) {
        spren->PullCompanion();
        co_await NextFrame();
    }
    if (!goesOn(companion)) {
        // No gun has been lent at this point, so DetransformSpren would leave the state at
        // PRE_TRANSFORM and no change could ever start again.
        if (spren) spren->m_transformation = SprenTransformationState::NORMAL;
        co_return;
    }

    // Out of sight while the gun stands for it.
    if (follower) follower->ToggleRenderer(false);
    spren->TakeGun(player);
    // Ends early when the gun is gone, for example when EachFrame has taken it back. If the
    // companion is still there, the way back is played all the same.
    co_await During(spren->LimitDuration, [&] {
        if (!(goesOn(companion) && spren->m_extantGun)) return false;
        spren->PullCompanion();
        return true;
    });
    if (!goesOn(companion)) {
        if (spren) spren->DetransformSpren();
        co_return;
    }

    if (follower) follower->ToggleRenderer(true);
    animator->PlayForDuration(spren->BackchangeAnimation, -1, spren->IdleAnimation);
    while (goesOn(companion) && animator->IsPlaying(spren->BackchangeAnimation)) {
        spren->PullCompanion();
        co_await NextFrame();
    }
    if (follower) follower->OverridePosition = false;
    // The gun is kept until the clip of the way back is over. If it was taken before, this call
    // changes nothing.
    if (spren) spren->DetransformSpren();
}

void SprenOrbitalItem::DetransformSpren() {
    if (m_transformation != SprenTransformationState::TRANSFORMED) return;
    m_transformation = SprenTransformationState::NORMAL;
    PlayerController* player = m_gunHolder;
    if (!GameManager::HasInstance() || (player && !player->sprite())) return;  // the game ends
    // Closes the map only while a floor is really there, not in the middle of loading or
    // generating one.
    if (!GameManager::Instance()->IsLoadingLevel() && !Dungeon::IsGenerating && FloorMap::HasInstance())
        FloorMap::Instance()->ToggleMinimap(false, false);
    if (player) {
        // Let go before the gun is destroyed, while its key still points to it; otherwise the
        // player could stay bound to a gun that no longer exists.
        player->inventory->GunLocked.LetGo(m_extantGun);
        if (m_extantGun) player->inventory->DestroyGun(m_extantGun);
        player->inventory->GunChangeForgiveness.LetGo(this);
    }
    m_extantGun = nullptr;
}
}  // namespace
// Whoever has found out its condition can rely on it.
STATE(SprenOrbitalItem, m_trigger, m_secondaryTrigger);
