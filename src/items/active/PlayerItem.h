#pragma once
#include "core/OverridableBool.h"
#include "items/HeldItem.h"

class StatModifier;

// An item that a player uses at the press of a button. Then it recharges: with time, rooms cleared, and damage dealt.
// Times are seconds.
class PlayerItem : public HeldItem {
public:
    bool consumable = true;  // has numberOfUses, then it is gone
    // Its uses are spent by presses while it recharges, or while it is active.
    bool consumableOnCooldownUse = false;
    bool consumableOnActiveUse = false;
    bool consumableHandlesOwnDuration = false;  // goes after customDestroyTime, not after its animation
    float customDestroyTime = -1;
    int numberOfUses = 1;
    bool UsesNumberOfUsesBeforeCooldown = false;
    bool canStack = true;
    int roomCooldown = 1;
    float timeCooldown = 0;
    float damageCooldown = 0;
    bool usableDuringBrindlecrest = false;
    std::string useAnimation;
    bool ForceAsExtant = false;
    bool PreventCooldownBar = false;
    std::string OnActivatedSprite;
    std::string OnCooldownSprite;
    std::vector<Ref<StatModifier>> passiveStatModifiers;

    // The cooldowns also run down while the item is active.
    static inline OverridableBool AllowDamageCooldownOnActive{false};

    Event<void(PlayerItem* item)> OnActivationStatusChanged;
    Event<void(PlayerController* player)> OnPickedUp;
    Event<void()> OnPreDropEvent;

    Ref<PlayerController> LastOwner;

    // --- Use ---

    virtual bool CanBeUsed(PlayerController* user) { return true; }
    // What a partner uses was of use to him: his copy isn't asked again, to whom other things lie near.
    bool MayBeUsed(PlayerController* user);
    // Whether it is used up: then it has to be removed after destroyTime, or at once when that is below 0.
    bool Use(PlayerController* user, float& destroyTime);
    bool UseConsumableStack();
    // There was nothing for it to do: the last use has cost nothing.
    bool CameToNothing() const { return m_cameToNothing; }
    // A partner's copy of it is made what his is when he uses it: ready, active or recharging.
    void BecomeAsPartners(PlayerController* user, bool isActive, bool isOnCooldown);

    // Its effect goes on.
    bool IsActive() const { return m_isCurrentlyActive; }
    bool IsCurrentlyActive() const { return m_isCurrentlyActive; }
    void SetIsCurrentlyActive(bool value);
    float ActivePercentage() const;

    bool IsOnCooldown() const {
        return remainingRoomCooldown > 0 || remainingTimeCooldown > 0 || remainingDamageCooldown > 0;
    }
    // Whether a press does something now.
    virtual bool AnswersPress() const { return m_isCurrentlyActive || !IsOnCooldown(); }
    // What it has brought out still waits for a press, as a mine does that was laid. Who leaves meanwhile has it in
    // hand again when the run goes on.
    virtual bool HasYetToStrike() const { return false; }
    float CooldownPercentage() const;
    int CurrentRoomCooldown() const { return remainingRoomCooldown; }
    void SetCurrentRoomCooldown(int value) { remainingRoomCooldown = value; }
    float CurrentTimeCooldown() const { return remainingTimeCooldown; }
    void SetCurrentTimeCooldown(float value) { remainingTimeCooldown = value; }
    float CurrentDamageCooldown() const { return remainingDamageCooldown; }
    void SetCurrentDamageCooldown(float value) { remainingDamageCooldown = value; }
    void ApplyCooldown(PlayerController* user);
    void ForceApplyCooldown(PlayerController* user);
    void ApplyAdditionalTimeCooldown(float seconds) { remainingTimeCooldown += seconds; }
    void ApplyAdditionalDamageCooldown(float amount) { remainingDamageCooldown += amount; }
    void ClearCooldowns();
    // What the player did counts off the cooldowns.
    void DidDamage(PlayerController* owner, float damageDone);
    void ClearedRoom();

    // The player has chosen another item.
    virtual void OnItemSwitched(PlayerController* user) {}

    // --- Taking and dropping ---

    void Pickup(PlayerController* player) override;
    // Throws a copy, and leaves it to the player to remove this one.
    DebrisObject* Drop(PlayerController* player, float overrideForce = 4, bool needReplaceRodIzaItem = true);
    DebrisObject* DropInstance(PlayerController* player) { return Drop(player, 4, false); }
    void ResetSprite();
    void Interact(PlayerController* interactor) override;

    // Overriding methods call these.
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    // The effect of a press: when the item is ready, while it is active, and while it recharges. A partner's copy does
    // the same, so this is what everybody sees, and what strikes enemies.
    virtual void DoEffect(PlayerController* user) {}
    // What else a ready item does: takes, pays, opens, draws lots, gives, leads elsewhere. It happens once, where its
    // owner plays; what of it concerns the partner is told to him.
    virtual void DoOwnersEffect(PlayerController* user) {}
    // Called by these two.
    void ComeToNothing() { m_cameToNothing = true; }
    virtual void DoActiveEffect(PlayerController* user) {}
    virtual void DoOnCooldownEffect(PlayerController* user) {}
    virtual void AfterCooldownApplied(PlayerController* user) {}
    virtual void OnPreDrop(PlayerController* user) {}
    // Of the item whose copy this is.
    virtual void CopyStateFrom(PlayerItem* other) {}

    bool m_isCurrentlyActive = false;
    float m_activeElapsed = 0;
    float m_activeDuration = 0;
    int remainingRoomCooldown = 0;
    float remainingTimeCooldown = 0;
    float remainingDamageCooldown = 0;

private:
    bool IsPlainConsumable() const { return consumable && !consumableOnCooldownUse && !consumableOnActiveUse; }
    float CooldownScale(PlayerController* user) const;
    void ShowSprite(const std::string& name);
    void ShowOwnSprite();
    Routine ResetAnimation(float delay);
    // Where it lies there may be somebody else's: a shop's or a pedestal's. Then the player gets a copy.
    PlayerItem* TakeOrCopy(PlayerController* player);
    void BecomeHeld(PlayerController* player);
    void BecomeDroppedCopyOf(PlayerItem* held);

    bool m_isDestroyed = false;  // used up
    bool m_cameToNothing = false;
    bool m_isToldOf = false;  // the partner uses the one whose copy this is
    int m_cachedNumberOfUses = 0;
    int m_baseSpriteId = -1;
};
