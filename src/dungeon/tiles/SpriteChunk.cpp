/*
 * Takes down what was built for a chunk, its object, mesh, colliders and animated tiles, while its
 * bounds and spriteIds stay.
 */
#include "dungeon/tiles/SpriteChunk.h"

#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Mesh.h"
#include "engine/physics/Collider.h"

CLASS(SpriteChunk, Object);

void SpriteChunk::DestroyGameData() {
    if (gameObject) gameObject->Destroy();
    gameObject = nullptr;
    mesh = nullptr;
    edgeColliders.clear();
    DestroyAnimatedTiles();
}

void SpriteChunk::DestroyAnimatedTiles() {
    for (GameObject* object : animatedTiles) object->Destroy();
    animatedTiles.clear();
}
