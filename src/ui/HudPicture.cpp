#include "ui/HudPicture.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionData.h"

void HudPicture::Prepare(spkBaseSprite* picture) {
    constexpr int kQueue = 3010;
    Ref<Material> material = New<Material>(ShaderCache::Acquire("spk/CutoutVertexColorTilted"));
    material->queue = kQueue;
    picture->SetUsesOverrideMaterial(true);
    picture->renderer()->SetSharedMaterial(material);
    SpriteOutlineManager::AddOutlineToSprite(picture, Color::White(), 2);
    if (Material* outline = SpriteOutlineManager::GetOutlineMaterial(picture)) outline->queue = kQueue - 1;
}

void HudPicture::Show(spkBaseSprite* picture, spkBaseSprite* source, int spriteId) {
    if (picture->spriteId() == spriteId && picture->Collection() == source->Collection()) return;
    picture->SetSprite(source->Collection(), spriteId);
    for (spkBaseSprite* outline : SpriteOutlineManager::GetOutlineSprites(picture)) {
        if (!outline) continue;
        outline->SetSprite(source->Collection(), spriteId);
        SpriteOutlineManager::ForceUpdateOutlineMaterial(outline, source);
    }
}

Vector3 HudPicture::ToMiddle(spkBaseSprite* source, int spriteId, Vector3 scale) {
    return -Vector3::Scale(source->Collection()->inst()->spriteDefinitions[spriteId].GetBounds().center, scale);
}
