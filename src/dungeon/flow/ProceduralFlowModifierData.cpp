/*
 * Decides whether a room may be added in the present run and draws one of its placement rules.
 */
#include "dungeon/flow/ProceduralFlowModifierData.h"

#include "core/OrvikRandom.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(ProceduralFlowModifierData, Object, annotation, exactRoom, roomTable, prerequisites, RequiredValidPlaceable,
      RequiresMasteryToken, OncePerRun, chanceToSpawn, selectionWeight, placementRules,
      RandomNodeChildMinDistanceFromEntrance, IsWarpWing, chanceToLock, CanBeForcedSecret, DEBUG_FORCE_SPAWN,
      exactSecondaryRoom, framedCombatNodes);

bool ProceduralFlowModifierData::PrerequisitesMet() const {
    if (!DungeonPrerequisite::CheckConditionsFulfilled(prerequisites)) return false;
    // The token only matters for a single player: in multiplayer, or with no manager or player to
    // ask, the demand counts as met.
    if (!RequiresMasteryToken || GameNetPortal::IsMultiplayerMode() || !GameManager::HasInstance()) return true;
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    return !player || player->MasteryTokensCollectedThisRun() >= 1;
}

ProceduralFlowModifierData::FlowModifierPlacementType ProceduralFlowModifierData::GetPlacementRule() const {
    // The upper bound is exclusive, so three rules give an index from 0 to 2; there must be at
    // least one rule.
    return placementRules[OrvikRandom::GenerationRandomRange(0, static_cast<int>(placementRules.size()))];
}
