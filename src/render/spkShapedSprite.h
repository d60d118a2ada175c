#pragma once
#include "engine/math/Rect.h"
#include "render/spkBaseSprite.h"

class BoxCollider;

// What the sprites of any size have in common: a mesh of several rectangles, made anew at every change.
class spkShapedSprite : public spkBaseSprite {
public:
    bool _createBoxCollider = false;

    bool CreateBoxCollider() const { return _createBoxCollider; }
    void SetCreateBoxCollider(bool createBoxCollider);

protected:
    // The points of the mesh and a box around them, both relative to the object.
    struct Shape {
        std::vector<Vector3> positions;
        std::vector<Vector2> uvs;
        std::vector<int> indices;
        Vector3 boundsCenter, boundsExtents;

        void Clear();
        // Part of the picture, 0 to 1 from its lower left corner, on a rectangle.
        void AddRectangle(const spkSpriteDefinition& sprite, const Rect& place, const Rect& part);
    };
    virtual void MakeShape(const spkSpriteDefinition& sprite, Shape& shape) = 0;
    void SetBox(Shape& shape, Vector2 corner, Vector2 size) const;
    // Of the object's collider.
    float ColliderOffsetZ() const;
    float ColliderExtentZ() const;

    void Build() override;
    void UpdateColors() override;
    void UpdateVertices() override { UpdateGeometry(); }
    void UpdateGeometry() override;
    void UpdateCollider() override;
    void CreateCollider() override { UpdateCollider(); }

private:
    Shape m_shape;
};

// The picture's texture coordinates at a place in it, 0 to 1.
Vector2 UVAt(const spkSpriteDefinition& sprite, float across, float up);
