#pragma once
#include "actors/StatModifier.h"
#include "engine/core/Dictionary.h"
#include "items/HeldItem.h"

// An item that acts for as long as a player holds it. Derived classes begin their effect in EnableEffect and end it in
// DisableEffect, and call the base methods.
class PassiveItem : public HeldItem {
public:
    bool suppressPickupVFX = false;
    std::vector<Ref<StatModifier>> passiveStatModifiers;
    int ArmorToGainOnInitialPickup = 0;

    Event<void(PlayerController* player)> OnPickedUp;
    Event<void(PlayerController* player)> OnDisabled;

    PlayerController* Owner() const { return m_owner; }

    void Pickup(PlayerController* player) override;
    // Called when the player has already removed the item from the inventory.
    virtual DebrisObject* Drop(PlayerController* player);
    // Whoever takes it away calls this: what it does for its holder ends at once, and not with the frame, in which the
    // next one may have begun.
    void LeaveHolder();
    // Throws a new copy, also of a template.
    DebrisObject* DropInstance(PlayerController* player);
    // At the end of each Pickup, when the player has it.
    virtual void EnableEffect(PlayerController* player) {}
    // When it is dropped, taken away, or ends: then nobody may hold it any more and the player is null.
    virtual void DisableEffect(PlayerController* disablingPlayer);
    void MidGameDeserialize(const std::vector<Value>& data) override;

    // How many items of a class each player holds, for classes that others ask about.
    static inline Dictionary<Ref<PlayerController>, Dictionary<const ClassInfo*, int>> ActiveFlagItems;
    static void IncrementFlag(PlayerController* player, const ClassInfo& itemClass);
    static void DecrementFlag(PlayerController* player, const ClassInfo& itemClass);
    static bool IsFlagSetForCharacter(const PlayerController* player, const ClassInfo& itemClass);
    static bool IsFlagSetAtAll(const ClassInfo& itemClass);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    // The method hears the event for as long as the item is held.
    template <auto Method, class Signature>
    void Subscribe(Event<Signature>& event) {
        auto* item = static_cast<OwnerOf<Method>*>(this);
        event.template Add<Method>(item);
        m_subscriptions.push_back([item, &event] { event.template Remove<Method>(item); });
    }

    Ref<PlayerController> m_owner;

private:
    void GiveFirstPickupBenefits(PlayerController* player);
    virtual const ClassInfo* Flag() const { return nullptr; }  // as which it is counted

    std::vector<std::function<void()>> m_subscriptions;  // how each is undone
};

// An item whose class is counted for its holder while it is held, so that others can ask for it.
template <class Item, class Base>
class FlagItem : public Base {
    const ClassInfo* Flag() const override { return &ClassInfoOf<Item>; }
};
