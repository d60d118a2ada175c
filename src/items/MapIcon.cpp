#include "items/MapIcon.h"

#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "ui/Minimap.h"

void MapIcon::Show(GameObject* icon, RoomHandler* room) {
    if (!icon || !Minimap::HasInstance()) return;
    m_room = room;
    m_instance = Minimap::Instance()->RegisterRoomIcon(room, icon);
}

void MapIcon::Show(GameObject* icon, Vector3 position) { Show(icon, GetAbsoluteRoom(position)); }

void MapIcon::Hide() {
    if (m_instance && Minimap::HasInstance()) Minimap::Instance()->DeregisterRoomIcon(m_room, m_instance);
    m_instance = nullptr;
}
