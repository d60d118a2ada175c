#include "items/ItemState.h"

#include <map>

// By class. Lines of other sources may come before this one's.
template <class Entry>
static std::map<const ClassInfo*, Entry>& Entries() {
    static std::map<const ClassInfo*, Entry> entries;
    return entries;
}

bool ItemState::Add(const Entry& entry) { return Entries<Entry>().emplace(entry.owner, entry).second; }

const ItemState::Entry* ItemState::Find(const PickupObject& item) {
    const auto& entries = Entries<Entry>();
    const auto found = entries.find(&item.GetClass());
    return found != entries.end() ? &found->second : nullptr;
}

void ItemState::Write(const PickupObject& item, std::vector<Value>& data) {
    if (const Entry* entry = Find(item)) entry->write(item, data);
}

void ItemState::Read(PickupObject& item, const std::vector<Value>& data) {
    if (const Entry* entry = Find(item)) entry->read(item, data);
}

void ItemState::Copy(PickupObject& to, const PickupObject& from) {
    const Entry* entry = Find(to);
    if (entry && Find(from) == entry) entry->copy(to, from);
}
