#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

class RoomHandler;

ENUM(PlaceableDifficulty, BASE = 0, HARD = 1, HARDER = 2, HARDEST = 3);

// Marks components whose fields a room may set on the objects that it places.
struct IHasZavirConfigurables {
    virtual ~IHasZavirConfigurables() = default;
};

// The base of every component that a room places: its footprint, and how a copy of its object comes into a room.
class DungeonPlaceableBehaviour : public OrvikBehaviour, public IHasZavirConfigurables {
public:
    int placeableWidth = 1;
    int placeableHeight = 1;
    PlaceableDifficulty difficulty = PlaceableDifficulty::BASE;
    bool isPassable = true;

    // The floor cell at which the object was placed.
    IntVector2 PlacedPosition() const { return m_placedPosition; }
    void SetPlacedPosition(IntVector2 cell) { m_placedPosition = cell; }

    // Locations are cells relative to the room. Null when the object may not be made on this peer.
    virtual GameObject* InstantiateObjectDirectional(RoomHandler* targetRoom, IntVector2 location,
                                                     DungeonDataDirection direction);
    virtual GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration = false,
                                          int assignedPathIDx = -1, int assignedPathStartNode = -1);
    virtual GameObject* InstantiateObjectOnlyActors(RoomHandler* targetRoom, IntVector2 location,
                                                    bool deferConfiguration = false);
    virtual int GetMinimumDifficulty() const { return 0; }
    virtual int GetMaximumDifficulty() const { return 0; }
    virtual int GetWidth() const { return placeableWidth; }
    virtual int GetHeight() const { return placeableHeight; }

    RoomHandler* GetAbsoluteParentRoom() const;
    void SetAreaPassable();

private:
    IntVector2 m_placedPosition;
};
