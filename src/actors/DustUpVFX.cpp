/*
 * Spawns the dust and splash effects of a floor. For a roll it reduces the velocity to one of
 * eight directions and looks up a template, falling back on the opposite one, flipped.
 */
#include "actors/DustUpVFX.h"

#include "engine/gfx/Renderer.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

RECORD(DustUpVFX, runDustup, waterDustup, additionalWaterDustup, rollNorthDustup, rollNorthEastDustup, rollEastDustup,
       rollSouthEastDustup, rollSouthDustup, rollSouthWestDustup, rollWestDustup, rollNorthWestDustup, rollLandDustup);

void DustUpVFX::InstantiateDodgeDustup(Vector2 velocity, Vector3 worldPosition) const {
    auto sign = [](float value) { return (value > 0) - (value < 0); };
    // Only the signs count, so a slight sideways share already makes a diagonal: (10, 0.1) is
    // northeast.
    int x = sign(velocity.x), y = sign(velocity.y);
    // Without movement there is no direction, and the middle of the table is empty.
    if (x == 0 && y == 0) return;
    // Rows go from south to north and columns from west to east, so 1 + y and 1 + x find the
    // template.
    GameObject* const templates[3][3] = {{rollSouthWestDustup, rollSouthDustup, rollSouthEastDustup},
                                         {rollWestDustup, nullptr, rollEastDustup},
                                         {rollNorthWestDustup, rollNorthDustup, rollNorthEastDustup}};
    GameObject* own = templates[1 + y][1 + x];
    // Diagonals are mirrored sideways, never vertically. For (3, -2) a missing southeast takes
    // templates[0][0], southwest, with flipped X; a missing north takes south with flipped Y.
    GameObject* opposite = x != 0 ? templates[1 + y][1 - x] : templates[1 - y][1];
    GameObject* dust = SpawnManager::SpawnVFX(own ? own : opposite, worldPosition);
    if (spkBaseSprite* dustSprite = dust ? dust->GetComponent<spkBaseSprite>() : nullptr) {
        dustSprite->SetFlipX(!own && x != 0);
        dustSprite->SetFlipY(!own && x == 0);
    }
}

void DustUpVFX::InstantiateLandDustup(Vector3 worldPosition) const {
    SpawnManager::SpawnVFX(rollLandDustup, worldPosition);
}

void DustUpVFX::InstantiateWaterDustup(Vector3 worldPosition, Color tint) const {
    GameObject* splash = waterDustup ? SpawnManager::SpawnVFX(waterDustup, worldPosition) : nullptr;
    if (spkBaseSprite* sprite = splash ? splash->GetComponent<spkBaseSprite>() : nullptr) {
        sprite->OverrideMaterialMode = spkBaseSprite::SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_SIMPLE;
        sprite->GetComponent<Renderer>()->OwnMaterial()->SetColor("_OverrideColor", tint);
    }
    // The tint isn't applied to this one.
    if (additionalWaterDustup) SpawnManager::SpawnVFX(additionalWaterDustup, worldPosition, {}, true);
}
