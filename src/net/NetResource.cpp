/*
 * Translates between a template's name and its place in the list. Peers exchange only that number,
 * so both need the list in the same order.
 */
#include "net/NetResource.h"

CLASS(NetResource, Component, m_ClientBaseNgo, m_PlayerNgo, MonsterNgo, TableNgo, MineCartNgo, KickableNgo,
      NetInteractablePrefabs);

int NetResource::GetIndexByName(std::string_view name) const {
    static constexpr std::string_view kCopy = "(Clone)";
    if (name.ends_with(kCopy)) name.remove_suffix(kCopy.size());
    // Backwards, so of two entries with the same name the later one counts; empty entries are
    // passed over.
    for (int i = static_cast<int>(NetInteractablePrefabs.size()) - 1; i >= 0; --i)
        if (NetInteractablePrefabs[i] && NetInteractablePrefabs[i]->Name() == name) return i;
    return -1;
}

GameObject* NetResource::GetByIndex(int idx) const {
    return idx >= 0 && idx < static_cast<int>(NetInteractablePrefabs.size()) ? NetInteractablePrefabs[idx].Get()
                                                                             : nullptr;
}
