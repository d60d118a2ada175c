#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class Material;
class qvSprite;
class spkBaseSprite;

// Lets cards of the HUD and the pictures on them fade out towards the top of the screen, and beyond a range from left
// to right. All that one of these was applied to shares the range.
class HudFade {
public:
    // Shares of the screen, from its lower left corner.
    struct Range {
        float top = kTop;
        float left = 0;
        float right = 1;
    };
    static constexpr float kTop = 0.75f;

    void SetRange(Range range);
    // A place in pixels from the screen's upper left corner.
    bool Shows(Vector2 place) const;
    void Apply(qvSprite* card);
    // With a white outline, unless the picture is grey.
    void Apply(spkBaseSprite* picture, bool isSpent = false);

private:
    void Show(Material& material) const;
    Ref<Material> MakeMaterial(int queue) const;

    Range m_range;
    Dictionary<Ref<Material>, Ref<Material>> m_cardMaterials;  // by those of the atlases
    std::vector<Ref<spkBaseSprite>> m_pictures;                // with their outlines
};
