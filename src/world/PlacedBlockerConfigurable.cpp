/*
 * Takes up the cells under an object's body when the room places it, and gives them back when the
 * object is destroyed. ConfigureOnPlacement makes one OccupiedCells for each chosen collider, or
 * one for the whole body, and WhenDestroyed clears the same list.
 */
#include "core/OrvikBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/OccupiedCells.h"

ENUM(PlacedBlockerConfigurableColliderSelection, Single = 0, All = 1);

// Makes creatures find their ways around what it belongs to.
class PlacedBlockerConfigurable : public OrvikBehaviour, public IPlaceConfigurable {
public:
    using ColliderSelection = PlacedBlockerConfigurableColliderSelection;

    ColliderSelection colliderSelection = ColliderSelection::Single;
    bool SpecifyPixelCollider = false;  // else the whole body
    int SpecifiedPixelCollider = 0;

    void ConfigureOnPlacement(RoomHandler* room) override {
        SpeculativeRigidbody* body = specRigidbody();
        // A second call returns here, so the cells aren't recorded twice. The flag is set even
        // when there is no body.
        if (std::exchange(m_initialized, true) || !body) return;
        body->Initialize();
        // All is tested first, so SpecifyPixelCollider and its index count only with Single.
        if (colliderSelection == ColliderSelection::All) {
            for (PixelCollider* collider : body->PixelColliders)
                m_allOccupiedCells.push_back(New<OccupiedCells>(body, collider, room));
        } else if (SpecifyPixelCollider) {
            m_allOccupiedCells.push_back(
                New<OccupiedCells>(body, body->PixelColliders.at(SpecifiedPixelCollider).Get(), room));
        } else {
            m_allOccupiedCells.push_back(New<OccupiedCells>(body, room));
        }
    }

    void WhenDestroyed() override {
        // Without a body the list is empty and there is nothing to clear.
        for (OccupiedCells* cells : m_allOccupiedCells) cells->Clear();
        OrvikBehaviour::WhenDestroyed();
    }

private:
    bool m_initialized = false;
    std::vector<Ref<OccupiedCells>> m_allOccupiedCells;
};
CLASS(PlacedBlockerConfigurable, OrvikBehaviour, colliderSelection, SpecifyPixelCollider, SpecifiedPixelCollider);
