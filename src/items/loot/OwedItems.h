#pragma once
#include "engine/Core.h"

class PickupObject;

// Stands while somebody has earned something that he gets only in a moment: a chest still opens, a pot still boils. The
// run is saved as if it lay there already.
class OwedItems {
public:
    // Nothing counts for nothing. They are templates.
    explicit OwedItems(std::vector<Ref<PickupObject>> items, bool isChoice = false);
    ~OwedItems();
    OwedItems(const OwedItems&) = delete;

    const std::vector<Ref<PickupObject>>& Items() const { return m_items; }
    bool IsChoice() const { return m_isChoice; }  // only one of them may be taken

    static std::span<const OwedItems* const> All() { return s_all; }

private:
    std::vector<Ref<PickupObject>> m_items;
    bool m_isChoice;
    static inline std::vector<const OwedItems*> s_all;
};
