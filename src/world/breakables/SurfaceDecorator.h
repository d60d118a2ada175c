#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

class GenericLootTable;
class RoomHandler;
class spkSprite;

// Puts things on a table or crate, which fall when it is disturbed.
class SurfaceDecorator : public OrvikBehaviour {
public:
    Ref<GenericLootTable> tableTable;
    float chanceToDecorate = 1;
    IntVector2 localSurfaceOrigin;  // pixels
    IntVector2 localSurfaceDimensions;
    float heightOffGround = 0.5f;
    Ref<spkSprite> parentSprite;  // by default the own one

    void Decorate(RoomHandler* parentRoom);
    // What somebody else has put there.
    void RegisterAdditionalObject(GameObject* o);
    // All fall, in that direction.
    void Destabilize(Vector2 direction);
    bool IsDestabilized() const { return m_destabilized; }

private:
    struct Placement;
    std::optional<Placement> GetSurfaceObject(Vector2 availableSpace) const;
    // Those from one edge to the other; how much of the surface they take. The long way is along it.
    float PlaceRow(float along);
    GameObject* Place(const Placement& placement, Vector2 offset);
    void PostProcessObject(GameObject* placed, const Placement& placement);
    void CenterRow(const std::vector<GameObject*>& row, float leftover) const;
    // Those at the far edge fly farther.
    float GetForceMultiplier(Vector3 objectPosition, Vector2 forceDirection) const;
    bool IsWide() const { return localSurfaceDimensions.x >= localSurfaceDimensions.y; }

    std::vector<Ref<GameObject>> m_surfaceObjects;
    std::vector<Ref<spkSprite>> m_attachedSprites;
    Ref<RoomHandler> m_parentRoom;
    bool m_destabilized = false;
};
