#pragma once
#include "engine/Core.h"

class RoomHandler;

// Shows on the minimap that something lies in a room.
class MapIcon {
public:
    // Nothing happens without an icon or a minimap.
    void Show(GameObject* icon, RoomHandler* room);
    void Show(GameObject* icon, Vector3 position);
    void Hide();

private:
    Ref<RoomHandler> m_room;
    Ref<GameObject> m_instance;
};
