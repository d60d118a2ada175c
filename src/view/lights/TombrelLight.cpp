/*
 * Paints lights into the colour channel of the tile map. When a light has moved, the whole map is
 * painted afresh: grey first, then every light in turn, then one build. The lights are blended
 * over each other, so one of them can't be taken out or moved alone.
 */
#include "view/lights/TombrelLight.h"

#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"

CLASS(TombrelLight, Component, lightRadius, lightColor);

void TombrelLight::EachFrame() {
    // m_position is empty at first, so the first frame counts as a move.
    if (m_position == transform()->Position()) return;
    m_position = transform()->Position();
    if (spkTileMap* map = FindFirst<spkTileMap>()) UpdateTilemapLighting(map);
}

void TombrelLight::UpdateTilemapLighting(spkTileMap* map) {
    if (!map->HasColorChannel()) map->CreateColorChannel();
    for (int x = 0; x < map->width; ++x)
        for (int y = 0; y < map->height; ++y) map->colorChannel->SetColor(x, y, Color::Gray());
    for (const TombrelLight* light : FindAll<TombrelLight>()) light->LightUp(map);
    map->ForceBuild();
}

void TombrelLight::LightUp(spkTileMap* map) const {
    Vector2 center = transform()->Position();
    int left = Mathf::FloorToInt(center.x) - lightRadius, bottom = Mathf::FloorToInt(center.y) - lightRadius;
    for (int x = std::max(left, 0); x < left + 2 * lightRadius && x <= map->width; ++x)
        for (int y = std::max(bottom, 0); y < bottom + 2 * lightRadius && y <= map->height; ++y) {
            float distance = Vector2::Distance({static_cast<float>(x), static_cast<float>(y)}, center);
            // With a radius of 10 this is 1 at the centre, 0.5 at a distance of 5, and 0 from 10
            // on, where the tile keeps its colour.
            float strength = 1 - Mathf::Clamp01(distance / static_cast<float>(lightRadius));
            map->colorChannel->SetColor(x, y, Color::Lerp(map->colorChannel->GetColor(x, y), lightColor, strength));
        }
}
