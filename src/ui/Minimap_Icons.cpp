#include "core/OrvikCameraUtility.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Renderer.h"
#include "guikit/qvVectorExtensions.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "ui/Minimap.h"
#include "view/OrvikUtility_View.h"
#include "view/camera/CameraController.h"

using Anchor = spkBaseSprite::Anchor;

static constexpr float kIconDepth = -1;

static void SetDepth(Transform* icon, float z) {
    Vector3 place = icon->Position();
    icon->SetPosition({place.x, place.y, z});
}

// --- Players ---

// Of two who stand together, both faces can be told.
static Vector3 KeepApart(Vector3 place, Vector3 other) {
    constexpr float kHalfFace = 0.5f;
    const Vector3 way = place - other;
    const float across = std::abs(way.x), along = std::abs(way.y);
    if (std::max(across, along) >= kHalfFace) return place;
    if (across >= along) return {other.x + std::copysign(kHalfFace, way.x), place.y, place.z};
    return {place.x, other.y + std::copysign(kHalfFace, way.y), place.z};
}

void Minimap::UpdatePlayerPositionExact(Vector3 worldPosition, PlayerController* player, bool isDying) {
    constexpr float kStep = 0.0625f;
    if (PreventMinimap()) return;
    if (m_playerMarkers.empty()) CreatePlayerMarkers();
    const size_t index = player->IsPrimaryPlayer() ? 0 : 1;
    if (index < m_playerMarkers.size()) {
        const PlayerMarker& marker = m_playerMarkers[index];
        const bool isHidden = player->CurrentRoom() && player->CurrentRoom()->PreventMinimapUpdates;
        Vector3 place = PlaceOf(Vector2(worldPosition)) + Vector3(0, 0, kIconDepth);
        if (index > 0) place = KeepApart(place, m_playerMarkers[0].transform->Position());
        if (!isHidden) marker.transform->SetPosition(Quantize(place, kStep));
        marker.renderer->SetEnabled(!isHidden && !isDying);
    }
    if (!m_isFullscreen)
        m_cameraBasePosition =
            Quantize(GetCameraBasePosition(), kStep) + Vector3(CameraController::PLATFORM_CAMERA_OFFSET);
    PlaceCamera();
}

void Minimap::CreatePlayerMarkers() {
    std::vector<Ref<PlayerController>> players = PlayerController::alivePlayerControllers;
    std::ranges::stable_partition(players, [](const auto& player) { return player->IsPrimaryPlayer(); });
    for (const PlayerController* player : players) {
        if (!player->minimapIconPrefab) continue;
        GameObject* marker =
            GameObject::Instantiate(player->minimapIconPrefab, transform()->Position(), {}, transform());
        Renderer* renderer = marker->GetComponent<spkBaseSprite>()->renderer();
        renderer->sortingLayer = SortingLayer::Foreground;
        m_playerMarkers.push_back({marker->transform(), renderer});
    }
}

void Minimap::ClearPlayerMarker() {
    for (const PlayerMarker& marker : m_playerMarkers)
        if (marker.transform) marker.transform->gameObject()->Destroy();
    m_playerMarkers.clear();
}

// --- What is in the rooms ---

GameObject* Minimap::RegisterRoomIcon(RoomHandler* room, GameObject* iconPrefab, bool forceActive) {
    if (!iconPrefab) return nullptr;
    GameObject* icon = GameObject::Instantiate(iconPrefab, transform());
    SetDepth(icon->transform(), kIconDepth);
    icon->SetActive(forceActive || room->visibility() != RoomHandler::VisibilityStatus::OBSCURED);
    roomToIconsMap[room].push_back(icon);
    OrganizeExtantIcons(room);
    return icon;
}

void Minimap::DeregisterRoomIcon(RoomHandler* room, GameObject* icon) {
    std::vector<Ref<GameObject>>* icons = roomToIconsMap.Find(room);
    if (!icons || std::erase(*icons, icon) == 0) return;
    icon->Destroy();
    OrganizeExtantIcons(room);
}

// They stand in a row in the middle of the room. A teleporter is where it is in the room, unless it would be too near.
void Minimap::OrganizeExtantIcons(RoomHandler* room, bool includeTeleIcon) {
    constexpr int kDistance = 6;  // in cells
    constexpr float kStep = 1 / 64.0f;
    const std::vector<Ref<GameObject>>* icons = roomToIconsMap.Find(room);
    const Ref<GameObject>* teleporter = roomToTeleportIconMap.Find(room);
    if (!icons && !teleporter) {
        Log::Error("ORGANIZING ROOM: {0}, which has no icons", room->GetRoomName());
        return;
    }
    std::vector<Ref<GameObject>> row;
    if (icons) row = *icons;
    const bool isInRow = teleporter && (includeTeleIcon || roomHasMovedTeleportIcon.Contains(room));
    if (isInRow) row.push_back(*teleporter);

    const Vector2 center = room->GetCenterCell().ToVector2();
    const int count = static_cast<int>(row.size());
    for (int i = 0; i < count; ++i) {
        auto* sprite = row[i] ? row[i]->GetComponent<spkBaseSprite>() : nullptr;
        if (!sprite) continue;
        const auto shift = static_cast<float>(kDistance * i - kDistance / 2 * (count - 1));
        sprite->PlaceAtPositionByAnchor(PlaceOf(center + Vector2(shift, 0)) + Vector3(0, 0, 1), Anchor::MiddleCenter);
        sprite->transform()->SetPosition(Quantize(sprite->transform()->Position(), kStep));
    }
    if (isInRow || !teleporter) return;
    if (count == 0) {
        (*teleporter)->transform()->SetPosition(roomToInitialTeleportIconPositionMap[room]);
    } else if (IsNearTeleporterIcon(row, *teleporter)) {
        roomHasMovedTeleportIcon.Add(room);
        OrganizeExtantIcons(room, true);
    }
}

bool Minimap::IsNearTeleporterIcon(const std::vector<Ref<GameObject>>& icons, const GameObject* teleporterIcon) const {
    constexpr float kNear = 0.375f;
    const Vector2 center = teleporterIcon->GetComponent<spkBaseSprite>()->WorldCenter();
    return std::ranges::any_of(icons, [&](const GameObject* icon) {
        const auto* sprite = icon ? icon->GetComponent<spkBaseSprite>() : nullptr;
        return sprite && Vector2::Distance(sprite->WorldCenter(), center) <= kNear;
    });
}

// --- Teleporters ---

void Minimap::RegisterTeleportIcon(RoomHandler* room, GameObject* iconPrefab, Vector2 position) {
    constexpr Vector2 kInset(0.5f, 0.5f);
    GameObject* icon = GameObject::Instantiate(iconPrefab, transform());
    auto* sprite = icon->GetComponent<spkBaseSprite>();
    const Vector2 min = PlaceOf(room->area->UnitBottomLeft()), max = PlaceOf(room->area->UnitTopRight());
    const Vector2 place = OrvikMathCollege::ClampToBounds(PlaceOf(position), min + kInset, max - kInset);
    sprite->PlaceAtPositionByAnchor(place, Anchor::MiddleCenter);
    SetDepth(icon->transform(), kIconDepth);
    icon->SetActive(room->visibility() != RoomHandler::VisibilityStatus::OBSCURED);

    roomsContainingTeleporters.push_back(room);
    roomToTeleportIconMap[room] = icon;
    roomToInitialTeleportIconPositionMap[room] = icon->transform()->Position();
    std::ranges::stable_sort(roomsContainingTeleporters, {}, [this](const Ref<RoomHandler>& holder) {
        const Vector3 at = roomToInitialTeleportIconPositionMap[holder];
        return std::pair(at.y, at.x);
    });
    OrganizeExtantIcons(room);
}

bool Minimap::HasTeleporterIcon(RoomHandler* room) const { return roomToTeleportIconMap.Contains(room); }

void Minimap::UpdateTeleporterIconForRoom(RoomHandler* targetRoom) {
    const Ref<GameObject>* icon = roomToTeleportIconMap.Find(targetRoom);
    if (PreventMinimap() || !icon || !targetRoom->TeleportersActive()) return;
    auto* sprite = (*icon)->GetComponent<spkBaseSprite>();
    if (sprite->GetCurrentSpriteDef()->name == "teleport_001") sprite->SetSprite("teleport_active_001");
}

RoomHandler* Minimap::CheckIconsNearCursor(Vector3 screenPosition, GameObject*& icon) const {
    constexpr float kWide = 16.0f / 9;
    icon = nullptr;
    Vector2 view = OrvikUtility::GetMinimapViewportPosition(screenPosition);
    view.x = (view.x - 0.5f) * (OrvikCameraUtility::ASPECT() / kWide) + 0.5f;
    const Vector2 place = (RayAt(view).origin - transform()->Position()) / kCellSize;
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    const IntVector2 cell(FloorToInt(place));
    RoomHandler* room = floor.GetRoomFromPosition(cell);
    const Ref<GameObject>* found = room ? roomToTeleportIconMap.Find(room) : nullptr;
    if (!found) return nullptr;
    icon = *found;
    return room;
}

RoomHandler* Minimap::GetNearestVisibleRoom(Vector2 screenPosition, float& dist) const {
    const Vector2 point = RayAt(OrvikUtility::GetMinimapViewportPosition(screenPosition)).origin;
    dist = std::numeric_limits<float>::max();
    RoomHandler* nearest = nullptr;
    for (const auto& [room, icon] : roomToTeleportIconMap) {
        if (!room->TeleportersActive()) continue;
        const float distance = Vector2::Distance(icon->GetComponent<spkBaseSprite>()->WorldCenter(), point);
        if (distance >= dist) continue;
        dist = distance;
        nearest = room;
    }
    return nearest;
}

RoomHandler* Minimap::NextTeleporterTowards(Vector2 place, int dir) const {
    RoomHandler* nearest = nullptr;
    float distance = std::numeric_limits<float>::max();
    for (const auto& [room, icon] : roomToTeleportIconMap) {
        const Vector2 way = Vector2(icon->transform()->Position()) - place;
        const float ahead = way.y * static_cast<float>(dir);
        if (!room->TeleportersActive() || ahead <= 0 || std::abs(way.x) > ahead || way.Magnitude() >= distance)
            continue;
        distance = way.Magnitude();
        nearest = room;
    }
    return nearest;
}

RoomHandler* Minimap::NextSelectedTeleporter(int& selectedIndex, int dir) const {
    const int count = static_cast<int>(roomsContainingTeleporters.size());
    if (count == 0) return nullptr;
    selectedIndex = Mathf::Clamp(selectedIndex, 0, count - 1);
    for (int i = (selectedIndex + dir + count) % count; i != selectedIndex; i = (i + dir + count) % count) {
        if (!roomsContainingTeleporters[i]->TeleportersActive()) continue;
        selectedIndex = i;
        return roomsContainingTeleporters[i];
    }
    return nullptr;
}
