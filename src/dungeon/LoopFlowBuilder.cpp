/*
 * Registers the builder without listed fields and gives its entry points: a constructor from flow
 * and generator, and a build in the form of a routine.
 */
#include "dungeon/LoopFlowBuilder.h"

#include "dungeon/DungeonFlow.h"
#include "dungeon/DungeonFlowNode.h"
#include "dungeon/LoopDungeonGenerator.h"

CLASS(LoopFlowBuilder, Object);

LoopFlowBuilder::LoopFlowBuilder(DungeonFlow* flow, LoopDungeonGenerator* generator) { NotBuiltYet(); }
LoopFlowBuilder::~LoopFlowBuilder() = default;
Routine LoopFlowBuilder::DeferredBuild() { return NotBuiltYet(); }
