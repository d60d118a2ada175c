/*
 * Shows one picture on a mesh of four points. A build fills in everything, while UpdateVertices,
 * for a change of picture, sends only what differs between pictures. Both go through SetPositions,
 * which works out m_positions, and ApplyShape, which hands them to the mesh along with texture
 * coordinates and bounds. Until m_isBuilt is set, UpdateVertices and UpdateColors do nothing.
 */
#include "render/spkSprite.h"

#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionGenerator.h"

CLASS(spkSprite, spkBaseSprite, ApplyEmissivePropertyBlock, GenerateUV2, LockUV2OnFrameOne, StaticPositions);

namespace {
// The tables follow the order of the mesh's points: lower left, lower right, upper left, upper
// right.
constexpr std::array<Vector3, 4> kNormals = {Vector3(-1, -1, -1), {1, -1, -1}, {-1, 1, -1}, {1, 1, -1}};
constexpr std::array<Vector4, 4> kTangents = {Vector4(1, 0, 0, 1), {1, 0, 0, 1}, {1, 0, 0, 1}, {1, 0, 0, 1}};
constexpr std::array<Vector2, 4> kWholeUVs = {Vector2(0, 0), {1, 0}, {0, 1}, {1, 1}};

// The outline is drawn beside the silhouette, so its picture takes in the transparent pixel around it.
void AddEdge(const spkSpriteDefinition& definition, std::array<Vector3, 4>& positions) {
    Vector2 pixel = definition.texelSize;
    positions[0] += {-pixel.x, -pixel.y};
    positions[1] += {pixel.x, -pixel.y};
    positions[2] += {-pixel.x, pixel.y};
    positions[3] += {pixel.x, pixel.y};
}
std::array<Vector2, 4> UVsWithEdge(const spkSpriteDefinition& definition) {
    const std::vector<Vector2>& uvs = definition.uvs;
    if (uvs.size() < 4) return {};
    Vector2 size = definition.position3 - definition.position0;
    // One texel's share of the picture's width: 1/16 for a picture 16 texels wide. This must match
    // AddEdge, which makes the same picture 18 wide, or the texels would change size.
    Vector2 across = (uvs[1] - uvs[0]) * (definition.texelSize.x / size.x);
    Vector2 up = (uvs[2] - uvs[0]) * (definition.texelSize.y / size.y);
    return {uvs[0] - across - up, uvs[1] + across - up, uvs[2] - across + up, uvs[3] + across + up};
}
}  // namespace

spkSprite* spkSprite::CreateFromTexture(Texture* texture, const spkSpriteCollectionSize& size, const Rect& region,
                                        Vector2 anchor) {
    auto collection = spkSpriteCollectionGenerator::CreateFromTexture(texture, size, region, anchor);
    // The collection is checked first, so a failure leaves no empty object behind.
    return collection ? AddComponent(GameObject::Create(), collection, 0) : nullptr;
}

void spkSprite::Build() {
    if (!m_mesh) return;
    m_isBuilt = true;
    m_mesh->Clear();
    UpdateGeometry();
    UpdateMaterial();
    CreateCollider();
}

void spkSprite::ForceBuild() {
    spkBaseSprite::ForceBuild();
    if (m_mesh) m_renderer->mesh = m_mesh;
}

void spkSprite::UpdateGeometry() {
    const spkSpriteDefinition* definition = GetCurrentSpriteDef();
    if (!m_mesh || !definition) return;
    // UpdateColors below needs this, and this method can also run without Build.
    m_isBuilt = true;
    SetPositions(*definition);
    ApplyShape(*definition);
    m_mesh->SetNormals(kNormals);
    m_mesh->SetTangents(kTangents);
    UpdateColors();
    m_mesh->SetTriangles(spkSpriteDefinition::indices);
}

void spkSprite::UpdateVertices() {
    const spkSpriteDefinition* definition = GetCurrentSpriteDef();
    if (!m_isBuilt || !definition) return;
    // With StaticPositions, later pictures are drawn on the rectangle of an earlier one. Only this
    // method sets the flag, so the first change of picture still makes its positions; a build
    // makes them in any case.
    if (!StaticPositions || !m_hasSetPositions) SetPositions(*definition);
    m_hasSetPositions = true;
    ApplyShape(*definition);
}

// The edge is measured in unscaled texels, so it comes before the scale, and the tilt works on the
// final size.
void spkSprite::SetPositions(const spkSpriteDefinition& definition) {
    m_positions = definition.ConstructExpensivePositions();
    if (IsOrvikOutlineSprite) AddEdge(definition, m_positions);
    for (Vector3& position : m_positions)
        position = {position.x * _scale.x, position.y * _scale.y, position.z * _scale.z};
    Tilt(m_positions, AdditionalFlatForwardPercentage, AdditionalPerpForwardPercentage);
}

// All but the colours, the normals and the triangles, which are the same for every picture.
void spkSprite::ApplyShape(const spkSpriteDefinition& definition) {
    m_mesh->SetVertices(m_positions);
    m_mesh->SetUVs(IsOrvikOutlineSprite ? std::span<const Vector2>(UVsWithEdge(definition)) : definition.uvs);
    if (GenerateUV2) UpdateUV2(definition);
    m_mesh->SetBounds(AdjustedMeshBounds(GetBounds(), renderLayer));
}

void spkSprite::UpdateUV2(const spkSpriteDefinition& definition) {
    if (LockUV2OnFrameOne) {
        // The first call takes the coordinates of the picture shown at that time, and later calls
        // return without touching them.
        if (!m_hasGeneratedLockedUV2) m_mesh->SetUV2s(definition.uvs);
        m_hasGeneratedLockedUV2 = true;
        return;
    }
    const spkSpriteAnimator* animator = spriteAnimator();
    bool isBlended = animator && animator->IsFrameBlendedAnimation;
    // Without frame blending, the second set spans 0 to 1 over the rectangle, wherever the picture
    // lies in its texture.
    m_mesh->SetUV2s(isBlended ? std::span<const Vector2>(animator->GetNextFrameUVs()) : kWholeUVs);
}

void spkSprite::UpdateColors() {
    if (!m_isBuilt) return;
    Color32 color = VertexColor();
    m_mesh->SetColors(std::array{color, color, color, color});
}

void spkSprite::UpdateMaterial() {
    if (!m_renderer) return;
    // An override without a material on the renderer falls back to the collection's.
    if (!usesOverrideMaterial() || !m_renderer->SharedMaterial()) return UseCollectionMaterial();
    // The complex mode leaves the material entirely alone: FeedOverrideMaterial isn't even called.
    if (OverrideMaterialMode == SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_COMPLEX || !FeedOverrideMaterial())
        return;
    if (!ApplyEmissivePropertyBlock) return;
    static const ShaderProperty kEmissive[] = {"_EmissivePower", "_EmissiveColorPower", "_EmissiveColor",
                                               "_EmissiveThresholdSensitivity"};
    const Material* source = GetCurrentSpriteDef()->materialInst;
    Material* shown = m_renderer->SharedMaterial();
    // A property that only one of the two materials has is skipped. The values go into the shared
    // material, so other renderers that use it show them too.
    for (ShaderProperty property : kEmissive)
        if (source->HasProperty(property) && shown->HasProperty(property))
            shown->SetVector(property, source->GetVector(property));
}
