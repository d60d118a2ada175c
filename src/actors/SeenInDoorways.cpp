#include "actors/SeenInDoorways.h"

#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"

CLASS(SeenInDoorways, OrvikBehaviour);

void SeenInDoorways::EachFrameLate() {
    static const ShaderProperty kPicture = "_MainTex";
    if (!sprite() || !sprite()->renderer()) return;
    Shader* const dim = ShaderCache::Acquire("Orvik/Effects/BehindDoor");
    auto& layers = sprite()->renderer()->sharedMaterials;
    std::erase_if(layers, [&](const Ref<Material>& layer) { return layer && layer->shader == dim; });
    if (layers.empty() || !layers[0] || !IsInDoorway()) return;
    if (!m_dimLayer) m_dimLayer = New<Material>(dim);
    m_dimLayer->SetTexture(kPicture, layers[0]->GetTexture(kPicture));
    layers.push_back(m_dimLayer);
}

bool SeenInDoorways::IsInDoorway() const {
    const DungeonData* floor = DungeonData::Current();
    if (!floor || !specRigidbody()) return false;
    const CellData* cell = floor->GetCellSafe(ToIntVector2(specRigidbody()->UnitBottomCenter()));
    return cell && (cell->isExitCell || cell->isDoorFrameCell);
}
