/*
 * A detached routine waits for the level and the hero, makes him invulnerable, and then visits the
 * named rooms in order. In each it warps him, frames the room with the camera, notes the name and
 * waits. At the end it gives the camera back and notes "tour over".
 */
#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/InputScript.h"
#include "engine/scene/Routines.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

// Leads the hero through all rooms of the floor that begins, by their names, and shows each as a whole. Scripts wait
// for a room's name.
class RoomTour : public Component {
public:
    float secondsInEach = 2;

    // The seconds go in by value and Lead is static, so the routine needs nothing of this
    // component once the level's loading has removed it.
    void WhenStarted() override { Routines::Start(nullptr, Lead(secondsInEach)); }

private:
    // Outlives this scene.
    static FreeRoutine Lead(float secondsInEach) {
        do co_await NextFrame();
        while (GameManager::Instance()->IsLoadingLevel() || !GameManager::Instance()->PrimaryPlayer());
        co_await Seconds(1.5f);  // he has landed
        GameManager::Instance()->PrimaryPlayer()->healthHaver()->SetIsVulnerable(false, "tour");
        // The references keep the rooms alive across the waits, and the floor's own list keeps its
        // order. Rooms of the same name stay in floor order.
        std::vector<Ref<RoomHandler>> rooms;
        for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms) rooms.emplace_back(room);
        std::ranges::stable_sort(rooms, {}, [](const RoomHandler* room) { return room->GetRoomName(); });
        for (RoomHandler* room : rooms) {
            if (room->GetRoomName().empty()) continue;
            GameManager::Instance()->PrimaryPlayer()->WarpToPoint(
                room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
            Show(*room->area);
            // Noted only after the camera is set, so a script that waits for the name finds the
            // room already framed.
            InputScript::NoteState(room->GetRoomName());
            co_await Seconds(secondsInEach);
        }
        CameraController* camera = GameManager::Instance()->MainCameraController();
        camera->SetManualControl(camera, false);
        camera->HoldZoom(camera, 1);
        InputScript::NoteState("tour over");
    }

    static void Show(const CellArea& area) {
        constexpr float kUsualWidth = 30, kUsualHeight = 16.875f, kMargin = 4;
        Vector2 size = area.dimensions.ToVector2() + Vector2(kMargin, kMargin);
        CameraController* camera = GameManager::Instance()->MainCameraController();
        camera->SetManualControl(camera, true, false);
        camera->OverridePosition = area.basePosition.ToVector2() + area.dimensions.ToVector2() / 2;
        // The margin leaves 2 units on each side, and the limit of 1 keeps small rooms from being
        // enlarged. A room of 40 by 20 becomes 44 by 24, which gives 0.68 and 0.70, so the zoom is
        // 0.68.
        camera->HoldZoom(camera, std::min({1.0f, kUsualWidth / size.x, kUsualHeight / size.y}));
        camera->SetZoomScaleImmediate();
    }
};
CLASS(RoomTour, Component, secondsInEach);
