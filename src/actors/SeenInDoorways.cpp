/*
 * Draws a figure a second time with a see-behind-the-door shader while its feet are in an exit or
 * door frame cell. Each late frame takes the old extra layer off the renderer and, if still
 * needed, puts it back on top with the current picture.
 */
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
    const bool isInDoorway = IsInDoorway();
    // Outside doorways this ends early, except in the first frame after leaving, when the layer
    // must still come off.
    if (!isInDoorway && !m_isDimShown) return;
    if (!sprite() || !sprite()->renderer()) return;
    if (!m_dimLayer) m_dimLayer = New<Material>(ShaderCache::Acquire("Orvik/Effects/BehindDoor"));
    auto& layers = sprite()->renderer()->sharedMaterials;
    // Compares shaders, not materials, so any layer of this kind goes and they cannot pile up.
    std::erase_if(layers, [&](const Ref<Material>& layer) { return layer && layer->shader == m_dimLayer->shader; });
    m_isDimShown = isInDoorway && !layers.empty() && layers[0];
    if (!m_isDimShown) return;
    m_dimLayer->SetTexture(kPicture, layers[0]->GetTexture(kPicture));
    layers.push_back(m_dimLayer);
}

bool SeenInDoorways::IsInDoorway() const {
    const DungeonData* floor = DungeonData::Current();
    if (!floor || !specRigidbody()) return false;
    const CellData* cell = floor->GetCellSafe(ToIntVector2(specRigidbody()->UnitBottomCenter()));
    return cell && (cell->isExitCell || cell->isDoorFrameCell);
}
