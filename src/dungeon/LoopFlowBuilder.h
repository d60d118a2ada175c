#pragma once
#include "dungeon/BuilderFlowNode.h"

class DungeonFlow;
class LoopDungeonGenerator;

// One attempt to lay out a floor: makes a tree of rooms from the flow, adds others to it, cuts it into loops and
// chains, lays out each of them on its own and puts them together.
//
// Each section has its own source file, such as LoopFlowBuilder_Tree.cpp. All draws come from the run's stream, and
// their order makes the floor what it is.
class LoopFlowBuilder : public Object {
public:
    LoopFlowBuilder(DungeonFlow* flow, LoopDungeonGenerator* generator);
    ~LoopFlowBuilder() override;

    // Waits wherever the work may be interrupted.
    Routine DeferredBuild();
    bool DeferredGenerationSuccess = false;

    std::vector<Ref<BuilderFlowNode>> allBuilderNodes;
    Dictionary<Ref<DungeonFlowNode>, int> usedSubchainData;  // how often the flow built each subchain
};
