/*
 * Keeps count of the registered clutter and removes what exceeds the limits for the floor, a room
 * or the area around a decal. Objects enter through AddObject, which sorts them by priority, and
 * leave through RemoveObject. The loops that call TriggerDestruction rely on it to have the object
 * deregistered before it returns, since they look at the same list again without moving on. The
 * limit for the floor is enforced by a routine over several frames, the others at once.
 */
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"
#include "world/debris/DecalObject.h"

// Only the limit changes here. A surplus is noticed when the next object is registered, or by a
// routine already running.
void SpawnManager::OnDebrisQuantityChanged() {
    using Quantity = GameOptions::GenericHighMedLowOption;
    switch (GameManager::Options()->m_debrisQuantity) {
        case Quantity::VERY_LOW: MaxObjects = 0; break;
        case Quantity::LOW: MaxObjects = MAX_OBJECTS_LOW; break;
        case Quantity::MEDIUM: MaxObjects = MAX_OBJECTS_MED; break;
        case Quantity::HIGH: MaxObjects = MAX_OBJECTS_HIGH; break;
    }
}

void SpawnManager::RegisterEphemeralObject(EphemeralObject* obj) {
    if (s_instance) s_instance->AddObject(obj);
}
void SpawnManager::DeregisterEphemeralObject(EphemeralObject* obj) {
    if (s_instance) s_instance->RemoveObject(obj);
}

// Within a class the newest comes first here, and last in the list of a room.
void SpawnManager::AddObject(EphemeralObject* obj) {
    using Priority = EphemeralObject::EphemeralPriority;
    // Only Critical survives registration, so the lists hold just two classes.
    if (obj->Priority != Priority::Critical) obj->Priority = Priority::Minor;
    // lower_bound puts the object before its equals, which leaves the oldest of the least
    // important at the back, where removal starts.
    m_objects.insert(std::ranges::lower_bound(m_objects, obj->Priority, {}, &EphemeralObject::Priority), obj);
    if (UsesPerRoomObjectLimit) AddToRoom(obj);
    // The flag keeps a second routine from starting beside the first.
    if (!m_isRemovingObjects && CurrentObjects() > MaxObjects) StartRoutine(RemoveSurplusObjects());
}

void SpawnManager::AddToRoom(EphemeralObject* obj) {
    RoomHandler* room = GetAbsoluteRoom(obj->transform()->Position());
    if (!room) return;
    m_objectToRoomMap[obj] = room;
    ClutterList& others = m_objectsByRoom[room];
    others.insert(std::ranges::upper_bound(others, obj->Priority, {}, &EphemeralObject::Priority), obj);
    // With a full room, a new Minor object is itself at the back and goes at once. Critical ones
    // are kept, even above the limit.
    while (std::ssize(others) > MaxObjectsPerRoom) {
        if (others.back()->Priority == EphemeralObject::EphemeralPriority::Critical) break;
        others.back()->TriggerDestruction();
    }
}

void SpawnManager::RemoveObject(EphemeralObject* obj) {
    RemoveFromRoom(obj);
    if (auto found = std::ranges::find(m_objects, obj); found != m_objects.end()) m_objects.erase(found);
}

// Uses the room remembered at registration, as the object may have moved since. An object without
// a room is ignored.
void SpawnManager::RemoveFromRoom(EphemeralObject* obj) {
    auto known = m_objectToRoomMap.find(obj);
    if (known == m_objectToRoomMap.end()) return;
    std::erase(m_objectsByRoom[known->second], obj);
    m_objectToRoomMap.erase(known);
}

Routine SpawnManager::RemoveSurplusObjects() {
    m_isRemovingObjects = true;
    // Ends when another manager has become the instance.
    while (s_instance == this && CurrentObjects() > MaxObjects) {
        bool isLoading = GameManager::HasInstance() && GameManager::Instance()->IsLoadingLevel();
        if (!isLoading && m_objects.back()->Priority != EphemeralObject::EphemeralPriority::Critical) {
            m_objects.back()->TriggerDestruction();
            // With a limit of 300 and 360 objects, ten go in the first frame, down to 350, and
            // then one each frame. While a level loads, or when only Critical ones are left, it
            // just waits.
            if (CurrentObjects() > MaxObjects + kSurplusForFrames) continue;
        }
        co_await NextFrame();
    }
    m_isRemovingObjects = false;
}

int SpawnManager::CurrentObjectsInRoom() const {
    const PlayerController* player = PlayerInAction();
    auto found = player ? m_objectsByRoom.find(player->CurrentRoom()) : m_objectsByRoom.end();
    return found == m_objectsByRoom.end() ? 0 : static_cast<int>(found->second.size());
}

// The borders do not count as inside.
static bool IsDecalBetween(EphemeralObject* object, Vector2 min, Vector2 max) {
    if (!Is<DecalObject>(object)) return false;
    Vector2 place = object->transform()->Position();
    return place.x > min.x && place.x < max.x && place.y > min.y && place.y < max.y;
}

bool SpawnManager::ClearRoomForDecal(Vector2 pos, EphemeralObjectEphemeralPriority priority) {
    const Vector2 reach = Vector2::One() * static_cast<float>(MaxDecalAreaWidth);
    bool isCancelled = false;
    int count = 0;
    for (size_t i = 0; i < m_objects.size();) {
        EphemeralObject* object = m_objects[i];
        bool stays = true;
        // With a maximum of 5, the first four decals stay, the fifth stays only if it is more
        // important than the new one, and those after it go. The list is sorted, so the most
        // important are counted first.
        if (IsDecalBetween(object, pos - reach, pos + reach) && ++count >= MaxDecalPerArea) {
            // The last place is the new one's, unless a more important decal has it.
            stays = count == MaxDecalPerArea && object->Priority < priority;
            isCancelled |= stays;
        }
        if (stays)
            ++i;
        else
            object->TriggerDestruction();
    }
    return isCancelled;
}

// Takes no account of priority, so Critical decals go too.
void SpawnManager::ClearRectOfDecals(Vector2 minPos, Vector2 maxPos) {
    for (size_t i = 0; i < m_objects.size();)
        if (EphemeralObject* object = m_objects[i]; IsDecalBetween(object, minPos, maxPos))
            object->TriggerDestruction();
        else
            ++i;
}
