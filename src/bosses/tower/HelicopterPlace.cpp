/*
 * Limits where the helicopter may fly, so that the living players keep it in view and in reach.
 * Within joins the limits: InPicture bounds the sideways place, while HighestInPicture and the
 * room's top bound the height. They all start from PlacesOfPlayers, which leaves out the dead and
 * the absent, so each has to cope with an empty list.
 */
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
    // Players at 10 and 20 allow 7 to 23. At 0 and 30 the bounds cross, 17 and 13, which
    // std::clamp doesn't permit, so it hovers midway at 15.
    return from < to ? std::clamp(x, from, to) : (left.x + right.x) / 2;
}

// Of two who share one, the lower one stays in it. When they are far apart, it comes down to the upper one.
static float HighestInPicture() {
    constexpr float kAboveLowerPlayer = 15;
    // No limit of its own, so the room's top decides in Within.
    if (!GameManager::IsLocalCoop()) return std::numeric_limits<float>::max();
    const std::vector<Vector2> players = PlacesOfPlayers();
    return players.empty() ? std::numeric_limits<float>::max()
                           : std::ranges::min(players, {}, &Vector2::y).y + kAboveLowerPlayer;
}

Vector2 HelicopterPlace::Within(const AIActor& helicopter, Vector2 place) {
    const SpeculativeRigidbody& body = *helicopter.specRigidbody();
    const float upperHalf = body.HitboxPixelCollider()->UnitTopRight().y - body.UnitCenter().y;
    // With the lower player at 5, the room's top at 30 and an upper half of 3, the limits are 20
    // and 27, and 20 holds.
    const float highest = std::min(HighestInPicture(), helicopter.parentRoom->area->UnitTop() - upperHalf);
    return {InPicture(place.x), std::min(place.y, highest)};
}
