/*
 * Names the fields of ProceduralFlowModifierData, an Object, for the CLASS macro, and holds its
 * two const queries, neither of which takes an argument.
 */
#include "dungeon/ProceduralFlowModifierData.h"

CLASS(ProceduralFlowModifierData, Object, annotation, exactRoom, roomTable, prerequisites, RequiredValidPlaceable,
      RequiresMasteryToken, OncePerRun, chanceToSpawn, selectionWeight, placementRules,
      RandomNodeChildMinDistanceFromEntrance, IsWarpWing, chanceToLock, CanBeForcedSecret, DEBUG_FORCE_SPAWN,
      exactSecondaryRoom, framedCombatNodes);

bool ProceduralFlowModifierData::PrerequisitesMet() const { return NotBuiltYet(); }
ProceduralFlowModifierData::FlowModifierPlacementType ProceduralFlowModifierData::GetPlacementRule() const {
    return NotBuiltYet();
}
