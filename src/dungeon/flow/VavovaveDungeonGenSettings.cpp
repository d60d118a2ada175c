#include "dungeon/flow/VavovaveDungeonGenSettings.h"

#include "core/OrvikRandom.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"

RECORD(ExtraIncludedRoomData, room);
RECORD(VavovaveDungeonGenSettings, flows, mandatoryExtraRooms);

DungeonFlow* VavovaveDungeonGenSettings::GetRandomFlow(bool ignoreDiff) {
    if (flows.empty()) return nullptr;
    GameStatsManager* stats = GameStatsManager::Instance();
    if (GameNetPortal::IsMultiplayerMode()) {  // the same order for both peers
        std::ranges::stable_sort(flows, {}, [](const Ref<DungeonFlow>& flow) {
            return flow ? std::string_view(flow->m_firstNodeGuid) : std::string_view();
        });
    } else if (RunFloor::Made().Has(FloorTrait::Blacksmith) &&
               !stats->GetFlag(TombrelFlags::BLACKSMITH_MET_PREVIOUSLY)) {
        return flows.front();
    }

    std::vector<DungeonFlow*> fresh, met;
    for (size_t i = 0; i < flows.size(); ++i) {
        if (!flows[i])
            Log::Error("DungeonFlow is null:i={0}", i);
        else if (ignoreDiff || stats->QueryFlowDifferentiator(flows[i]->Name()) < 1)
            fresh.push_back(flows[i]);
        else
            met.push_back(flows[i]);
    }
    const std::vector<DungeonFlow*>& choice = fresh.empty() ? met : fresh;
    if (choice.empty()) return nullptr;
    float reached = OrvikRandom::GenerationRandomValue() * choice.size();
    return choice[std::max(0, Mathf::CeilToInt(reached) - 1)];
}
