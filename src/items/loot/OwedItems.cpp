/*
 * Each holder drops null items and stays listed in s_all from construction until destruction.
 */
#include "items/loot/OwedItems.h"

#include "items/PickupObject.h"

OwedItems::OwedItems(std::vector<Ref<PickupObject>> items, bool isChoice)
    : m_items(std::move(items)), m_isChoice(isChoice) {
    std::erase(m_items, nullptr);
    s_all.push_back(this);
}

OwedItems::~OwedItems() { std::erase(s_all, this); }
