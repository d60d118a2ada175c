/*
 * Turns the rectangles that a derived class lists in MakeShape into one mesh, and fits the
 * object's box collider to the same shape. A build runs through geometry, material and collider in
 * that order, because UpdateCollider copies the bounds that MakeShape left in m_shape.
 * UpdateColors also depends on m_shape, which tells it how many vertices need a colour.
 */
#include "render/spkShapedSprite.h"

#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/physics/Collider.h"

CLASS(spkShapedSprite, spkBaseSprite, _createBoxCollider);

// Walks from the first corner along the picture's two edges, so a picture that lies turned in its
// texture works too. Across 0.5 and up 0 is halfway between uvs[0] and uvs[1].
Vector2 UVAt(const spkSpriteDefinition& sprite, float across, float up) {
    const std::vector<Vector2>& uvs = sprite.uvs;
    return uvs[0] + (uvs[1] - uvs[0]) * across + (uvs[2] - uvs[0]) * up;
}

// The bounds stay, so a MakeShape that adds nothing leaves the collider its previous box.
void spkShapedSprite::Shape::Clear() {
    positions.clear();
    uvs.clear();
    indices.clear();
}

void spkShapedSprite::Shape::AddRectangle(const spkSpriteDefinition& sprite, const Rect& place, const Rect& part) {
    // Indices count from the points already there: those of a second rectangle start at 4.
    auto first = static_cast<int>(positions.size());
    for (int index : spkSpriteDefinition::indices) indices.push_back(first + index);
    for (int corner = 0; corner < 4; ++corner) {
        bool isRight = corner % 2 == 1, isTop = corner >= 2;
        positions.emplace_back(isRight ? place.XMax() : place.x, isTop ? place.YMax() : place.y);
        uvs.push_back(UVAt(sprite, isRight ? part.XMax() : part.x, isTop ? part.YMax() : part.y));
    }
}

// The depth is read from the collider itself, so UpdateCollider writes it back unchanged.
void spkShapedSprite::SetBox(Shape& shape, Vector2 corner, Vector2 size) const {
    Vector2 half = size / 2, center = corner + half;
    shape.boundsCenter = {center.x * _scale.x, center.y * _scale.y, ColliderOffsetZ()};
    shape.boundsExtents = {half.x * _scale.x, half.y * _scale.y, ColliderExtentZ()};
}

float spkShapedSprite::ColliderOffsetZ() const {
    const auto* box = GetComponent<BoxCollider>();
    return box ? box->center.z : 0;
}
float spkShapedSprite::ColliderExtentZ() const {
    const auto* box = GetComponent<BoxCollider>();
    return box ? box->size.z / 2 : 0.5f;
}

void spkShapedSprite::Build() {
    if (!m_mesh) return;
    UpdateGeometry();
    UpdateMaterial();
    CreateCollider();
}

void spkShapedSprite::UpdateGeometry() {
    const spkSpriteDefinition* sprite = GetCurrentSpriteDef();
    if (!m_mesh || !sprite || sprite->uvs.size() < 4) return;
    m_shape.Clear();
    MakeShape(*sprite, m_shape);
    m_mesh->SetVertices(m_shape.positions);
    m_mesh->SetUVs(m_shape.uvs);
    UpdateColors();
    m_mesh->SetTriangles(m_shape.indices);
    m_mesh->RecalculateBounds();
    m_mesh->SetBounds(AdjustedMeshBounds(m_mesh->GetBounds(), renderLayer));
}

void spkShapedSprite::UpdateColors() {
    if (m_mesh) m_mesh->SetColors(std::vector<Color32>(m_shape.positions.size(), VertexColor()));
}

void spkShapedSprite::SetCreateBoxCollider(bool createBoxCollider) {
    _createBoxCollider = createBoxCollider;
    UpdateCollider();
}

void spkShapedSprite::UpdateCollider() {
    // Switching the option off leaves an existing collider as it is.
    auto* box = _createBoxCollider ? GetComponent<BoxCollider>() : nullptr;
    if (!box) return;
    box->center = m_shape.boundsCenter;
    box->size = m_shape.boundsExtents * 2;
}
