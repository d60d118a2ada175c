/*
 * Builds outlines as child sprites and finds them again through the sprite's children, by flag or
 * by name, as the manager keeps no list. An outline is either one single-pass child or copies
 * shifted to the sides. The Add methods for whole outlines first call MakeRoom, which may refuse
 * or clear an earlier outline, then build the children, then call Follow. From then on
 * SpriteChanged runs HandleSpriteChanged, which passes picture and scale on, until
 * RemoveOutlineFromSprite unsubscribes it.
 */
#include "render/SpriteOutlineManager.h"

#include "core/GameObjectExtensions.h"
#include "engine/gfx/MeshRenderer.h"
#include "render/ShaderCache.h"
#include "render/spkSprite.h"
#include "render/spkSpriteCollectionData.h"

namespace {
constexpr const char* kSingleName = "OrvikOutlineSprite";
// The copies are looked up by these names to follow, move or remove them, so a renamed child would
// be left behind. AddSide uses only the first.
constexpr const char* kCopyNames[] = {"OutlineSprite0", "OutlineSprite1", "OutlineSprite2", "OutlineSprite3"};
const ShaderProperty kOverrideColor = "_OverrideColor", kLuminanceCutoff = "_LuminanceCutoff",
                     kAtlasData = "_AtlasData";

// Sprites that were never active have none yet.
Renderer* RendererOf(const spkBaseSprite* sprite) { return GetOrAddComponent<MeshRenderer>(sprite->gameObject()); }

Texture* TextureOf(const spkBaseSprite* sprite) {
    const Material* material = RendererOf(sprite)->SharedMaterial();
    return material ? material->MainTexture() : nullptr;
}

// The outline sprites directly below the sprite.
std::vector<spkBaseSprite*> OutlinesOf(const spkBaseSprite* targetSprite) {
    std::vector<spkBaseSprite*> outlines;
    for (const Transform* child : targetSprite->gameObject()->transform()->Children()) {
        // Only direct children count, so the outlines of sprites further below are not taken for
        // this sprite's own.
        auto* sprite = child->GetComponent<spkBaseSprite>();
        if (sprite && sprite->IsOutlineSprite) outlines.push_back(sprite);
    }
    return outlines;
}

spkBaseSprite* SinglePassOutlineOf(const spkBaseSprite* targetSprite) {
    for (spkBaseSprite* outline : OutlinesOf(targetSprite))
        if (outline->IsOrvikOutlineSprite) return outline;
    return nullptr;
}

Ref<Material> MakeMaterial(const char* shader, const spkBaseSprite* targetSprite, Color color, float luminanceCutoff) {
    // A new material for each call, so that one sprite's colour and texture do not change
    // another's outline.
    Ref<Material> material = New<Material>(ShaderCache::Acquire(shader));
    material->SetMainTexture(TextureOf(targetSprite));
    material->SetColor(kOverrideColor, color);
    material->SetFloat(kLuminanceCutoff, luminanceCutoff);
    return material;
}
Ref<Material> MakeCutoutMaterial(const spkBaseSprite* targetSprite, Color color, float luminanceCutoff) {
    return MakeMaterial("spk/SpriteOutlineCutout", targetSprite, color, luminanceCutoff);
}

void TakeLayer(const spkBaseSprite* targetSprite, GameObject* outline) {
    int layer = targetSprite->gameObject()->Layer();
    // An outline never stays on FG_Critical itself; it goes to FG_Nonsense instead.
    outline->SetLayer(layer == Layers::FG_Critical ? Layers::FG_Nonsense : layer);
}

spkBaseSprite* MakeSprite(const ClassInfo& type, spkBaseSprite* targetSprite, const char* name, Vector2 offset,
                          bool isScaled = false) {
    GameObject* object = GameObject::Create(name);
    Transform* place = object->transform();
    place->SetParent(targetSprite->gameObject()->transform());
    // Set after the parent, since the position counts from it.
    place->SetLocalPosition({offset.x, offset.y, targetSprite->ignoresTiltworldDepth ? 1.0f : 0});
    place->SetLocalRotation({});
    // A local scale of one leaves the copy with just the scale of the parent object.
    if (isScaled) place->SetLocalScale(Vector3::One());

    // The cast is unchecked: type must be a class derived from spkBaseSprite.
    auto* outline = static_cast<spkBaseSprite*>(object->AddComponent(type));
    outline->IsOutlineSprite = true;
    outline->SetUsesOverrideMaterial(true);
    outline->depthUsesTrimmedBounds = targetSprite->depthUsesTrimmedBounds;
    outline->ignoresTiltworldDepth = targetSprite->ignoresTiltworldDepth;
    TakeLayer(targetSprite, object);
    return outline;
}

void Attach(spkBaseSprite* outline, spkBaseSprite* targetSprite, Material* material, float zOffset) {
    outline->SetSprite(targetSprite->Collection(), targetSprite->spriteId());
    outline->SetScale(targetSprite->scale());
    RendererOf(outline)->SetSharedMaterial(material);
    // The sign turns: a zOffset of 0.4 becomes a height of -0.4, which puts the outline behind the
    // sprite.
    outline->HeightOffGround = -zOffset;
    targetSprite->AttachRenderer(outline);
    targetSprite->UpdateZDepth();
}

void AddCopy(const ClassInfo& type, spkBaseSprite* targetSprite, const char* name, IntVector2 pixelOffset,
             Material* material, float zOffset, bool isScaled = false) {
    // 16 pixels make one unit: one pixel to the right at scale 2 gives 1 / 16 * 2 = 0.125.
    Vector2 offset = pixelOffset.ToVector2() / 16 * targetSprite->scale();
    Attach(MakeSprite(type, targetSprite, name, offset, isScaled), targetSprite, material, zOffset);
}

void AddFourCopies(const ClassInfo& type, spkBaseSprite* targetSprite, Material* material, float zOffset,
                   bool isScaled = false) {
    // All four share one material, so a later change to it shows on every side.
    for (int i = 0; i < 4; ++i)
        AddCopy(type, targetSprite, kCopyNames[i], IntVector2::Cardinals()[i], material, zOffset, isScaled);
}

void AddSinglePass(spkBaseSprite* targetSprite, Color color, float zOffset, float luminanceCutoff) {
    spkBaseSprite* outline = MakeSprite(ClassInfoOf<spkSprite>, targetSprite, kSingleName, {});
    // This flag tells the single pass from the copies; following, listing and removing all depend
    // on it.
    outline->IsOrvikOutlineSprite = true;
    Ref<Material> material = MakeMaterial("Orvik/Internal/SinglePassOutline", targetSprite, color, luminanceCutoff);
    material->DisableKeyword("OUTLINE_OFF");
    material->EnableKeyword("OUTLINE_ON");
    Attach(outline, targetSprite, material, zOffset);
}

// Shows the sprite's current picture on its outline.
void HandleSpriteChanged(spkBaseSprite* targetSprite) {
    auto follow = [targetSprite](spkBaseSprite* outline) {
        outline->SetScale(targetSprite->scale());
        outline->SetSprite(targetSprite->Collection(), targetSprite->spriteId());
    };
    // A single-pass outline comes first, and the named copies are then not looked at. Its shader
    // also needs the scale and whether the picture is turned in the atlas: scale 2, unturned,
    // gives {2, 2, 0, 0}.
    if (spkBaseSprite* single = SinglePassOutlineOf(targetSprite)) {
        follow(single);
        const spkSpriteDefinition* picture = targetSprite->CurrentSprite();
        float isTurned = picture && picture->flipped == spkSpriteDefinition::FlipMode::Spk ? 1 : 0;
        Vector3 scale = targetSprite->scale();
        if (Material* material = RendererOf(single)->OwnMaterial())
            material->SetVector(kAtlasData, {scale.x, scale.y, isTurned, isTurned});
        return;
    }
    // Names without a child are passed over, as AddSide makes only the first copy.
    for (const char* name : kCopyNames)
        if (const Transform* copy = targetSprite->gameObject()->transform()->Find(name))
            follow(copy->GetComponent<spkBaseSprite>());
}

// False when nobody is to see outlines.
bool MakeRoom(spkBaseSprite* targetSprite) {
    if (SpriteOutlineManager::AreOff()) return false;
    if (SpriteOutlineManager::HasOutline(targetSprite))
        SpriteOutlineManager::RemoveOutlineFromSprite(targetSprite, true);
    return true;
}

void Follow(spkBaseSprite* targetSprite) {
    targetSprite->SpriteChanged.Add<HandleSpriteChanged>();
    targetSprite->UpdateZDepth();
    // Called once by hand, so that the outline has its picture and atlas data before the first
    // change of sprite.
    HandleSpriteChanged(targetSprite);
}

void Remove(Transform* outline, bool deparent) {
    if (deparent) outline->SetParent(nullptr);
    outline->gameObject()->Destroy();
}
}  // namespace

void SpriteOutlineManager::AddOutlineToSprite(spkBaseSprite* targetSprite, Color outlineColor, float zOffset,
                                              float luminanceCutoff, OutlineType outlineType) {
    if (!MakeRoom(targetSprite)) return;
    if (outlineType == OutlineType::NORMAL) AddSinglePass(targetSprite, outlineColor, zOffset, luminanceCutoff);
    if (outlineType == OutlineType::ZODOV) {
        Ref<Material> material = MakeCutoutMaterial(targetSprite, outlineColor, luminanceCutoff);
        AddFourCopies(ClassInfoOf<spkSprite>, targetSprite, material, zOffset);
        // Changed after the copies are made, but it reaches all four through the shared material,
        // which keeps being theirs.
        material->shader = Shader::Find("Orvik/PlayerShaderZodov");
    }
    Follow(targetSprite);
    // A sprite that is hidden now must not show an outline alone.
    if (!RendererOf(targetSprite)->IsEnabled()) ToggleOutlineRenderers(targetSprite, false);
}

void SpriteOutlineManager::AddCopies(const ClassInfo& spriteType, spkBaseSprite* targetSprite, Color outlineColor,
                                     float zOffset, float luminanceCutoff, Material* overrideOutlineMaterial,
                                     bool isScaled) {
    if (!MakeRoom(targetSprite)) return;
    // A given material is used as it is; the colour and the cutoff then have no effect.
    Ref<Material> material = overrideOutlineMaterial;
    if (!material) material = MakeCutoutMaterial(targetSprite, outlineColor, luminanceCutoff);
    AddFourCopies(spriteType, targetSprite, material, zOffset, isScaled);
    Follow(targetSprite);
}

void SpriteOutlineManager::AddSide(const ClassInfo& spriteType, spkBaseSprite* targetSprite, IntVector2 pixelOffset,
                                   Color outlineColor, float zOffset, float luminanceCutoff) {
    // Neither MakeRoom nor Follow is called: earlier outlines stay, AreOff is not asked, and
    // nothing is subscribed here.
    AddCopy(spriteType, targetSprite, kCopyNames[0], pixelOffset,
            MakeCutoutMaterial(targetSprite, outlineColor, luminanceCutoff), zOffset);
}

void SpriteOutlineManager::UpdateSingleOutlineSprite(spkBaseSprite* targetSprite, IntVector2 newPixelOffset) {
    // Moves only the copy with the first name; without one, nothing happens.
    Transform* copy = targetSprite->gameObject()->transform()->Find(kCopyNames[0]);
    if (copy) copy->SetLocalPosition(newPixelOffset.ToVector2() / 16);
}

void SpriteOutlineManager::RemoveOutlineFromSprite(spkBaseSprite* targetSprite, bool deparent) {
    targetSprite->SpriteChanged.Remove<HandleSpriteChanged>();
    std::vector<spkBaseSprite*> outlines = OutlinesOf(targetSprite);
    std::erase_if(outlines, [](const spkBaseSprite* outline) { return !outline->IsOrvikOutlineSprite; });
    for (const spkBaseSprite* outline : outlines) Remove(outline->gameObject()->transform(), deparent);
    // Once a single pass was removed, any named copies stay.
    if (!outlines.empty()) return;
    for (const char* name : kCopyNames) {
        Transform* copy = targetSprite->gameObject()->transform()->Find(name);
        // Copies are made in the order of their names, so the first one missing ends the search.
        if (!copy) return;
        Remove(copy, deparent);
    }
}

bool SpriteOutlineManager::HasOutline(const spkBaseSprite* targetSprite) { return !OutlinesOf(targetSprite).empty(); }

std::vector<spkBaseSprite*> SpriteOutlineManager::GetOutlineSprites(const spkBaseSprite* targetSprite) {
    if (!targetSprite) return {};
    if (spkBaseSprite* single = SinglePassOutlineOf(targetSprite)) return {single};
    std::vector<spkBaseSprite*> outlines = OutlinesOf(targetSprite);
    // Brings the list to exactly four: a lone side gives itself and three nulls, so callers must
    // test each entry. The first is never null.
    if (!outlines.empty()) outlines.resize(4);
    return outlines;
}

Material* SpriteOutlineManager::GetOutlineMaterial(const spkBaseSprite* targetSprite) {
    std::vector<spkBaseSprite*> outlines = GetOutlineSprites(targetSprite);
    return outlines.empty() ? nullptr : RendererOf(outlines[0])->SharedMaterial();
}

// The HUD asks for it in each frame, so it makes no list.
static void ToggleOutlinesBelow(const GameObject* object, bool value) {
    for (const Ref<Component>& component : object->Components()) {
        const auto* sprite = As<spkBaseSprite>(component);
        if (sprite && sprite->IsOutlineSprite) RendererOf(sprite)->SetEnabled(value);
    }
    // Goes down through all levels, so the outlines of sprites below this one are switched too.
    for (const Transform* child : object->transform()->Children()) ToggleOutlinesBelow(child->gameObject(), value);
}

void SpriteOutlineManager::ToggleOutlineRenderers(spkBaseSprite* targetSprite, bool value) {
    if (targetSprite) ToggleOutlinesBelow(targetSprite->gameObject(), value);
}

int SpriteOutlineManager::ChangeOutlineLayer(spkBaseSprite* targetSprite, int targetLayer) {
    int before = -1;
    for (const spkBaseSprite* outline : GetOutlineSprites(targetSprite)) {
        if (!outline) continue;
        // With several outlines, the layer of the last one is returned.
        before = outline->gameObject()->Layer();
        outline->gameObject()->SetLayer(targetLayer);
    }
    return before;
}

void SpriteOutlineManager::ForceUpdateOutlineMaterial(spkBaseSprite* outlineSprite, spkBaseSprite* sourceSprite) {
    if (!IsAlive(outlineSprite) || !IsAlive(sourceSprite)) return;
    // Changes the shared material, so copies that share it get the texture too.
    if (Material* material = RendererOf(outlineSprite)->SharedMaterial())
        material->SetMainTexture(TextureOf(sourceSprite));
}

void SpriteOutlineManager::ForceRebuildMaterial(spkBaseSprite* outlineSprite, spkBaseSprite* sourceSprite, Color color,
                                                float luminanceCutoff) {
    // Only this outline gets the new material; other copies keep the old one. Both sprites must
    // exist.
    RendererOf(outlineSprite)->SetSharedMaterial(MakeCutoutMaterial(sourceSprite, color, luminanceCutoff));
}
