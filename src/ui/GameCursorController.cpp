/*
 * Draws the aiming cursors late in a frame: one at the mouse while a player aims with it, and one
 * ahead of a hero whose pad has its stick tilted. EachFrameLate asks about both players, tells
 * Screen whether a mouse is aiming, and only then draws. DrawAhead turns a place in the world into
 * one on the screen, and DrawAt turns that into the picture's rectangle. WhenDisabled takes the
 * aiming state back, since the frames that would renew it stop coming.
 */
#include "ui/GameCursorController.h"

#include "actors/HealthHaver.h"
#include "core/OrvikCameraUtility.h"
#include "core/Overlays.h"
#include "core/shown/Hud.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Texture.h"
#include "engine/platform/Screen.h"
#include "input/AimDevice.h"
#include "input/CommonHelper.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "ui/GameUIRoot.h"
#include "ui/Minimap.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "view/camera/PlaceInView.h"

CLASS(GameCursorController, Component, normalCursor, cursors, smallMark, markOfTwo);

// Dereferences the player's input, which must exist; the callers ask about index 1 only once they
// know that two play on this device.
bool GameCursorController::CanShowCursor(int playerIndex) {
    return !Hud::CursorOverride.Value() && !GameManager::Instance()->IsLoadingLevel() &&
           !GameManager::IsReturningToHub && AimDevice::IsPad(*OrvikInput::GetInstanceForPlayer(playerIndex));
}
bool GameCursorController::showPlayerOneControllerCursor() {
    return CanShowCursor(0) && GameManager::Options()->m_playerOneControllerCursor;
}
bool GameCursorController::showPlayerTwoControllerCursor() {
    return GameManager::IsLocalCoop() && CanShowCursor(1) && GameManager::Options()->m_playerTwoControllerCursor;
}

// While he falls or marvels at a find, one already chooses where he will aim; not in scenes, which hide the HUD.
static bool WillSoonObey(const PlayerController& player) {
    const bool isScene = GameUIRoot::HasInstance() && !GameUIRoot::Instance()->IsCoreUIVisible();
    return !isScene && player.healthHaver()->IsAlive() && !player.IsInputOverridden() && !Overlays::HoldHeroes();
}

// A window, a talk or the book takes the pointer.
bool GameCursorController::IsInPlay(const PlayerController* player) {
    GameManager* manager = GameManager::Instance();
    return player && (player->AcceptingAnyInput() || WillSoonObey(*player)) && !manager->IsPaused() &&
           !manager->IsLoadingLevel() && !manager->IsSelectingCharacter && !GameManager::IsBossIntro &&
           !Hud::CursorOverride.Value() && !Minimap::IsOpen();
}

void GameCursorController::WhenDisabled() { Screen::SetAiming(false); }

void GameCursorController::EachFrameLate() {
    constexpr Color kTintOfSecond(0.87f, 0.49f, 1);  // the dark rim shows it on bright floors, too
    if (!GameManager::HasInstance()) return;
    GameManager* manager = GameManager::Instance();
    const bool areTwo = GameManager::IsLocalCoop();
    auto aimsWithMouse = [](const PlayerController* player, const OrvikInput* input) {
        return input && IsInPlay(player) && AimDevice::IsMouse(*input);
    };
    const bool hasFirstMouse = aimsWithMouse(manager->PrimaryPlayer(), OrvikInput::PrimaryPlayerInstance()),
               hasSecondMouse =
                   areTwo && aimsWithMouse(manager->SecondaryPlayer(), OrvikInput::SecondaryPlayerInstance());
    // IsInPlay is false in a pause and in a boss's intro, so this has to come before the return
    // below, or the screen would keep the aiming state during them.
    Screen::SetAiming(hasFirstMouse || hasSecondMouse);
    if (manager->IsPaused() || GameManager::IsBossIntro) return;
    // If both aim with the mouse, there is still one cursor, and the first player's white wins.
    if (hasFirstMouse || hasSecondMouse)  // larger for two: its thin lines must show whose it is
        DrawAt(ChosenCursor(), CommonHelper::MousePosition(), hasFirstMouse ? Color::White() : kTintOfSecond,
               areTwo ? 1 : 0);
    if (CanShowCursor(0))
        DrawAhead(MarkOfPad(showPlayerOneControllerCursor()), manager->PrimaryPlayer(), 0, Color::White());
    if (areTwo && CanShowCursor(1))
        DrawAhead(MarkOfPad(showPlayerTwoControllerCursor()), manager->SecondaryPlayer(), 1, kTintOfSecond);
}

Texture* GameCursorController::ChosenCursor() const {
    const int index = GameManager::Options()->m_currentCursorIndex;
    // std::ssize is signed, so a negative index compares as it should: of four cursors 0 to 3 can
    // be chosen, while -1 and 4 give the normal one.
    return index >= 0 && index < std::ssize(cursors) ? cursors[index] : normalCursor;
}

Texture* GameCursorController::MarkOfPad(bool wantsCursor) const {
    if (wantsCursor) return ChosenCursor();
    return GameManager::IsLocalCoop() ? markOfTwo : smallMark;
}

void GameCursorController::DrawAhead(Texture* cursor, PlayerController* player, int playerIndex, Color tint) {
    constexpr float kDistance = 5, kAtRest = 1e-10f;
    if (!player) return;
    const TombrelActions* actions = OrvikInput::GetInstanceForPlayer(playerIndex)->ActiveActions();
    // A stick at rest has no direction to normalize; the limit is on the square, so it stands for
    // a tilt of 0.00001.
    if (!actions || actions->Aim.Value().SqrMagnitude() < kAtRest) return;
    const bool isFalling = player->IsFalling();
    if (player->CurrentInputState() != PlayerInputState::AllInput && !player->IsInMinecart() && !isFalling) return;

    const Vector2 middle = isFalling ? PlaceInView(*player) : player->CenterPosition();
    // The tilt gives only the direction: from (10, 4) with an aim of (0.6, 0) the mark stands at
    // (15, 4).
    const Vector2 point = middle + actions->Aim.Value().Normalized() * kDistance;
    const Camera* camera = GameManager::Instance()->MainCameraController()->Camera();
    const Vector2 view = OrvikCameraUtility::ConvertGameViewportToScreenViewport(camera->WorldToViewport(point));
    DrawAt(cursor, view * Vector2(static_cast<float>(Display::Width()), static_cast<float>(Display::Height())), tint);
}

void GameCursorController::DrawAt(Texture* cursor, Vector2 screenPlace, Color tint, float extraScale) {
    // The fraction is cut off to enlarge the picture by a whole number: 3.75 becomes 3, or 4 with
    // the extra step for two.
    const float scale = extraScale + (Pixelator::HasInstance() ? std::trunc(Pixelator::Instance()->ScaleTileScale) : 3);
    const Vector2 size = Vector2(static_cast<float>(cursor->Width()), static_cast<float>(cursor->Height())) * scale;
    // Heights are turned round here, from counting upwards to counting downwards: 200 on a screen
    // of 1080 becomes 880.5.
    const Vector2 middle(screenPlace.x + 0.5f, static_cast<float>(Display::Height()) - screenPlace.y + 0.5f);
    Graphics::DrawOnScreen(cursor, {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, tint);
}
