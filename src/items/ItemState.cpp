/*
 * Keeps a table from class to the functions that write, read and copy its fields, filled through
 * Add by the STATE lines. Write, Read and Copy go by the exact class of an item, the family
 * functions only by its base classes. Fields have no names in the data, just their place, and the
 * curse is an extra entry at the very end.
 */
#include "items/ItemState.h"

#include <map>
#include <sstream>

#include "items/PickupCurse.h"
#include "items/PickupObject.h"
#include "run/PickupObjectDatabase.h"

// By class. Lines of other sources may come before this one's.
template <class Entry>
static std::map<const ClassInfo*, Entry>& Entries() {
    // Entry is private to ItemState, so its members hand the type in as a template argument.
    static std::map<const ClassInfo*, Entry> entries;
    return entries;
}

// A second entry for the same class isn't stored and gives false; the first one stays.
bool ItemState::Add(const Entry& entry) { return Entries<Entry>().emplace(entry.owner, entry).second; }

const ItemState::Entry* ItemState::Find(const Component& item) {
    const auto& entries = Entries<Entry>();
    const auto found = entries.find(&item.GetClass());
    return found != entries.end() ? &found->second : nullptr;
}

static std::vector<const ClassInfo*>& SharedKinds() {
    static std::vector<const ClassInfo*> kinds;
    return kinds;
}

bool ItemState::Share(const ClassInfo& kind) {
    SharedKinds().push_back(&kind);
    return true;
}

// Only the exact class counts: a class derived from a shared one needs its own line.
bool ItemState::IsShared(const Component& thing) { return std::ranges::count(SharedKinds(), &thing.GetClass()) > 0; }

int ItemState::IdOf(const Component* item) {
    const auto* pickup = As<PickupObject>(item);
    return pickup ? pickup->PickupObjectId : -1;
}

Component* ItemState::TemplateOf(int id) { return PickupObjectDatabase::GetById(id); }

std::string ItemState::IdsOf(const std::vector<Ref<PickupObject>>& items) {
    std::string ids;
    // Null items are left out. Items 7 and 12 give "7 12", also with a null before or between
    // them, as the space depends on the text so far.
    for (const PickupObject* item : items)
        if (item) ids += Format("{0}{1}", ids.empty() ? "" : " ", item->PickupObjectId);
    return ids;
}

std::vector<Ref<PickupObject>> ItemState::ItemsOf(const std::string& ids) {
    std::vector<Ref<PickupObject>> items;
    std::istringstream numbers(ids);
    // Reading stops at the first thing that isn't a number, and numbers without an item are passed
    // over, so the list can be shorter than the text.
    for (int id = 0; numbers >> id;)
        if (PickupObject* item = PickupObjectDatabase::GetById(id)) items.emplace_back(item);
    return items;
}

void ItemState::Write(const Component& item, std::vector<Value>& data) {
    if (const Entry* entry = Find(item)) entry->write(item, data);
}

void ItemState::Read(Component& item, const std::vector<Value>& data) {
    if (const Entry* entry = Find(item)) entry->read(item, data);
}

const ItemState::Entry* ItemState::FindOfFamily(const Component& item) {
    const auto& entries = Entries<Entry>();
    const Entry* highest = nullptr;
    // Starts above the item's own class and overwrites on the way up: if parent and grandparent
    // both have a line, the grandparent's is used.
    for (const ClassInfo* base = item.GetClass().base; base; base = base->base)
        if (const auto found = entries.find(base); found != entries.end()) highest = &found->second;
    return highest;
}

std::vector<Value> ItemState::TakeOfFamily(const Component& item) {
    std::vector<Value> data;
    if (const Entry* family = FindOfFamily(item)) family->write(item, data);
    return data;
}

void ItemState::GiveBackOfFamily(Component& item, const std::vector<Value>& data) {
    if (const Entry* family = FindOfFamily(item)) family->read(item, data);
}

void ItemState::Copy(Component& to, const Component& from) {
    const Entry* entry = Find(to);
    // The copy casts both items to the entry's class without a check, so both must have led to the
    // same entry.
    if (entry && Find(from) == entry) entry->copy(to, from);
}

// --- Its curse ---

static constexpr const char* kCurse = "curse";

void ItemState::WriteCurse(const PickupObject& item, std::vector<Value>& data) {
    const float curse = PickupCurse::Of(item);
    // No curse leaves no entry, so TakeCurse can't count on finding one.
    if (curse <= 0) return;
    Value value = Value::NewList(2);
    value.Add(kCurse);
    value.Add(static_cast<double>(curse));
    data.push_back(std::move(value));
}

// Belongs before Read: if an older run has fewer fields than the class now, Read would take the
// curse entry for the next field.
void ItemState::TakeCurse(PickupObject& item, std::vector<Value>& data) {
    const Value last = data.empty() ? Value() : data.back();
    // Only a list of exactly two whose first part is the text "curse" is taken off; any other last
    // value is a field and stays.
    if (!last.IsList() || last.Items().size() != 2 || !last.Items()[0].IsText() || last.Items()[0].AsText() != kCurse)
        return;
    PickupCurse::Add(item, static_cast<float>(last.Items()[1].AsFloat()));
    data.pop_back();
}
