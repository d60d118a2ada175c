/*
 * Slides its transform from cell to cell, one move at a time; Initialize must come first, as it
 * takes the depth offset and starting cell that moves build on.
 */
#include "dungeon/rooms/RoomMotionHandler.h"

#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"

CLASS(RoomMotionHandler, Component, c_roomSpeed);

void RoomMotionHandler::Initialize(RoomHandler* room) {
    Vector3 position = transform()->Position();
    m_zOffset = position.z - position.y;
    parentRoom = room;
    currentCellPosition = room->area->basePosition;
}

void RoomMotionHandler::TriggerMoveTo(IntVector2 targetPosition) {
    if (!m_isMoving && targetPosition != currentCellPosition) StartRoutine(HandleMove(targetPosition));
}

Routine RoomMotionHandler::HandleMove(IntVector2 targetPosition) {
    m_isMoving = true;
    Vector3 start = transform()->Position(), end = start + (targetPosition - currentCellPosition).ToVector3();
    // Depth follows y, so it is derived anew for the new height.
    end.z = end.y + m_zOffset;
    // Three cells right and three up count as 6, which takes 2 seconds at speed 3, though the path
    // is straight.
    float duration = IntVector2::ManhattanDistance(currentCellPosition, targetPosition) / c_roomSpeed;
    co_await Over(duration, [&](float part) {
        transform()->SetPosition(start + (end - start) * Mathf::SmoothStep(0, 1, part));
        currentCellPosition = ToIntVector2(transform()->Position());
    });
    transform()->SetPosition(end);
    m_isMoving = false;
    currentCellPosition = targetPosition;
}
