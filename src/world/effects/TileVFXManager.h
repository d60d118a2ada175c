#pragma once
#include "core/IntVector2.h"

class TilesetIndexMetadata;

// Plays the effects of a floor's tiles.
class TileVFXManager : public Component {
public:
    // The floor's one, made at the first use.
    static TileVFXManager* Instance();

    void RegisterCellVFX(IntVector2 cellPosition, TilesetIndexMetadata* metadata);
    void EachFrame() override;

private:
    struct CellVFX {
        IntVector2 cell;
        Ref<TilesetIndexMetadata> metadata;
        bool hasBeenInstantiated = false;  // since the animation left the frame, if the effect belongs to one
        float cooldownRemaining = 0;
    };
    void Update(CellVFX& vfx);
    void UpdateOnAnimationFrame(CellVFX& vfx);
    static void CreateVFX(const CellVFX& vfx, bool ignoreCulling);

    std::vector<CellVFX> m_cells;
    static inline Ref<TileVFXManager> s_instance;
};
