#include "run/MidGameItemState.h"

#include "engine/core/JsonRecords.h"
#include "items/ItemState.h"

std::vector<Value> MidGameItemState::Take(PickupObject* item) {
    std::vector<Value> state;
    ItemState::Write(*item, state);
    item->MidGameSerialize(state);
    ItemState::WriteCurse(*item, state);
    for (Value& value : state) value = WithType(value);
    return state;
}

void MidGameItemState::Restore(PickupObject* item, const std::vector<Value>& saved) {
    // Items read as many values as they wrote. In a damaged save some may be missing; those are empty then.
    constexpr size_t kSpare = 64;
    std::vector<Value> state;
    for (const Value& value : saved) state.push_back(WithoutType(value));
    ItemState::TakeCurse(*item, state);
    state.resize(state.size() + kSpare);
    ItemState::Read(*item, state);
    item->MidGameDeserialize(state);
}

size_t MidGameItemState::Count(const std::vector<Value>& state) {
    auto last = std::find_if(state.rbegin(), state.rend(), [](const Value& value) { return !value.IsNone(); });
    return static_cast<size_t>(state.rend() - last);
}
