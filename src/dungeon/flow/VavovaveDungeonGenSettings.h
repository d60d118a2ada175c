#pragma once
#include "engine/Core.h"

class DungeonFlow;
class PrototypeDungeonRoom;

struct ExtraIncludedRoomData {
    Ref<PrototypeDungeonRoom> room;
};

// From which flows a floor is built.
struct VavovaveDungeonGenSettings {
    std::vector<Ref<DungeonFlow>> flows;
    std::vector<ExtraIncludedRoomData> mandatoryExtraRooms;  // only of floors that are laid out depth first

    // Prefers flows that the player hasn't met, unless ignoreDiff. Null when there is none.
    DungeonFlow* GetRandomFlow(bool ignoreDiff);
};
