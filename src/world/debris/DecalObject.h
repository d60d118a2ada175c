/*
 * Declares a floor mark that can be limited in number per room, through lists that all decals
 * share.
 */
#pragma once
#include "world/debris/EphemeralObject.h"

class RoomHandler;

// A mark on the floor.
class DecalObject : public EphemeralObject {
public:
    bool IsRoomLimited = false;
    int MaxNumberInRoom = 5;

    static void ClearPerLevelData();

    void OnSpawned() override;
    void OnDespawned() override;

private:
    void JoinRoom();
    Routine FadeAndDestroy();

    // The oldest first.
    static inline std::unordered_map<RoomHandler*, std::vector<DecalObject*>> s_decalsByRoom;
    // Remembers whose list it joined, so that OnDespawned searches the right one.
    Ref<RoomHandler> m_parent;
};
