/*
 * Shows a whole texture as a sprite without a prepared collection. WhenCreated passes the
 * component's own fields to Create, which can also be called later with other values. Create
 * stores them, has the generator build a collection of one picture and hands that to the sprite on
 * the same object, adding one if needed.
 */
#include "render/spkSpriteFromTexture.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "render/spkSprite.h"
#include "render/spkSpriteCollectionGenerator.h"

CLASS(spkSpriteFromTexture, Component, texture, spriteCollectionSize, anchor, CustomShaderResource);

void spkSpriteFromTexture::WhenCreated() { Create(spriteCollectionSize, texture, anchor); }

void spkSpriteFromTexture::Create(const spkSpriteCollectionSize& newSize, Texture* newTexture,
                                  spkBaseSpriteAnchor newAnchor) {
    using Generator = spkSpriteCollectionGenerator;
    // Leaves before anything is stored, so a call without a texture keeps the former settings and
    // picture. It also means the generator below can't return null for want of a texture.
    if (!newTexture) return;
    spriteCollectionSize = newSize;
    texture = newTexture;
    anchor = newAnchor;
    Rect whole(0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height()));
    // The region starts at (0, 0), so the anchor offset within it is also the place in the
    // texture.
    Ref<spkSpriteCollectionData> collection = Generator::CreateFromTexture(
        texture, newSize, whole, Generator::GetAnchorOffset(anchor, whole.width, whole.height),
        CustomShaderResource.empty() ? "spk/BlendVertexColor" : CustomShaderResource);
    collection->spriteCollectionName = "SpriteFromTexture " + texture->Name();
    // The generator puts exactly one material in the list, so index 0 exists.
    collection->materials[0]->SetName(collection->spriteCollectionName);

    // Asks for the base class, so that a sprite of another kind is used as it is and no second one
    // is added.
    auto* sprite = GetComponent<spkBaseSprite>();
    if (!sprite) {
        Log::Message("spkSpriteFromTexture - Missing sprite object. Creating.");
        sprite = gameObject()->AddComponent<spkSprite>();
    }
    // The collection's only sprite has id 0.
    sprite->SetSprite(collection, 0);
}
