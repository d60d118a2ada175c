/*
 * Plays with the minimap on a loaded castle floor, with the hero standing in it. The fixture
 * fetches the map, the floor's data and the player, and its helpers turn rooms into tiles, icons
 * and places on the screen. Tests open the map by a call or by fed keys, and then work it by
 * mouse, touch or pad. Opening it also changes the HUD and the hero's input state, so some tests
 * first wait until he has arrived and compare that state before and after.
 */
#include "ui/Minimap.h"

#include <gtest/gtest.h>

#include <set>

#include "../dungeon/CastleFloor.h"
#include "actors/AIActor.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Scene.h"
#include "guikit/qvLabel.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/OrvikResources.h"
#include "text/TextBoxManager.h"
#include "ui/GameUIRoot.h"
#include "ui/MinimapUIController.h"

namespace {
// The tiles that the map draws for the floor of a room already found, and of the one the hero is
// in.
constexpr int kFloor = 49, kCurrentFloor = 50;

class MinimapTest : public testing::Test {
protected:
    // The pointers are fetched only once the floor is there, since they lead into what the scene
    // has built. The fixture doesn't own them.
    MinimapTest() {
        Scenes::Load("castle");
        WaitForFloor();
        map = Minimap::Instance();
        floor = GameManager::Instance()->Dungeon()->data;
        player = GameManager::Instance()->PrimaryPlayer();
    }
    // The first cell of plain floor stands for the whole room. Without one the answer is -2, which
    // can't be mistaken for the -1 of a cell that has no tile on the map.
    int TileOf(const RoomHandler& room) const {
        for (IntVector2 cell : room.roomCellsWithoutExits)
            if ((*floor)[cell]->type == CellType::FLOOR) return map->tilemap->GetTile(cell.x, cell.y, 0);
        return -2;
    }
    // To the south of one of its cells.
    int TileOfWall(const RoomHandler& room) const {
        for (IntVector2 cell : room.roomCellsWithoutExits)
            if (floor->isWall(cell.x, cell.y - 1)) return map->tilemap->GetTile(cell.x, cell.y - 1, 0);
        return -2;
    }
    // For fights, so that no icon stands there yet.
    RoomHandler* FindObscuredRoom() const {
        // May find nothing, so callers have to check for null before they go on.
        for (RoomHandler* room : floor->rooms)
            if (room->visibility() == RoomHandler::VisibilityStatus::OBSCURED && !map->HasTeleporterIcon(room) &&
                room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::NORMAL)
                return room;
        return nullptr;
    }
    GameObject* AddIcon(RoomHandler* room) const {
        return map->RegisterRoomIcon(room, OrvikResources::Load("Minimap_Treasure_Icon"));
    }
    // In cells from the room's centre.
    Vector2 PlaceOf(GameObject* icon, const RoomHandler& room) const {
        // Taken from the middle of the sprite. With a cell size of 0.125, an icon 1 to the right
        // of the map's origin is at cell 8; if the room's centre is at 11, the result is -3.
        Vector2 center = icon->GetComponent<spkBaseSprite>()->WorldCenter();
        return (center - Vector2(map->transform()->Position())) / Minimap::kCellSize - room.GetCenterCell().ToVector2();
    }
    // Where no enemies are, and the hero isn't.
    RoomHandler* FindOtherTeleporter() const {
        // The list is searched only after all rooms are shown. The result is null if no room but
        // the hero's own has a teleporter. Enemies are taken off the room's list before they are
        // destroyed, so that it doesn't keep one that is gone.
        map->ShowAllRoom();
        const auto& holders = map->roomsContainingTeleporters;
        const auto found = std::ranges::find_if(holders, [this](const auto& r) { return r != player->CurrentRoom(); });
        if (found == holders.end()) return nullptr;
        RoomHandler* room = *found;
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
            room->DeregisterEnemy(enemy, true);
            enemy->gameObject()->Destroy();
        }
        return room;
    }
    // The room must have a teleporter icon, as the result of Find is used unchecked. The frames
    // let the camera arrive, so that places on the screen hold still afterwards.
    void OpenAt(RoomHandler* room) const {
        map->ToggleMinimap(true, true);
        map->PanToPosition((*map->RoomToTeleportMap().Find(room))->transform()->Position());
        RunFrames(40);
    }
    // On the screen.
    Vector2 PlaceOfTeleporter(RoomHandler* room) const {
        // The viewport runs from 0 to 1, so its middle is (960, 540) on a screen of 1920 by 1080.
        // This is what InputFeed takes, without turning y round. It holds only until the camera
        // moves, so ask again after each pan or drag.
        const GameObject* icon = *map->RoomToTeleportMap().Find(room);
        const Vector2 view = map->cameraRef->WorldToViewport(icon->GetComponent<spkBaseSprite>()->WorldCenter());
        return view * Vector2(static_cast<float>(Display::Width()), static_cast<float>(Display::Height()));
    }

    Minimap* map;
    DungeonData* floor;
    PlayerController* player;
};
}  // namespace

TEST_F(MinimapTest, RoomsShowAsTheyAreFound) {
    RoomHandler* entrance = player->CurrentRoom();
    EXPECT_EQ(TileOf(*entrance), kCurrentFloor);
    // Takes the mark of the current room away without the hero leaving it; the tile changes in the
    // frames after.
    map->DeflagPreviousRoom(entrance);
    RunFrames(4);
    EXPECT_EQ(TileOf(*entrance), kFloor);

    // A square shows where a way leads on; a map shows the outlines of all rooms.
    RoomHandler* next = entrance->connectedRooms[0];
    const IntVector2 cell = next->GetCellAdjacentToExit(next->GetExitDefinitionForConnectedRoom(entrance));
    EXPECT_EQ(map->tilemap->GetTile(cell.x, cell.y, 0), kFloor);
    RoomHandler* far = FindObscuredRoom();
    ASSERT_TRUE(far);
    GameObject* icon = AddIcon(far);
    EXPECT_FALSE(icon->IsActive());
    map->RevealAllRooms(false);
    RunFrames(4);
    EXPECT_TRUE(far->RevealedOnMap());
    // The floor stays undrawn while the wall has a tile: revealing gives the outline only, and the
    // icon that was hidden until now.
    EXPECT_EQ(TileOf(*far), -1);
    EXPECT_TRUE(icon->IsActive());
    EXPECT_GE(TileOfWall(*far), 0);
}

TEST_F(MinimapTest, ItOpensZoomsAndCloses) {
    while (player->CurrentInputState() == PlayerInputState::NoInput) RunFrames();  // he arrives
    EXPECT_FLOAT_EQ(map->currentXRectFactor, 0.25f);
    map->ToggleMinimap(true, true);
    RunFrames(20);
    EXPECT_TRUE(map->IsFullscreen());
    EXPECT_FALSE(GameUIRoot::Instance()->IsCoreUIVisible());
    EXPECT_EQ(player->CurrentInputState(), PlayerInputState::NoMovement);
    const float size = map->cameraRef->orthographicSize;
    // Whole and half sizes pass: 7.5 doubles to 15 and comes back as 7.5, while 7.3 gives 14.6, is
    // rounded to 15 and fails.
    EXPECT_EQ(size, std::round(size * 2) / 2);
    // Far more than is allowed, so that the limit shows: 9 above the size at opening.
    map->AttemptZoomCamera(100);
    RunFrames();
    EXPECT_NEAR(map->cameraRef->orthographicSize, size + 9, 0.5f);
    // The presets go round. From the limit of 9 the first step leads back to 0, then come 4.25 and
    // 8.5, then 0 again.
    for (float zoom : {0.0f, 4.25f, 8.5f, 0.0f}) {
        map->TogglePresetZoomValue();
        RunFrames();
        EXPECT_NEAR(map->cameraRef->orthographicSize, size + zoom, 0.5f);
    }
    map->ToggleMinimap(false);
    RunFrames(20);
    EXPECT_TRUE(GameUIRoot::Instance()->IsCoreUIVisible());
    EXPECT_EQ(player->CurrentInputState(), PlayerInputState::AllInput);
}

TEST_F(MinimapTest, TheFloorsNameMakesRoomEachTimeOnceItIsRead) {
    const qvLabel& name = *map->UIMinimap->LevelNameLabel;
    // The second round shows that the name comes back in full, though it had faded away before the
    // map was closed.
    for (int i = 0; i < 2; ++i) {
        map->ToggleMinimap(true, true);
        RunFrames(120);
        EXPECT_EQ(name.Opacity(), 1);
        RunFrames(120);
        EXPECT_EQ(name.Opacity(), 0);
        map->ToggleMinimap(false);
        RunFrames(20);
    }
}

TEST_F(MinimapTest, ItOpensForWhoPressedBeforeTheHeroObeyed) {
    player->SetInputOverride("test");
    RunFrames(120);  // he arrives
    for (bool holdsOn : {false, true}) {
        player->SetInputOverride("test");
        InputFeed::Key(KeyCode::Tab, true);
        RunFrames(30);
        EXPECT_FALSE(map->IsFullscreen());
        // In the first round the key is let go while the hero still doesn't obey, and the press is
        // lost. In the second it stays down, and the map opens as soon as the override is cleared.
        InputFeed::Key(KeyCode::Tab, holdsOn);
        RunFrames(2);
        player->ClearInputOverride("test");
        RunFrames(2);
        EXPECT_EQ(map->IsFullscreen(), holdsOn);
    }
    // The second round left the map open with Tab held, so letting go has to close it.
    RunFrames(30);
    InputFeed::Key(KeyCode::Tab, false);
    RunFrames(2);
    EXPECT_FALSE(map->IsFullscreen());

    // In a fight it was refused, and stays so.
    player->CurrentRoom()->SetIsSealed();
    InputFeed::Key(KeyCode::Tab, true);
    RunFrames(30);
    // Tab is still down when the doors open, just as it was when the override ended above, but
    // here the map must not make up for it.
    player->CurrentRoom()->UnsealRoom(false);
    RunFrames(30);
    EXPECT_FALSE(map->IsFullscreen());
}

TEST_F(MinimapTest, ItFreesNobodyWhoRidesOrFalls) {
    while (player->CurrentInputState() == PlayerInputState::NoInput) RunFrames();  // he arrives
    // NoMovement is also what the open map itself sets, so closing must give back the state found
    // at opening and not simply AllInput.
    for (PlayerInputState state : {PlayerInputState::NoMovement, PlayerInputState::NoInput}) {
        player->SetCurrentInputState(state);
        map->ToggleMinimap(true, true);
        RunFrames(2);
        EXPECT_EQ(player->CurrentInputState(), state);
        map->ToggleMinimap(false);
        RunFrames(2);
        EXPECT_EQ(player->CurrentInputState(), state);
    }
}

TEST_F(MinimapTest, ThePadsButtonThatClosesItRollsNobody) {
    while (player->CurrentInputState() == PlayerInputState::NoInput) RunFrames();  // he arrives
    const Ref<InputDevice> pad = New<InputDevice>("Pad");
    InputManager::Attach(pad);
    map->ToggleMinimap(true, true);
    RunFrames(20);
    // The stick gives a roll its direction, and the button that closes the map stays down. Each of
    // the following frames is checked, so a roll that begins late is noticed too.
    pad->SetStick(InputStick::Left, {-1, 0});
    pad->SetControl(InputControlType::Action2, 1);
    RunFrames(2);
    EXPECT_FALSE(map->IsFullscreen());
    for (int i = 0; i < 20; ++i) {
        RunFrames();
        EXPECT_FALSE(player->IsRizovOriving());
    }
}

TEST_F(MinimapTest, WhatIsPressedOnItIsForgottenWithIt) {
    while (player->CurrentInputState() == PlayerInputState::NoInput) RunFrames();  // he arrives
    player->SetBlanks(2);
    map->ToggleMinimap(true, true);
    RunFrames(20);
    // Pressed and let go while the map is open. Were the press kept, it would cost a blank in the
    // 30 frames after closing.
    InputFeed::Key(KeyCode::Q, true);
    RunFrames(2);
    InputFeed::Key(KeyCode::Q, false);
    map->ToggleMinimap(false);
    RunFrames(30);
    EXPECT_EQ(player->Blanks(), 2);
}

TEST_F(MinimapTest, ItClosesWhenNobodyHoldsIt) {
    // The second argument keeps the map open without a key. With false, and no key held, it closes
    // by itself.
    map->ToggleMinimap(true, false);
    RunFrames(2);
    EXPECT_FALSE(map->IsFullscreen());
}

TEST_F(MinimapTest, ItGivesWayToATalk) {
    map->ToggleMinimap(true, true);
    RunFrames(2);
    EXPECT_TRUE(map->IsFullscreen());
    map->TemporarilyPreventMinimap.Hold(map);
    RunFrames(2);
    EXPECT_FALSE(map->IsFullscreen());
    // While it is held back, opening is refused at once: no frame runs before the check.
    map->ToggleMinimap(true, true);
    EXPECT_FALSE(map->IsFullscreen());
}

TEST_F(MinimapTest, ItFadesWhileTheDoorsAreShut) {
    EXPECT_FALSE(map->IsFaded());
    player->CurrentRoom()->SetIsSealed();
    RunFrames(2);
    EXPECT_TRUE(map->IsFaded());
    EXPECT_FALSE(map->CanBeOpened());
}

TEST_F(MinimapTest, TheLargeOneIsAtHandWhileSomebodySpeaks) {
    // Fading alone doesn't lock the map. Shut doors fade it and forbid opening, a text box only
    // fades it.
    TextBoxManager::ShowTextBox(player->transform()->Position(), player->transform(), -1, "Come in!", {});
    RunFrames(2);
    EXPECT_TRUE(map->IsFaded());
    EXPECT_TRUE(map->CanBeOpened());
}

TEST_F(MinimapTest, IconsStandInARowThatTheTeleporterJoins) {
    RoomHandler* room = FindObscuredRoom();
    ASSERT_TRUE(room);
    GameObject *first = AddIcon(room), *second = AddIcon(room);
    EXPECT_NEAR(PlaceOf(first, *room).x, -3, 0.2f);
    EXPECT_NEAR(PlaceOf(second, *room).x, 3, 0.2f);
    // Icons stand 6 cells apart around the centre: two at -3 and 3, three at -6, 0 and 6. The
    // teleporter goes to the end of the row, at 6, and not to the 3 that is passed here. When the
    // second icon leaves, two remain and the first is at -3 again.
    map->RegisterTeleportIcon(room, OrvikResources::Load("Minimap_Teleporter_Icon"),
                              room->GetCenterCell().ToVector2() + Vector2(3, 0));
    GameObject* teleporter = *map->RoomToTeleportMap().Find(room);
    EXPECT_NEAR(PlaceOf(teleporter, *room).x, 6, 0.2f);
    EXPECT_NEAR(PlaceOf(first, *room).x, -6, 0.2f);
    map->DeregisterRoomIcon(room, second);
    EXPECT_NEAR(PlaceOf(first, *room).x, -3, 0.2f);
}

TEST_F(MinimapTest, OnlyTeleportersThatWorkAreChosen) {
    GameObject* icon = OrvikResources::Load("Minimap_Teleporter_Icon");
    std::vector<RoomHandler*> rooms;
    for (RoomHandler* room : floor->rooms)
        if (!map->HasTeleporterIcon(room) && rooms.size() < 4) {
            map->RegisterTeleportIcon(room, icon, room->area->Center());
            rooms.push_back(room);
        }
    int index = 0;
    for (RoomHandler* room : floor->rooms) room->forceTeleportersActive = false;
    const auto& holders = map->roomsContainingTeleporters;
    // The list runs from the lowest to the highest, with 0.5 to spare: 3.4 may stand before 3.0,
    // but 3.6 may not.
    for (size_t i = 1; i < holders.size(); ++i)
        EXPECT_LE(map->RoomToTeleportMap().Find(holders[i - 1])->Get()->transform()->Position().y,
                  map->RoomToTeleportMap().Find(holders[i])->Get()->transform()->Position().y + 0.5f);
    // With all others no longer forced, the last one makes sure that there is something to find.
    // The search from index 0 must pass over those that don't work and leave index at the room it
    // returns.
    holders.back()->forceTeleportersActive = true;
    RoomHandler* next = map->NextSelectedTeleporter(index, 1);
    ASSERT_TRUE(next);
    EXPECT_TRUE(next->TeleportersActive());
    EXPECT_EQ(holders[index], next);
}

TEST_F(MinimapTest, ATapOnATeleporterTakesTheHeroThere) {
    RoomHandler* target = FindOtherTeleporter();
    ASSERT_TRUE(target);
    AIActor* lurker = AIActor::Spawn(OrvikResources::Load<AIActor>("Enemies/Wick"), target->area->Center(), target);
    // Put there after the room was emptied: an enemy that doesn't count for clearing it must not
    // bar the way.
    lurker->IgnoreForRoomClear = true;
    const auto placeOfTarget = [&] { return PlaceOfTeleporter(target); };
    OpenAt(target);

    // Where nothing is, nothing happens; a drag moves the map, here so that the teleporter is near its edge.
    const Vector2 before = placeOfTarget(), way(0.43f * static_cast<float>(Display::Width()), 30);
    InputFeed::MoveMouse(before);
    InputFeed::MouseButton(0, true);
    RunFrames(2);
    InputFeed::MoveMouse(before + way);
    RunFrames(2);
    InputFeed::MouseButton(0, false);
    RunFrames(2);
    EXPECT_TRUE(map->IsFullscreen());
    EXPECT_NEAR(placeOfTarget().x, before.x + way.x, 2);
    EXPECT_NEAR(placeOfTarget().y, before.y + way.y, 2);

    // A pad that lies there doesn't choose the middle of the map.
    InputManager::Attach(New<InputDevice>("Idle"));
    InputFeed::MoveMouse(placeOfTarget());
    RunFrames(3);
    const GameObject* icon = *map->RoomToTeleportMap().Find(target);
    EXPECT_TRUE(SpriteOutlineManager::HasOutline(icon->GetComponent<spkBaseSprite>()));
    // The mouse hasn't moved since it was pressed, so this is a tap. The frames leave time for the
    // map to close and for the hero to arrive.
    InputFeed::MouseButton(0, true);
    RunFrames(2);
    InputFeed::MouseButton(0, false);
    RunFrames(200);
    EXPECT_FALSE(map->IsFullscreen());
    EXPECT_EQ(player->CurrentRoom(), target);
}

// On a phone, a thumb that taps drifts by a millimetre.
TEST_F(MinimapTest, AThumbThatDriftsTapsATeleporterAsWell) {
    constexpr int kPhone = 405;
    Screen::SetDotsPerInch(kPhone);
    RoomHandler* target = FindOtherTeleporter();
    ASSERT_TRUE(target);
    OpenAt(target);
    // At 405 dots per inch, 60 pixels are about 3.8 millimetres and 15 about 0.9. The first is a
    // drag, after which the map must still be open for the second round; the second is a tap. The
    // place is asked for anew, because the drag has moved the map.
    for (const float way : {60.0f, 15.0f}) {
        EXPECT_TRUE(map->IsFullscreen());
        const Vector2 place = PlaceOfTeleporter(target);
        InputFeed::TouchDown(0, place);
        RunFrames(2);
        InputFeed::TouchMove(0, place + Vector2(way, 0));
        RunFrames(2);
        InputFeed::TouchUp(0);
        RunFrames(60);
    }
    RunFrames(140);
    EXPECT_FALSE(map->IsFullscreen());
    EXPECT_EQ(player->CurrentRoom(), target);
    // The density isn't part of the fixture, so it is put back for the tests that follow.
    Screen::SetDotsPerInch(0);
}

TEST_F(MinimapTest, PadsMoveItByEitherStickAndStepToWhatLiesThatWay) {
    for (RoomHandler* room : floor->rooms)
        if (!map->HasTeleporterIcon(room))
            map->RegisterTeleportIcon(room, OrvikResources::Load("Minimap_Teleporter_Icon"), room->area->Center());
    const auto placeOf = [this](RoomHandler* room) {
        return Vector2((*map->RoomToTeleportMap().Find(room))->transform()->Position());
    };
    RoomHandler *here = player->CurrentRoom(), *there = nullptr;
    for (RoomHandler* room : map->roomsContainingTeleporters) {
        const Vector2 way = placeOf(room) - placeOf(here);
        // Wanted is a room clearly above or below, not to the side: a way of (1, 3) will do, one
        // of (2.5, 3) won't. The hero's own room drops out, as its way is 0.
        if (std::abs(way.y) > 2.5f && std::abs(way.x) < std::abs(way.y) - 1) there = room;
    }
    ASSERT_TRUE(there);
    for (RoomHandler* room : floor->rooms) room->forceTeleportersActive = room == there;
    const bool isAbove = placeOf(there).y > placeOf(here).y;
    RoomHandler *high = isAbove ? there : here, *low = isAbove ? here : there;

    auto pad = New<InputDevice>("Pad");
    InputManager::Attach(pad);
    const auto press = [&](InputControlType control) {
        // Held for 15 frames and let go for 15, so that the next press is a new one and the camera
        // has arrived before anybody looks.
        for (const float value : {1.0f, 0.0f}) {
            pad->SetControl(control, value);
            RunFrames(15);
        }
    };
    press(InputControlType::Action2);
    map->ToggleMinimap(true, true);
    const auto view = [this] { return Vector2(map->cameraRef->transform()->Position()); };
    for (const InputStick stick : {InputStick::Left, InputStick::Right}) {
        const float before = view().y;
        pad->SetStick(stick, {0, 1});
        RunFrames(10);
        pad->SetStick(stick, {});
        EXPECT_GT(view().y, before + 0.5f);
    }
    // The view now lies 1 below the upper room and more than 1.5 above the lower one, so the step
    // down must go by direction and not by distance.
    map->PanToPosition(placeOf(high) - Vector2(0, 1));
    RunFrames(15);
    press(InputControlType::DPadDown);
    EXPECT_LT(Vector2::Distance(view(), placeOf(low)), 0.2f) << "though the other one is nearer";
    press(InputControlType::DPadUp);
    EXPECT_LT(Vector2::Distance(view(), placeOf(high)), 0.2f);

    for (RoomHandler* room : floor->rooms) room->forceTeleportersActive = true;
    std::set<std::pair<float, float>> seen;
    // As many steps as there are teleporters, all in one direction. Each must show a new place, so
    // the steps have to go round at the end; a place seen twice would leave the set too small.
    for (size_t i = 0; i < map->roomsContainingTeleporters.size(); ++i) {
        press(InputControlType::DPadUp);
        seen.emplace(view().x, view().y);
    }
    EXPECT_EQ(seen.size(), map->roomsContainingTeleporters.size()) << "none is left out";
}
