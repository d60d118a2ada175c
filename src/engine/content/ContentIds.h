#pragma once
#include <span>

#include "engine/core/Value.h"

// A thing of any pack that has an id of its own.
struct ContentId {
    Value id;
    std::string path;  // for Resources::Load
};

// Everything with this kind of id, sorted by id. The kinds are the authored fields that hold one, "PickupObjectId",
// "EnemyGuid" and "m_encounterGuid", "GUID" for rooms, "scene" for the names of scenes, and "pack" for those of packs.
std::span<const ContentId> FindContentIds(std::string_view kind);
