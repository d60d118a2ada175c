/*
 * Destroys the chunk's object and animated tiles, and clears the references so that a second call
 * finds nothing to destroy.
 */
#include "render/SpriteChunk.h"

#include "dungeon/RoomHandler.h"
#include "engine/gfx/Mesh.h"

CLASS(SpriteChunk, Object);

void SpriteChunk::DestroyGameData() {
    if (gameObject) gameObject->Destroy();
    gameObject = nullptr;
    mesh = nullptr;
    DestroyAnimatedTiles();
}

void SpriteChunk::DestroyAnimatedTiles() {
    for (GameObject* object : animatedTiles) object->Destroy();
    animatedTiles.clear();
}
