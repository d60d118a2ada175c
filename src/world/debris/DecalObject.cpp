/*
 * Limits how many decals lie in a room. A newcomer goes to the end of its room's list, and when
 * the list grows too long the one at the front leaves it and fades out.
 */
#include "world/debris/DecalObject.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "render/spkBaseSprite.h"

CLASS(DecalObject, EphemeralObject, IsRoomLimited, MaxNumberInRoom);

void DecalObject::ClearPerLevelData() { s_decalsByRoom.clear(); }

// A pooled one may come back in another room.
void DecalObject::OnSpawned() {
    // Read before the base method sets it, so that a repeated call doesn't list the decal twice.
    const bool isKnown = m_isRegistered;
    EphemeralObject::OnSpawned();
    if (!isKnown && IsRoomLimited) JoinRoom();
}

void DecalObject::OnDespawned() {
    if (auto found = s_decalsByRoom.find(m_parent.operator->()); found != s_decalsByRoom.end())
        std::erase(found->second, this);
    EphemeralObject::OnDespawned();
}

void DecalObject::JoinRoom() {
    m_parent = GetAbsoluteRoom(transform()->Position());
    std::vector<DecalObject*>& others = s_decalsByRoom[m_parent];
    others.push_back(this);
    // The newcomer's own limit counts: at 5, the sixth decal drives out the first.
    if (std::ssize(others) <= MaxNumberInRoom) return;
    DecalObject* oldest = others.front();
    // Taken out before the fade, so that the next newcomer picks another.
    others.erase(others.begin());
    oldest->StartRoutine(oldest->FadeAndDestroy());
}

Routine DecalObject::FadeAndDestroy() {
    constexpr float kDuration = 0.5f;
    co_await Over(kDuration, [&](float part) {
        if (sprite()) sprite()->SetColor(WithAlpha(sprite()->color(), 1 - part));
    });
    gameObject()->Destroy();
}
