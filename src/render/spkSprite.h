#pragma once
#include "render/spkBaseSprite.h"

class Texture;
struct Rect;
struct spkSpriteCollectionSize;

// The plain sprite: one picture, as large as it was drawn.
class spkSprite : public spkBaseSprite {
public:
    bool ApplyEmissivePropertyBlock = false;  // the game's own material glows as the collection's does
    // Gives the shader a second set of texture coordinates: of the animation's next picture, or of the first one for
    // good.
    bool GenerateUV2 = false;
    bool LockUV2OnFrameOne = false;
    bool StaticPositions = false;  // other pictures take the place of the first one

    static spkSprite* AddComponent(GameObject* gameObject, spkSpriteCollectionData* collection, int spriteId) {
        return spkBaseSprite::AddComponent<spkSprite>(gameObject, collection, spriteId);
    }
    // A new object that shows a part of a texture. The region and the anchor are pixels from the upper left corner, of
    // the texture and of the region. Null without a texture.
    static spkSprite* CreateFromTexture(Texture* texture, const spkSpriteCollectionSize& size, const Rect& region,
                                        Vector2 anchor);

    void ForceBuild() override;

protected:
    void Build() override;
    void UpdateMaterial() override;
    void UpdateColors() override;
    void UpdateVertices() override;
    void UpdateGeometry() override;

private:
    void SetPositions(const spkSpriteDefinition& definition);
    void ApplyShape(const spkSpriteDefinition& definition);
    void UpdateUV2(const spkSpriteDefinition& definition);

    std::array<Vector3, 4> m_positions;
    bool m_isBuilt = false;
    bool m_hasSetPositions = false;
    bool m_hasGeneratedLockedUV2 = false;
};
