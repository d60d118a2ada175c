#pragma once
#include "dungeon/BuilderFlowNode.h"

// A tree of rooms, cut into loops and chains.
struct FlowCompositeMetastructure {
    using Nodes = BuilderFlowNode::Nodes;

    std::vector<Nodes> loopLists;
    std::vector<Nodes> compositeLists;  // the chains
    Nodes usedList;                     // all that are in one of them

    bool IsUsed(const BuilderFlowNode* node) const { return std::ranges::find(usedList, node) != usedList.end(); }
    bool ContainedInBidirectionalLoop(const BuilderFlowNode* node) const;
};
