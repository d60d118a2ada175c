/*
 * Puts sprites of the game on cards of the HUD and keeps each picture in step with its outline,
 * which SpriteOutlineManager holds as separate sprites. A picture comes from Add, gets its
 * material and queue in PutOverCard and its outline after that, because the outline's queue is
 * derived from the picture's. Later changes of sprite, visibility and opacity go through here too,
 * so that picture and outline change together.
 */
#include "ui/HudPicture.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"
#include "render/spkSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/OrvikResources.h"

spkClippedSprite* HudPicture::Add(Transform* card, spkSpriteCollectionData* collection, int spriteId, Vector3 scale) {
    GameObject* object = GameObject::Instantiate(OrvikResources::Load("HUD/Picture"), card);
    auto* picture = object->GetComponent<spkClippedSprite>();
    picture->SetSprite(collection, spriteId);
    picture->SetScale(scale);
    return picture;
}

void HudPicture::PutOverCard(spkBaseSprite* picture) {
    // A new material for each picture: SetPlace writes the queue into the shared material, and so
    // moves no other picture.
    Ref<Material> material = New<Material>(ShaderCache::Acquire("spk/HudPicture"));
    picture->SetUsesOverrideMaterial(true);
    picture->renderer()->SetSharedMaterial(material);
    picture->ForceBuild();
    SetPlace(picture, Place::OnCard);
}

void HudPicture::Outline(spkBaseSprite* picture, Color color) {
    SpriteOutlineManager::AddOutlineToSprite(picture, color, 2);
    // One below the picture's queue, so that the outline is drawn first and the picture covers its
    // middle: 3499 under a picture at 3500.
    if (Material* outline = SpriteOutlineManager::GetOutlineMaterial(picture))
        outline->queue = picture->renderer()->SharedMaterial()->RenderQueue() - 1;
}

void HudPicture::OutlineScaled(spkBaseSprite* picture, Color color, float luminanceCutoff) {
    // The old outline goes first, or the picture would have two.
    SpriteOutlineManager::RemoveOutlineFromSprite(picture);
    if (Is<spkClippedSprite>(picture))
        SpriteOutlineManager::AddScaledOutlineToSprite<spkClippedSprite>(picture, color, 0.1f, luminanceCutoff);
    else
        SpriteOutlineManager::AddScaledOutlineToSprite<spkSprite>(picture, color, 0.1f, luminanceCutoff);
    // The new outline has a new material, which gets its queue here.
    SetPlace(picture, Place::OnCard);
}

void HudPicture::Prepare(spkBaseSprite* picture) {
    PutOverCard(picture);
    Outline(picture, Color::White());
}

void HudPicture::Show(spkBaseSprite* picture, spkSpriteCollectionData* collection, int spriteId) {
    // The same id in another collection is another picture, so both are compared.
    if (picture->spriteId() == spriteId && picture->Collection() == collection) return;
    picture->SetSprite(collection, spriteId);
    for (spkBaseSprite* outline : SpriteOutlineManager::GetOutlineSprites(picture)) {
        if (!outline) continue;
        outline->SetSprite(collection, spriteId);
        SpriteOutlineManager::ForceUpdateOutlineMaterial(outline, picture);
    }
}

void HudPicture::SetVisible(spkBaseSprite* picture, bool isVisible) {
    if (picture->renderer()) picture->renderer()->SetEnabled(isVisible);
    SpriteOutlineManager::ToggleOutlineRenderers(picture, isVisible);
}

Vector3 HudPicture::ToMiddle(spkBaseSprite* source, int spriteId, Vector3 scale) {
    // The centre of the bounds, scaled and negated: a centre at x 0.5 with a scale of 2 gives -1,
    // and a sprite moved by that has its middle on the point.
    return -Vector3::Scale(source->Collection()->inst()->spriteDefinitions[spriteId].GetBounds().center, scale);
}

void HudPicture::Fade(spkBaseSprite* picture, float opacity, bool isSpent) {
    constexpr float kSolid = 0.9f;
    picture->SetColor(Color(1, 1, 1, opacity));
    // Asked of the picture's renderer, so that fading a hidden picture doesn't bring its outline
    // back.
    const bool isShown = picture->renderer()->IsEnabled();
    SpriteOutlineManager::ToggleOutlineRenderers(picture, isShown && !isSpent && opacity > kSolid);
}

void HudPicture::SetSpent(spkBaseSprite* picture, bool isSpent) {
    picture->renderer()->values.SetFloat("_Saturation", isSpent ? 0 : 1);
    SpriteOutlineManager::ToggleOutlineRenderers(picture, !isSpent);
}

// The GUI is drawn from the queue 3000 on, one for each of its materials.
void HudPicture::SetPlace(spkBaseSprite* picture, Place place) {
    // Lower queues are drawn earlier: 2990 lies under the GUI, 3500 leaves room for hundreds of
    // its materials below. The step to 3510 keeps even the outline there, at 3509, above pictures
    // on cards.
    const int queue = place == Place::BehindCards ? 2990 : place == Place::OnCard ? 3500 : 3510;
    picture->renderer()->SharedMaterial()->queue = queue;
    if (Material* outline = SpriteOutlineManager::GetOutlineMaterial(picture)) outline->queue = queue - 1;
}
