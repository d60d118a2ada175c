#pragma once
#include "actors/StatModifier.h"
#include "items/IPlayerInteractable.h"
#include "items/IShareItem.h"
#include "items/PickupObject.h"

class DebrisObject;
class RoomHandler;

// An item that acts for as long as a player holds it.
class PassiveItem : public PickupObject, public IPlayerInteractable, public IShareItem {
public:
    bool suppressPickupVFX = false;
    std::vector<Ref<StatModifier>> passiveStatModifiers;
    int ArmorToGainOnInitialPickup = 0;
    Ref<GameObject> minimapIcon;

    Event<void(PlayerController* player)> OnPickedUp;
    Event<void(PlayerController* player)> OnDisabled;

    bool PickedUp() const { return m_pickedUp; }
    PlayerController* Owner() const { return m_owner; }

    void Pickup(PlayerController* player) override;
    // Called when the player has already removed the item from the inventory.
    virtual DebrisObject* Drop(PlayerController* player);
    DebrisObject* DropInstance(PlayerController* player);
    // Undoes what the item did; the player may be null.
    virtual void DisableEffect(PlayerController* disablingPlayer);
    void MidGameDeserialize(const std::vector<Value>& data) override;
    void RegisterMinimapIcon();
    void GetRidOfMinimapIcon();

    // How many items of a class each player holds, for classes that others ask about.
    static void IncrementFlag(PlayerController* player, const ClassInfo& itemClass);
    static void DecrementFlag(PlayerController* player, const ClassInfo& itemClass);
    static bool IsFlagSetForCharacter(const PlayerController* player, const ClassInfo& itemClass);
    static bool IsFlagSetAtAll(const ClassInfo& itemClass);

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) override;
    float GetOverrideMaxDistance() override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
    bool IsCanShare(PlayerController* interactor) override;
    void Share(PlayerController* interactor) override;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    bool m_pickedUp = false;
    bool m_pickedUpThisRun = false;
    Ref<RoomHandler> m_minimapIconRoom;
    Ref<GameObject> m_instanceMinimapIcon;
    Ref<PlayerController> m_owner;
};

// An item whose class is counted for its holder while it is held, so that others can ask for it.
template <class Item, class Base>
class FlagItem : public Base {
public:
    void Pickup(PlayerController* player) override {
        if (!this->m_pickedUp) PassiveItem::IncrementFlag(player, ClassInfoOf<Item>);
        Base::Pickup(player);
    }
    DebrisObject* Drop(PlayerController* player) override {
        DebrisObject* debris = Base::Drop(player);
        PassiveItem::DecrementFlag(player, ClassInfoOf<Item>);
        return debris;
    }
    void WhenDestroyed() override {
        if (this->m_pickedUp && this->m_owner) PassiveItem::DecrementFlag(this->m_owner, ClassInfoOf<Item>);
        Base::WhenDestroyed();
    }
};
