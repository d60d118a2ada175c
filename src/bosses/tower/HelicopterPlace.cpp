#include "bosses/tower/HelicopterPlace.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

static std::vector<Vector2> PlacesOfPlayers() {
    std::vector<Vector2> places;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player && player->healthHaver()->IsAlive()) places.push_back(player->specRigidbody()->UnitCenter());
    return places;
}

float HelicopterPlace::HeightOfUpperPlayer() {
    float height = 0;
    for (const Vector2 place : PlacesOfPlayers()) height = std::max(height, place.y);
    return height;
}

// Each player's picture has him in its middle.
static float InPicture(float x) {
    constexpr float kHalfPicture = 13;  // without the rotor, and on narrow screens
    const std::vector<Vector2> players = PlacesOfPlayers();
    if (players.empty()) return x;
    const auto [left, right] = std::ranges::minmax(players, {}, &Vector2::x);
    const float from = right.x - kHalfPicture, to = left.x + kHalfPicture;
    return from < to ? std::clamp(x, from, to) : (left.x + right.x) / 2;
}

Vector2 HelicopterPlace::Within(const AIActor& helicopter, Vector2 place) {
    const SpeculativeRigidbody& body = *helicopter.specRigidbody();
    const float upperHalf = body.HitboxPixelCollider()->UnitTopRight().y - body.UnitCenter().y;
    return {InPicture(place.x), std::min(place.y, helicopter.parentRoom->area->UnitTop() - upperHalf)};
}
