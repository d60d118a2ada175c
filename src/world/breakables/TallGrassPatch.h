#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class ParticleSystem;
class spkTiledSprite;

// Tall grass, which burns. Fire hurts nobody there, but runs through all of it.
class TallGrassPatch : public Component {
public:
    std::vector<IntVector2> cells;

    // Draws it; also after changes of the cells.
    void BuildPatch();
    // Cells whose lower left corner lies in the circle.
    void IgniteCircle(Vector2 center, float radius);
    void IgniteCell(IntVector2 cell);
    bool IsBurning(IntVector2 cell) const { return m_fireData.Contains(cell); }
    // The sprite of a cell among those of the floor.
    int GetTargetIndexForPosition(IntVector2 cell) const;

    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    struct Fire {
        float fireTime = 0;
        bool hasEnflamedNeighbors = false;
        bool hasPlayedOutro = false;
        bool hasPlayedIntro = false;
        float particleTimer = 0;  // until the next burst
    };

    bool Contains(IntVector2 cell) const { return std::ranges::find(cells, cell) != cells.end(); }
    void SpawnStrip(IntVector2 cell, int spriteId, int width);
    // False once it has burnt out.
    bool Burn(IntVector2 cell, Fire& fire);
    void DoParticleAtPosition(IntVector2 cell, Fire& fire) const;
    void EmitParticle(ParticleSystem* system, Vector2 position, float lifetime) const;

    Dictionary<IntVector2, Fire> m_fireData;  // of all cells that have ever burnt
    std::vector<Ref<spkTiledSprite>> m_tiledSpritePool;
    Ref<GameObject> m_stripPrefab;
    Ref<ParticleSystem> m_fireSystem, m_fireIntroSystem, m_fireOutroSystem;  // which all patches share
};
