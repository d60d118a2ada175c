#pragma once
#include "engine/Core.h"

class PickupObject;

// A gun or an item in the bag. At most one of a list is selected.
struct UIBagCellData : Object {
    int ItemId = 0;
    int DataIndex = 0;  // its place among what the player carries
    Ref<PickupObject> pickup;
    std::function<void(int dataIndex, int itemId)> OnSelectedItem;
    std::function<void(bool isSelected)> OnSelectedChange;

    bool Selected() const { return m_selected; }
    void SetSelected(bool value);

private:
    bool m_selected = false;
};
