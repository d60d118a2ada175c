#pragma once
#include "engine/Core.h"

class GameObject;
class GenericLootTable;
class spkBaseSprite;
struct IntVector2;

// The top of a table or the like, on which things are put in rows: along its long side, and in each row across.
class DecoratedSurface {
public:
    DecoratedSurface(IntVector2 pixelOrigin, IntVector2 pixelDimensions);

    // Units.
    float LongLength() const { return m_isWide ? m_size.x : m_size.y; }
    float ShortLength() const { return m_isWide ? m_size.y : m_size.x; }
    float Along(Vector2 v) const { return m_isWide ? v.x : v.y; }
    float Across(Vector2 v) const { return m_isWide ? v.y : v.x; }
    Vector2 Make(float along, float across) const { return m_isWide ? Vector2(along, across) : Vector2(across, along); }
    Vector2 Origin() const { return m_origin; }

private:
    Vector2 m_origin, m_size;
    bool m_isWide;
};

// How much room a thing takes, and where its lower left corner lies from its position.
struct SurfaceObjectSize {
    Vector2 dimensions, localOrigin;
    static SurfaceObjectSize Of(const GameObject* thing);
};

// Draws things from the table until one is taken, without asking twice for the same; null when none is.
GameObject* ChooseSurfaceObject(GenericLootTable* table,
                                const std::function<bool(const SurfaceObjectSize&, GameObject*)>& isTaken);
// Makes ready for its place what can break or fall.
void SettleOnSurface(GameObject* thing);
void AttachToSurface(spkBaseSprite* sprite, spkBaseSprite* surface, float heightOffGround);
