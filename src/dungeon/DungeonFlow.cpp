/*
 * Looks up a plan's nodes by guid, using two lists that run side by side.
 */
#include "dungeon/DungeonFlow.h"

CLASS(DungeonFlow, Asset, m_nodes, m_nodeGuids, m_firstNodeGuid, fallbackRoomTable, phantomRoomTable,
      subtypeRestrictions, flowInjectionData, sharedInjectionData);

DungeonFlowNode* DungeonFlow::GetNodeFromGuid(std::string_view guid) const {
    // The guid's place in one list is the node's place in the other, so both must keep the same
    // length and order. A guid that isn't found gives the length of the guid list, which the check
    // below turns into null. With duplicates the first wins.
    size_t index = std::ranges::find(m_nodeGuids, guid) - m_nodeGuids.begin();
    return index < m_nodes.size() ? m_nodes[index].Get() : nullptr;
}
std::vector<Ref<BuilderFlowNode>> DungeonFlow::NewGetNodeChildrenToBuild(BuilderFlowNode* parentBuilderNode,
                                                                         LoopFlowBuilder* builder) const {
    return NotBuiltYet();
}
