/*
 * Turns places in the world into pixels on the screen and gives InputScript a search for an enemy
 * to aim at. The search takes the primary player's room, picks the nearest enemy there that can be
 * hurt, and passes its centre through PlaceOnScreen. It yields nothing while there is no game,
 * player, room, camera controller or fitting enemy.
 */
#include "playtest/ScreenEnemies.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikCameraUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/InputScript.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

// Needs a running game with a main camera controller, which it doesn't check; FindEnemy does so
// before it calls. The viewport position is a fraction, so the display's size makes pixels of it:
// 0.25 of 1920 is 480.
Vector2 ScreenEnemies::PlaceOnScreen(Vector2 place) {
    const Camera* camera = GameManager::Instance()->MainCameraController()->Camera();
    return OrvikCameraUtility::ConvertGameViewportToScreenViewport(camera->WorldToViewport(place)) *
           Vector2(static_cast<float>(Display::Width()), static_cast<float>(Display::Height()));
}

// Where scripts find what they shoot at, wherever it strolls.
namespace {
// Nothing is returned for a player outside of any room.
const AIActor* NearestEnemy(const PlayerController& player) {
    const RoomHandler* room = player.CurrentRoom();
    const AIActor* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    if (!room) return nullptr;
    for (const AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        const HealthHaver* health = enemy ? enemy->healthHaver() : nullptr;
        // Shots at the dead or the invulnerable would be wasted, and a script could get stuck on
        // them.
        if (!health || health->IsDead() || !health->IsVulnerable()) continue;
        const float distance = Vector2::Distance(enemy->CenterPosition(), player.CenterPosition());
        // With equal distances the earlier one in the list stays.
        if (distance < least) least = distance, nearest = enemy;
    }
    return nearest;
}

std::optional<Vector2> FindEnemy() {
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    const PlayerController* player = game ? game->PrimaryPlayer() : nullptr;
    const AIActor* enemy = player ? NearestEnemy(*player) : nullptr;
    if (!enemy || !game->MainCameraController()) return std::nullopt;
    return ScreenEnemies::PlaceOnScreen(enemy->CenterPosition());
}

// Set during static initialisation, like the search for buttons.
const bool s_findsEnemies = (InputScript::FindEnemy = &FindEnemy, true);
}  // namespace
