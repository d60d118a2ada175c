/*
 * Puts an icon on the minimap and remembers room and instance, since both are needed to take it
 * off again.
 */
#include "items/MapIcon.h"

#include "core/shown/FloorMap.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"

void MapIcon::Show(GameObject* icon, RoomHandler* room) {
    if (!icon || !FloorMap::HasInstance()) return;
    m_room = room;
    m_instance = FloorMap::Instance()->RegisterRoomIcon(room, icon);
}

void MapIcon::Show(GameObject* icon, Vector3 position) { Show(icon, GetAbsoluteRoom(position)); }

void MapIcon::Hide() {
    if (m_instance && FloorMap::HasInstance()) FloorMap::Instance()->DeregisterRoomIcon(m_room, m_instance);
    // Forgotten even without a minimap, so a second Hide does nothing.
    m_instance = nullptr;
}
