#pragma once
#include "core/OrvikBehaviour.h"

class RoomHandler;

// Remembers what the players held when its room was first seen, for rewards that complete a synergy.
class SynercacheManager : public OrvikBehaviour {
public:
    bool TriggersOnMinimapVisibility = false;

    static inline bool UseCachedSynergyIDs = false;
    static inline std::vector<int> LastCachedSynergyIDs;
    static void ClearPerLevelData() {
        UseCachedSynergyIDs = false;
        LastCachedSynergyIDs.clear();
    }

    // Only once.
    void Cache();

    void WhenStarted() override;

private:
    void HandleBecameVisible(float delay) { Cache(); }

    bool m_synercached = false;
    Ref<RoomHandler> m_room;
};
