#pragma once
#include "items/active/PlayerItem.h"
#include "net/PlayerEvent.h"

PlayerItem* FindCarriedItem(const PlayerController& owner, int pickupId);

// Something that befalls an active item where its owner plays, and then the partner's copy of it:
//
//     static const ItemEvent<JetpackItem> s_land("JetpackItem.Land", &JetpackItem::Land);
//     s_land.Tell(*this, user);
//
// The method takes the owner before the arguments. Of a copy nothing is told.
template <class Item, class... Args>
class ItemEvent {
public:
    template <class Action>
    ItemEvent(const char* name, Action action)
        : m_event(name, [action](PlayerController* owner, int pickupId, const Args&... arguments) {
              if (Item* item = As<Item>(FindCarriedItem(*owner, pickupId)))
                  std::invoke(action, item, owner, arguments...);
          }) {}

    void Tell(const Item& item, const PlayerController* owner, const Args&... arguments) const {
        m_event.Tell(owner, item.PickupObjectId, arguments...);
    }

private:
    PlayerEvent<int, Args...> m_event;
};
