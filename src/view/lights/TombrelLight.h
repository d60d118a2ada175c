#pragma once
#include "engine/Core.h"

class spkTileMap;

// Lies on the tiles around it as a soft round of colour. It is meant to stand still: the whole map is built again
// whenever it has moved.
class TombrelLight : public Component {
public:
    int lightRadius = 10;
    Color lightColor = Color::White();

    // With all of these lights.
    static void UpdateTilemapLighting(spkTileMap* map);
    void EachFrame() override;

private:
    void LightUp(spkTileMap* map) const;

    std::optional<Vector3> m_position;  // when the map was last built
};
