/*
 * On start, copies of the listed objects are set out along x from this object's position, and each
 * gets the setup that a room gives to what is placed in it. The room is looked up once, from the
 * first place, and serves the whole row, so that place must lie in a room.
 */
#include "core/GameObjectExtensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/IPlayerInteractable.h"
#include "run/GameManager.h"
#include "world/breakables/SurfaceDecorator.h"

// Puts things into a row as a room has them, for the scenes in which they are tried.
class PlaceableShow : public Component {
public:
    std::vector<Ref<GameObject>> placeables;
    float distance = 2;

    void WhenStarted() override {
        Vector3 place = transform()->Position();
        RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(IntXY(place));
        for (GameObject* original : placeables) {
            // The depth takes the value of y: from (10, 5) with a distance of 2, the copies stand
            // at (10, 5, 5), (12, 5, 5) and (14, 5, 5).
            GameObject* made = GameObject::Instantiate(original, {place.x, place.y, place.y});
            for (auto* part : GetInterfacesInChildren<IPlaceConfigurable>(made)) part->ConfigureOnPlacement(room);
            for (auto* part : GetInterfacesInChildren<IPlayerInteractable>(made)) room->RegisterInteractable(part);
            if (auto* surface = made->GetComponent<SurfaceDecorator>()) surface->Decorate(room);
            place.x += distance;
        }
    }
};
CLASS(PlaceableShow, Component, placeables, distance);
