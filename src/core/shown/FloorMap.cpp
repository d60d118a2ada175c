/*
 * Finds the floor's map in the scene when s_instance is empty, and keeps it there.
 */
#include "core/shown/FloorMap.h"

#include "engine/gfx/Camera.h"
#include "engine/scene/Scene.h"

CLASS(FloorMap, Component, cameraRef);

FloorMap* FloorMap::Instance() {
    if (!s_instance) s_instance = FindFirst<FloorMap>();
    return s_instance;
}
