/*
 * Makes the sprites, collections and clips that the render tests share, without loading any
 * content. A collection comes first; sprites and clips are then made from it and refer to its
 * pictures by index. The expected numbers in those tests rest on the sizes chosen here, so
 * changing a default changes their results.
 */
#pragma once
#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"

// Pictures of one unit in a row of the texture, named "0", "1" and so on. They stand in the middle of their lower edge.
inline Ref<spkSpriteCollectionData> MakeCollection(int count, const char* shader = "spk/CutoutVertexColorTilted") {
    Ref<spkSpriteCollectionData> collection = New<spkSpriteCollectionData>();
    Ref<Material> material = New<Material>(Shader::Find(shader));
    material->SetMainTexture(Texture::White());
    collection->materials = {material};
    for (int i = 0; i < count; ++i) {
        spkSpriteDefinition sprite;
        sprite.name = Format("{0}", i);
        // Corners go lower left, lower right, upper left, upper right, and the texture coordinates
        // below keep the same order.
        sprite.position0 = {-0.5f, 0}, sprite.position1 = {0.5f, 0};
        sprite.position2 = {-0.5f, 1}, sprite.position3 = {0.5f, 1};
        sprite.boundsDataCenter = sprite.untrimmedBoundsDataCenter = {0, 0.5f};
        // The extents hold the full size, not half of it: the picture is one unit wide and high.
        sprite.boundsDataExtents = sprite.untrimmedBoundsDataExtents = {1, 1};
        // A sixteenth of a unit for each pixel makes a picture 16 pixels wide.
        sprite.texelSize = {0.0625f, 0.0625f};
        // With three pictures, number 1 takes the texture from 1 / 3 to 2 / 3.
        float left = static_cast<float>(i) / static_cast<float>(count), right = left + 1 / static_cast<float>(count);
        sprite.uvs = {{left, 0}, {right, 0}, {left, 1}, {right, 1}};
        sprite.material = material;
        collection->spriteDefinitions.push_back(sprite);
    }
    return collection;
}

inline spkSprite* AddSprite(spkSpriteCollectionData* collection, Vector3 position = {}, int spriteId = 0) {
    GameObject* object = GameObject::Create("Sprite");
    object->transform()->SetPosition(position);
    return spkSprite::AddComponent(object, collection, spriteId);
}

// The pictures of the collection, in their order.
inline Ref<spkSpriteAnimationClip> MakeClip(spkSpriteCollectionData* collection, spkSpriteAnimationClip::WrapMode mode,
                                            float fps = 10) {
    Ref<spkSpriteAnimationClip> clip = New<spkSpriteAnimationClip>();
    // The clip is named after its mode, which is how tests come to play "Once" or "Loop". Two
    // clips of one mode in a library would share a name.
    clip->name = ToText(mode);
    clip->wrapMode = mode;
    clip->fps = fps;
    clip->frames.resize(collection->Count());
    for (int i = 0; i < collection->Count(); ++i) {
        clip->frames[i].spriteCollection = collection;
        clip->frames[i].spriteId = i;
    }
    return clip;
}
