/*
 * Keeps one range for all of its materials. Cards get a fading copy of their atlas's material,
 * shared by the cards of that atlas, while each picture and its outline get materials of their
 * own. SetRange writes the new limits into all of them, so what was applied earlier follows too.
 */
#include "ui/HudFade.h"

#include "engine/gfx/Display.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvMaterialCache.h"
#include "guikit/qvSprite.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"

void HudFade::Show(Material& material) const {
    constexpr float kBand = 0.03f;
    // A range can lower the upper limit but not raise it above kTop.
    material.SetFloat("_YFadeStart", std::min(kTop, m_range.top));
    material.SetFloat("_YFadeEnd", kBand);
    material.SetFloat("_XFadeStart", m_range.left);
    material.SetFloat("_XFadeEnd", m_range.right);
}

void HudFade::SetRange(Range range) {
    m_range = range;
    // A picture may be destroyed elsewhere, which leaves an empty reference here.
    std::erase_if(m_pictures, [](const auto& picture) { return !picture; });
    for (spkBaseSprite* picture : m_pictures) Show(*picture->renderer()->SharedMaterial());
    for (const auto& [original, copy] : m_cardMaterials) {
        Show(*copy);
        qvMaterialCache::ForceUpdate(copy);
    }
}

bool HudFade::Shows(Vector2 place) const {
    const float x = place.x / static_cast<float>(Display::Width());
    // Turned over, as the shares count from below: 200 of 1080 pixels from the top is 0.81, beyond
    // kTop, and does not show.
    const float y = 1 - place.y / static_cast<float>(Display::Height());
    return y < std::min(kTop, m_range.top) && x > m_range.left && x < m_range.right;
}

void HudFade::Apply(qvSprite* card) {
    Material* original = card->Atlas()->Material();
    // A new key gives an empty reference, which is filled in place below.
    Ref<Material>& copy = m_cardMaterials[original];
    if (!copy) {
        copy = original->Copy();
        copy->shader = ShaderCache::Acquire("Lantern Work/Default UI Shader FadeRange");
        Show(*copy);
    }
    card->OverrideMaterial = copy;
    card->Invalidate();
}

Ref<Material> HudFade::MakeMaterial(int queue) const {
    Ref<Material> material = New<Material>(ShaderCache::Acquire("spk/BlendVertexColorFadeRange"));
    material->queue = queue;
    Show(*material);
    return material;
}

void HudFade::Apply(spkBaseSprite* picture, bool isSpent) {
    constexpr int kQueue = 3520;  // after all of the GUI
    constexpr float kFasterThanPicture = 4;
    picture->SetUsesOverrideMaterial(true);
    Ref<Material> material = MakeMaterial(kQueue);
    material->SetFloat("_Saturation", isSpent ? 0 : 1);
    picture->renderer()->SetSharedMaterial(material);
    picture->ForceBuild();
    m_pictures.push_back(picture);
    if (isSpent) return;
    // One earlier in the queue, so that the picture is drawn over its outline.
    Ref<Material> outline = MakeMaterial(kQueue - 1);
    outline->SetColor("_OverrideColor", Color::White());
    outline->SetFloat("_DivPower", kFasterThanPicture);
    outline->SetMainTexture(material->MainTexture());
    SpriteOutlineManager::AddOutlineToSprite<spkClippedSprite>(picture, Color::White(), outline);
    // The outlines join the list so that SetRange reaches them as well.
    for (spkBaseSprite* copy : SpriteOutlineManager::GetOutlineSprites(picture))
        if (copy) m_pictures.push_back(copy);
}
