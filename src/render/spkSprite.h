#pragma once
#include "render/spkBaseSprite.h"

// The plain sprite: one picture, as large as it was drawn.
class spkSprite : public spkBaseSprite {
public:
    bool ApplyEmissivePropertyBlock = false;
    // Gives the shader a second set of texture coordinates, of every picture or of the first one for good.
    bool GenerateUV2 = false;
    bool LockUV2OnFrameOne = false;
    bool StaticPositions = false;

    static spkSprite* AddComponent(GameObject* gameObject, spkSpriteCollectionData* collection, int spriteId) {
        return spkBaseSprite::AddComponent<spkSprite>(gameObject, collection, spriteId);
    }

protected:
    void Build() override;
    void UpdateMaterial() override;
    void UpdateColors() override;
    void UpdateVertices() override;
    void UpdateGeometry() override;
    int GetCurrentVertexCount() const override;
};
