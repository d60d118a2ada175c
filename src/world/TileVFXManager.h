#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

class TilesetIndexMetadata;

// The floor's tiles that steam, drip and the like.
class TileVFXManager : public Component {
public:
    // Of the current floor, made at the first use.
    static TileVFXManager* Instance();

    void RegisterCellVFX(IntVector2 cellPosition, TilesetIndexMetadata* metadata);

private:
    static inline Ref<TileVFXManager> m_instance;
};
