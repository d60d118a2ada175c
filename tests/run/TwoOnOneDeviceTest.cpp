/*
 * Sets two heroes into one level and checks that two people at one device can play a run together:
 * whose input is whose, what the screen and the camera show, how falls, teleports and deaths take
 * the partner along, and who keeps the run when one leaves. The fixture builds the level and the
 * second hero and leaves the game in the mode for two. Tests then feed input or call the game
 * directly and let frames pass before they look, since most effects take several frames. Their
 * frame counts are therefore part of what is checked.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/Vector2Extensions.h"
#include "core/shown/HeroNotice.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/input/TouchButtonControl.h"
#include "guikit/qvButton.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "input/DeviceOfSecond.h"
#include "input/InputManagerEx.h"
#include "input/KeptDevices.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "items/FlagItems.h"
#include "items/PassiveItem.h"
#include "items/PickupObject.h"
#include "items/active/PlayerItem.h"
#include "items/loot/CachedChestData.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/pickups/CarriedPickup.h"
#include "items/shops/BaseShopController.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "player/PlayerRevival.h"
#include "render/spkBaseSprite.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/KeysLesson.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunKeeper.h"
#include "run/SecondPlayer.h"
#include "run/WhoPlays.h"
#include "text/NoteDoer.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/spkTextMesh.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIItemController.h"
#include "ui/GameUIRoot.h"
#include "ui/UINotificationController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"
#include "view/camera/CameraController.h"
#include "world/carts/MineCartController.h"
#include "world/carts/PathMover.h"
#include "world/elevators/TeleporterController.h"
#include "world/elevators/WarpWingPortalController.h"
#include "world/quests/Bloodthirst.h"

namespace {
class TwoOnOneDeviceTest : public testing::Test {
protected:
    // The order matters: the level has to run a few frames before its primary player is asked for,
    // and the second hero needs his index before he is handed to the game. RefreshAllPlayers comes
    // last, once both are known.
    TwoOnOneDeviceTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        game = GameManager::Instance();
        first = game->PrimaryPlayer();
        game->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
        const Vector3 beside = first->transform()->Position() + Vector3(2, 0);
        second = GameObject::Instantiate(OrvikResources::Load("PlayerCoopCultist"), beside)
                     ->GetComponent<PlayerController>();
        second->PlayerIDX = 1;
        game->SetSecondaryPlayer(second);
        game->RefreshAllPlayers();
        RunFrames(5);
    }

    // The local reference ends here, and the manager's own keeps the pad alive. A test that
    // detaches a pad has to hold a Ref itself.
    static InputDevice* Attach(const char* name) {
        Ref<InputDevice> pad = New<InputDevice>(name);
        InputManager::Attach(pad);
        return pad;
    }

    // The body has to be set up again after the move, as the physics would otherwise go on from
    // the old place.
    static void Put(PlayerController* player, Vector2 place) {
        player->transform()->SetPosition(place);
        player->specRigidbody()->Reinitialize();
    }

    // The first player has played alone until then.
    void JoinAfter(const std::function<void()>& press) {
        // The press falls into the time alone, so its device counts as the first player's when the
        // devices are shared out again. What he didn't use is left for the second.
        game->SetCurrentGameType(GameManager::GameType::SINGLE_PLAYER);
        OrvikInput::ReassignAllControllers();
        RunFrames(2);
        press();
        game->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
        OrvikInput::ReassignAllControllers();
    }

    // "1", "2", "both" or "nobody".
    static std::string Moved() {
        // Asks each player's own input, not the hero, so a device is recognised even where the
        // hero can't walk.
        auto moves = [](int id) {
            return OrvikInput::GetInstanceForPlayer(id)->ActiveActions()->Move.Value() != Vector2();
        };
        RunFrames(2);
        return moves(0) ? moves(1) ? "both" : "1" : moves(1) ? "2" : "nobody";
    }
    // Besides telling who moved, this makes the pad the device used last. Several tests call it
    // just for that and ignore the answer. The two frames at the end let the stick come to rest
    // before the next question.
    static std::string MovedBy(InputDevice* pad) {
        pad->SetStick(InputStick::Left, {1, 0});
        std::string moved = Moved();
        pad->SetStick(InputStick::Left, {});
        RunFrames(2);
        return moved;
    }
    static std::string MovedByKeys() {
        InputFeed::Key(KeyCode::D, true);
        std::string moved = Moved();
        InputFeed::Key(KeyCode::D, false);
        RunFrames(2);
        return moved;
    }

    GameManager* game;
    PlayerController *first, *second;
};

// The device used before joining stays with the first player and the other one goes to the second.
// This holds for both ways round, and through a pad that is lost, replaced or joined by another.
TEST_F(TwoOnOneDeviceTest, EachDeviceMovesOneHero) {
    Ref<InputDevice> pad = Attach("One");
    JoinAfter([&] { MovedBy(pad); });
    EXPECT_EQ(MovedBy(pad), "1");
    EXPECT_EQ(MovedByKeys(), "2");
    JoinAfter(MovedByKeys);
    EXPECT_EQ(MovedBy(pad), "2");
    EXPECT_EQ(OrvikInput::GetInstanceForPlayer(0)->ActiveActions()->Device(), nullptr);  // its buttons are the other's
    EXPECT_EQ(MovedByKeys(), "1");

    // A pad goes silent, and comes back.
    EXPECT_FALSE(game->IsPaused());
    InputManager::Detach(pad);
    RunFrames(2);
    EXPECT_TRUE(game->IsPaused());
    // The pause belongs to the player with index 1, whose pad has gone.
    EXPECT_EQ(game->LastPausingPlayerID, 1);
    EXPECT_EQ(MovedByKeys(), "1");
    // A new device under another name: the second player gets it because he is the one without a
    // device.
    pad = Attach("One again");
    EXPECT_EQ(MovedBy(pad), "2");
    EXPECT_EQ(MovedByKeys(), "1");

    // With a second pad, the first player gets it and keeps the keys as well, so two devices now
    // move him.
    Ref<InputDevice> other = Attach("Two");
    EXPECT_EQ(MovedBy(pad), "2");
    EXPECT_EQ(MovedBy(other), "1");
    EXPECT_EQ(MovedByKeys(), "1");
    // The pad named here goes to the first player, which leaves the other pad to the second.
    OrvikInput::ReassignAllControllers(pad);
    EXPECT_EQ(MovedBy(pad), "1");
    EXPECT_EQ(MovedBy(other), "2");
}

TEST_F(TwoOnOneDeviceTest, WhoJoinsMayPickUpAnyDevice) {
    const Ref<InputDevice> pads[] = {Attach("One"), Attach("Two")};
    for (const size_t own : {0, 1}) {
        JoinAfter(MovedByKeys);
        // Await gets the device that the first player keeps, and null stands for the keys. The
        // next other device that is pressed becomes the second player's.
        DeviceOfSecond::Await(nullptr);
        RunFrames(2);
        // This press only claims the pad, so its result isn't looked at; the next one has to move
        // the second hero. The pad that nobody claimed moves nobody.
        MovedBy(pads[own]);
        EXPECT_EQ(MovedBy(pads[own]), "2");
        EXPECT_EQ(MovedBy(pads[1 - own]), "nobody");
        EXPECT_EQ(MovedByKeys(), "1");

        JoinAfter([&] { MovedBy(pads[own]); });
        DeviceOfSecond::Await(pads[own]);
        RunFrames(2);
        MovedByKeys();
        EXPECT_EQ(MovedByKeys(), "2");
        EXPECT_EQ(MovedBy(pads[own]), "1");
    }
}

TEST_F(TwoOnOneDeviceTest, APressBelongsToWhomTheDeviceBelongs) {
    Ref<InputDevice> pad = Attach("One"), wheel = New<InputDevice>("Wheel", InputDeviceKind::UnknownPad);
    InputManager::Attach(wheel);  // nobody can walk with it
    JoinAfter([&] { MovedBy(pad); });
    // The pad was used before joining, so index 0 has the pad and index 1 the keys and the mouse.
    const OrvikInput &padder = *OrvikInput::GetInstanceForPlayer(0), &typist = *OrvikInput::GetInstanceForPlayer(1);
    EXPECT_EQ(MovedByKeys(), "2");
    EXPECT_EQ(OrvikInput::PlayerAtScreen(), second);
    // Looks one frame after the press, while it is still new, then lets go so that the next device
    // starts from rest.
    auto hears = [&](const std::function<void(bool)>& press) {
        press(true);
        RunFrames();
        std::string who = std::string(padder.WasAdvanceDialoguePressed() ? "1" : "") +
                          (typist.WasAdvanceDialoguePressed() ? "2" : "");
        press(false);
        RunFrames(2);
        return who;
    };
    EXPECT_EQ(hears([](bool isDown) { InputFeed::Key(KeyCode::Return, isDown); }), "2");
    EXPECT_EQ(hears([](bool isDown) { InputFeed::MouseButton(0, isDown); }), "2");
    EXPECT_EQ(hears([&](bool isDown) { pad->SetControl(InputControlType::Action1, isDown); }), "1");
    InputFeed::Key(KeyCode::Key1, true);
    RunFrames();
    // Direct questions for a key go by owner too, not only the bound actions.
    EXPECT_FALSE(Presses::Of(*first).Has(KeyCode::Key1));
    EXPECT_TRUE(Presses::Of(*second).Has(KeyCode::Key1));
    OrvikInput::ResetBindingsToDefaults();
    EXPECT_EQ(MovedBy(pad), "1") << "each keeps his device";
}

TEST_F(TwoOnOneDeviceTest, DevicesMayGoAfterThePlayersWhenTheGameEnds) {
    Ref<InputDevice> pad = Attach("One");
    MovedBy(pad);
    // The player's input goes before the pad does, as may happen at the end of the program.
    // Keeping the controllers must then give an empty list instead of reaching for an instance
    // that is gone.
    OrvikInput::GetInstanceForPlayer(0)->gameObject()->Destroy();
    RunFrames(1);
    ASSERT_FALSE(OrvikInput::HasInstanceForPlayer(0));
    EXPECT_TRUE(OrvikInput::KeepControllers().empty());
}

TEST_F(TwoOnOneDeviceTest, WhoPlaysAloneAfterwardsHasAllDevices) {
    Ref<InputDevice> pad = Attach("One");
    for (const bool hadPad : {true, false}) {
        JoinAfter([&] { hadPad ? MovedBy(pad) : MovedByKeys(); });
        RunFrames(2);
        game->SetCurrentGameType(GameManager::GameType::SINGLE_PLAYER);
        RunFrames(2);
        // Alone again, both inputs hear each device, whichever of them was used before joining.
        EXPECT_EQ(MovedBy(pad), "both");  // there is no second one who would hear it
        EXPECT_EQ(MovedByKeys(), "both");
    }
    // Makes the pad the device in use, so that losing it pauses the game even though the keys are
    // still there.
    MovedBy(pad);
    EXPECT_FALSE(game->IsPaused());
    InputManager::Detach(pad);
    RunFrames(2);
    EXPECT_TRUE(game->IsPaused()) << "he would stand there in a fight";
}

TEST_F(TwoOnOneDeviceTest, WhoChoseToGoOnIsTheFirst) {
    Ref<InputDevice> pad = Attach("One");
    for (const bool hasPad : {true, false}) {
        game->SetCurrentGameType(GameManager::GameType::SINGLE_PLAYER);
        RunFrames(2);
        // Whatever is pressed in the menu before a kept run for two is loaded marks its user as
        // the first player; the other device falls to the second.
        hasPad ? MovedBy(pad) : MovedByKeys();
        Ref<MidGameSaveData> save = New<MidGameSaveData>();
        save->savedGameType = GameManager::GameType::COOP_2_PLAYER;
        save->playerOneData = New<MidGamePlayerData>();
        save->playerTwoData = New<MidGamePlayerData>();
        save->playerTwoData->CharacterIdentity = PlayableCharacters::CoopCultist;
        game->GeneratePlayersFromMidGameSave(save);
        RunFrames(2);
        save->LoadDataFromMidGameSave(first, second);
        EXPECT_EQ(MovedBy(pad), hasPad ? "1" : "2");
        EXPECT_EQ(MovedByKeys(), hasPad ? "2" : "1");
    }
}

TEST_F(TwoOnOneDeviceTest, EachGoesOnWithHisOwnDevice) {
    const Ref<InputDevice> pad = Attach("One");
    for (const bool hasFirstPad : {true, false}) {
        // One name for each player, by index. The loop swaps them, so that neither order can pass
        // by being the default.
        const std::array<std::string, 2> had{hasFirstPad ? "One" : KeptDevices::kKeys,
                                             hasFirstPad ? KeptDevices::kKeys : "One"};
        ASSERT_TRUE(KeptDevices::GiveBack(had));
        RunFrames(2);
        EXPECT_EQ(MovedBy(pad), hasFirstPad ? "1" : "2");
        EXPECT_EQ(MovedByKeys(), hasFirstPad ? "2" : "1");
        EXPECT_EQ(KeptDevices::Of(hasFirstPad ? 0 : 1), "One");

        // A device that is still off leaves its place open: the keys stay with the other player,
        // and the pad goes to its owner as soon as it appears.
        InputManager::Detach(pad);  // it is still off
        ASSERT_TRUE(KeptDevices::GiveBack(had));
        RunFrames(2);
        EXPECT_EQ(MovedByKeys(), hasFirstPad ? "2" : "1");
        InputManager::Attach(pad);
        RunFrames(2);
        EXPECT_EQ(MovedBy(pad), hasFirstPad ? "1" : "2");
        // Losing the pad has paused the game, and the next round needs it running.
        if (game->IsPaused()) game->Unpause();
    }
    EXPECT_FALSE(KeptDevices::GiveBack({"One", "One"})) << "nobody can tell them apart";
}

// Tries the four combinations of who goes first and who comes back first. Each return is a new
// device object, so only the name can lead it to its former hero.
TEST_F(TwoOnOneDeviceTest, PadsThatFellAsleepWakeWithTheirOwnHeroes) {
    using Names = std::array<const char*, 2>;
    std::map<std::string, Ref<InputDevice>> pads;
    for (const char* name : {"One", "Two"}) pads[name] = Attach(name);
    JoinAfter([&] { MovedBy(pads["One"]); });
    for (const Names asleep : {Names{"One", "Two"}, Names{"Two", "One"}})
        for (const Names awake : {Names{"One", "Two"}, Names{"Two", "One"}}) {
            for (const char* name : asleep) InputManager::Detach(pads[name]);
            RunFrames(2);
            for (const char* name : awake) {
                pads[name] = Attach(name);
                EXPECT_EQ(MovedBy(pads[name]), std::string(name) == "One" ? "1" : "2") << asleep[0] << awake[0];
            }
        }
}

TEST_F(TwoOnOneDeviceTest, ASparePadTakesNobodysKeysAway) {
    const Ref<InputDevice> own = Attach("One");
    JoinAfter([&] { MovedBy(own); });
    EXPECT_EQ(MovedByKeys(), "2");
    // The spare has the same name as the first player's pad, so the name alone can't tell them
    // apart. The second player must keep the keys while the pads come and go.
    const Ref<InputDevice> spare = Attach("One");
    EXPECT_EQ(MovedBy(own), "1");
    EXPECT_EQ(MovedByKeys(), "2");
    InputManager::Detach(own);
    RunFrames(2);
    EXPECT_EQ(MovedByKeys(), "2");
    InputManager::Attach(own);
    RunFrames(2);
    EXPECT_EQ(MovedByKeys(), "2");
    EXPECT_EQ(MovedBy(own), "1");
}

// The lesson is for the second player, who has the pad, while the presses come from the keys of
// the first. They must not turn his pages as long as he has the pad, but must once it is gone, or
// the game could no longer be paused.
TEST_F(TwoOnOneDeviceTest, WhosePadIsGoneKeepsNobodyAtHisLesson) {
    const Ref<InputDevice> pad = Attach("One");
    JoinAfter(MovedByKeys);
    game->StartRoutine(game, KeysLesson::Teach(second));
    const auto press = [] {
        InputFeed::Key(KeyCode::Return, true);
        RunFrames(2);
        InputFeed::Key(KeyCode::Return, false);
        RunFrames(60);  // he has to see the next page first
    };
    RunFrames(60);
    press();
    EXPECT_TRUE(KeysLesson::IsShown()) << "it is his";
    InputManager::Detach(pad);
    for (int page = 0; page < 5; ++page) press();
    EXPECT_FALSE(KeysLesson::IsShown());
    EXPECT_FALSE(game->PreventPausing());
}

TEST_F(TwoOnOneDeviceTest, TimeStandsStillInAPause) {
    GameStatsManager::netMode = 2;  // as for all who begin from the menu
    // The pause must bring the time scale to 0 in this mode as well, and ending it must lead back
    // to exactly 1.
    game->Pause();
    RunFrames(2);
    EXPECT_EQ(Time::TimeScale(), 0);
    game->Unpause();
    RunFrames(60);
    EXPECT_EQ(Time::TimeScale(), 1);
}

TEST_F(TwoOnOneDeviceTest, WhoFallsLeavesTheKeyAndIsntHealed) {
    auto* key = GameObject::Instantiate(OrvikResources::Load("Items/CellKey"))->GetComponent<PickupObject>();
    key->Pickup(second);
    RunFrames(3);
    ASSERT_EQ(second->additionalItems.size(), 1);
    second->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    // Healing comes in the same frame as the deadly blow, before he has become a ghost, and must
    // not undo his death.
    second->healthHaver()->ApplyHealing(1);
    EXPECT_TRUE(second->healthHaver()->IsDead());
    RunFrames(120);
    EXPECT_TRUE(second->IsGhost);
    EXPECT_TRUE(second->additionalItems.empty());
    // The key has to lie free in the level, as his partner may need it.
    EXPECT_FALSE(key->transform()->Parent());
    EXPECT_TRUE(PlaysOn(first));
    EXPECT_FALSE(PlaysOn(second));
}

// After the first death the partner still lives and the run can be saved; after the second there
// is nobody left to go on and no valid save may remain.
TEST_F(TwoOnOneDeviceTest, TheRunIsKeptForWhoeverLives) {
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->BeginNewSession(first);
    for (PlayerController* fallen : {first, second}) {
        fallen->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
        RunFrames(120);
        game->SaveMidGameData();
        EXPECT_EQ(GameManager::HasValidMidGameSave(), fallen == first);
    }
}

TEST_F(TwoOnOneDeviceTest, KeepersGreetTwoWhoComeInTogetherOnce) {
    // The other room shares the area of the real one. It is there only to be a different room that
    // a hero can be in.
    const Ref<RoomHandler> room = first->CurrentRoom(), before = New<RoomHandler>(room->area);
    GameObject* shop = GameObject::Instantiate(OrvikResources::Load("Props/CastleShop"), {24, 3, 3});
    shop->GetComponent<BaseShopController>()->ConfigureOnPlacement(room);
    RunFrames(3);
    // Waits for the box to open and gives its text, or an empty one without a box. The second
    // entry must leave the same words standing.
    const auto said = [&] {
        RunFrames(60);
        const auto* box = shop->GetComponentInChildren<TextBoxManager>();
        return box ? box->textMesh->text() : "";
    };
    second->ForceChangeRoom(before);
    room->Entered(first);
    const std::string greeting = said();
    EXPECT_NE(greeting, "");
    room->Entered(second);
    EXPECT_EQ(said(), greeting);
}

// One of them has made it stand still for all who stand.
TEST_F(TwoOnOneDeviceTest, NobodyIsKeptWhereTimeWaits) {
    // Gives the keys to the first player, so that the E below is his answer.
    JoinAfter(MovedByKeys);
    GameObject::Instantiate(OrvikResources::Load("Items/Sundial"))->GetComponent<PassiveItem>()->Pickup(second);
    RunFrames(60);
    // At a hundredth of the speed, 30 frames bring hardly any game time. The choice must therefore
    // appear and take an answer without waiting for game time.
    ASSERT_FLOAT_EQ(Time::TimeScale(), 0.01f);
    GameUIRoot* hud = GameUIRoot::Instance();
    int answer = -1;
    ASSERT_TRUE(hud->DisplayPlayerConversationOptions(first, {"Yes", "No"}));
    RunFrames(30);
    InputFeed::Key(KeyCode::E, true);
    RunFrames(2);
    EXPECT_TRUE(hud->GetPlayerConversationResponse(answer));

    // Whoever is held by the game can't walk to set time going again, so it has to run at full
    // speed for him.
    first->SetInputOverride("a chest opens");
    RunFrames(3);
    EXPECT_FLOAT_EQ(Time::TimeScale(), 1);
}

TEST_F(TwoOnOneDeviceTest, AThiefIsSentAwayWhoeverWaitsOutside) {
    const Ref<RoomHandler> room = first->CurrentRoom(), outside = New<RoomHandler>(room->area);
    // Columns 0 to 5 become another room. The first hero at x 3 is then outside and the second at
    // x 12 is in the shop.
    for (const auto& column : std::span(game->Dungeon()->data->cellData).first(6))
        for (const Ref<CellData>& cell : column) cell->parentRoom = outside;
    auto* shop = GameObject::Instantiate(OrvikResources::Load("Props/CastleShop"), {24, 3, 3})
                     ->GetComponent<BaseShopController>();
    shop->ConfigureOnPlacement(room);
    Put(first, {3, 5});
    Put(second, {12, 5});
    RunFrames(5);
    ASSERT_NE(first->CurrentRoom(), second->CurrentRoom());
    shop->NotifyStealFailed();
    const float before = second->CenterPosition().x;
    RunFrames(400);
    // The one inside has to be moved away, although it is the second player and the first stands
    // outside.
    EXPECT_NE(second->CenterPosition().x, before);
}

TEST_F(TwoOnOneDeviceTest, BothSpendFromOnePurse) {
    first->carriedConsumables.SetCurrency(20);
    // The second reads the 20 that were set through the first and takes 15 away, so the first has
    // 5 left. The other count is shared in the same way.
    second->carriedConsumables.SetCurrency(second->carriedConsumables.Currency() - 15);
    second->carriedConsumables.SetDuzEvudirs(3);
    EXPECT_EQ(first->carriedConsumables.Currency(), 5);
    EXPECT_EQ(first->carriedConsumables.DuzEvudirs(), 3);
}

TEST_F(TwoOnOneDeviceTest, EachHasHisItemOnTheScreenWhileHeCanUseIt) {
    GameUIRoot* hud = GameUIRoot::Instance();
    hud->ConvertCoreUIToCoopMode();
    for (PlayerController* player : {first, second}) {
        LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(1114)->gameObject(), player);
        LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(1001)->gameObject(), player);
    }
    // One letter for each item controller, "i" if both its panel and its box can be seen. The
    // second place is that of the second player, as hiding his part gives "i-".
    auto shown = [&] {
        RunFrames(60);
        std::string result;
        for (const auto& items : hud->itemControllers)
            result += items->GetComponent<qvPanel>()->IsVisible() && items->ItemBoxSprite->IsVisible() ? 'i' : '-';
        return result;
    };
    EXPECT_EQ(shown(), "ii");
    hud->DisableCoopPlayerUI(second);
    EXPECT_EQ(shown(), "i-");
    hud->ReenableCoopPlayerUI(second);
    EXPECT_EQ(shown(), "ii");

    hud->TriggerRedorEduzGunSelect(second);
    // While a gun is being chosen both boxes are hidden, and a pause opened on top must not bring
    // them back. Both return once the pause ends.
    EXPECT_EQ(shown(), "--");
    game->Pause();
    EXPECT_EQ(shown(), "--");
    game->Unpause();
    EXPECT_EQ(shown(), "ii");
}

// From the lower left corner of the screen, in pixels.
Rect PlaceOf(qvControl& control) {
    // The rectangle counts from the top, so y is turned round: on a screen 1080 high, one that
    // starts at 100 and is 50 high ends at 150 and gets y 930.
    const Rect place = control.GetScreenRect();
    return {place.x, static_cast<float>(Display::Height()) - place.YMax(), place.width, place.height};
}
Rect PlaceOf(const TouchControl& control) {
    // The camera gives shares of the screen from 0 to 1; multiplied by its size they become
    // pixels, comparable with the other form.
    const Vector2 screen(static_cast<float>(Display::Width()), static_cast<float>(Display::Height()));
    const Camera& camera = *InputManagerEx::Instance()->TouchCamera;
    const Rect place = control.WorldRect();
    return Rect::FromMinMax(Vector2(camera.WorldToViewport(place.Min())) * screen,
                            Vector2(camera.WorldToViewport(place.Max())) * screen);
}

TEST_F(TwoOnOneDeviceTest, TheSecondMakesRoomForTheButtonsOfFingers) {
    GameUIRoot* hud = GameUIRoot::Instance();
    hud->ConvertCoreUIToCoopMode();
    hud->ToggleLowerPanels(true);
    hud->UpdatePlayerHealthUI(second, second->healthHaver());
    RunFrames(3);
    auto places = [&] {
        std::vector<Rect> found;
        for (qvControl* shown : std::initializer_list<qvControl*>{
                 hud->heartControllers[1]->extantHearts.front(), hud->heartControllers[1]->extantHearts.back(),
                 hud->ammoControllers[0]->GunBoxSprite, hud->ammoControllers[1]->GunBoxSprite,
                 hud->itemControllers[0]->ItemBoxSprite, hud->itemControllers[1]->ItemBoxSprite})
            found.push_back(PlaceOf(*shown));
        return found;
    };
    // The places before touch controls exist, kept to check that the display goes back to them.
    const std::vector<Rect> usual = places();

    GameObject::Instantiate(OrvikResources::Load("Touch/TouchControls"));
    RunFrames(3);
    ASSERT_TRUE(AimDevice::UsesFingers());
    std::vector<Rect> all = places();
    all.erase(all.begin());  // beside the last heart
    const InputManagerEx& controls = *InputManagerEx::Instance();
    for (const TouchControl* button : std::initializer_list<const TouchControl*>{
             controls.PauseBtn, controls.RightRollBtnControl, controls.BlankBtnControl, controls.ReloadBtnControl})
        all.push_back(PlaceOf(*button));
    // Compares each pair once. A shared spot would put a heart, a gun or an item under a button.
    for (size_t i = 0; i < all.size(); ++i)
        for (size_t other = 0; other < i; ++other) EXPECT_FALSE(all[i].Overlaps(all[other])) << i << " and " << other;

    // Keys end the use of fingers, so there is no need for the extra room; a corner may be off by
    // less than a pixel.
    MovedByKeys();  // which the first player has now
    ASSERT_FALSE(AimDevice::UsesFingers());
    RunFrames(3);
    const std::vector<Rect> after = places();
    for (size_t i = 0; i < usual.size(); ++i) EXPECT_LT((after[i].Min() - usual[i].Min()).Magnitude(), 1) << i;
}

// Here the touch controls come before the display for two is set up, the other way round from the
// test above. Both gun boxes must still end up inside the height of the screen.
TEST_F(TwoOnOneDeviceTest, ShowsBothGunsToFingersThatWereThereBefore) {
    GameObject::Instantiate(OrvikResources::Load("Touch/TouchControls"));
    RunFrames(3);
    GameUIRoot* hud = GameUIRoot::Instance();
    hud->ConvertCoreUIToCoopMode();
    hud->ToggleLowerPanels(true);
    RunFrames(5);
    ASSERT_TRUE(AimDevice::UsesFingers());
    for (const auto& guns : hud->ammoControllers) {
        const Rect place = PlaceOf(*guns->GunBoxSprite);
        EXPECT_GE(place.y, 0);
        EXPECT_LE(place.YMax(), Display::Height());
    }
}

TEST_F(TwoOnOneDeviceTest, AGhostHasAHintInPlaceOfHisGuns) {
    GameUIRoot* hud = GameUIRoot::Instance();
    hud->ConvertCoreUIToCoopMode();
    // Gives whether the gun panel and whether the hint can be seen. The gun controllers run
    // against the other lists: index 0 is the second player's and index 1 the first's.
    auto shown = [&](size_t guns, const char* hint) {
        RunFrames(2);
        return std::pair(hud->ammoControllers[guns]->GetComponent<qvPanel>()->IsVisible(),
                         hud->transform()->Find(hint)->GetComponent<qvControl>()->IsVisible());
    };
    hud->ToggleLowerPanels(true);
    EXPECT_EQ(shown(0, "Second Ghost Hint"), std::pair(true, false));
    second->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(5);
    hud->ToggleLowerPanels(true);  // as at the end of a boss's card
    RunFrames(240);
    ASSERT_TRUE(second->IsGhost);
    // The panel was switched on again while he was dying, so it must not bring back the guns of a
    // ghost.
    EXPECT_FALSE(hud->ammoControllers[0]->GunBoxSprite->IsVisible());
    EXPECT_TRUE(shown(0, "Second Ghost Hint").second);
    EXPECT_EQ(shown(1, "Ghost Hint"), std::pair(true, false));
    GameManager::IsCoopPast = true;  // where nobody comes back
    EXPECT_FALSE(shown(0, "Second Ghost Hint").second);
    GameManager::IsCoopPast = false;
    // Hiding the display for another reason has to take the hint along.
    hud->HideCoreUI("map");
    EXPECT_FALSE(shown(0, "Second Ghost Hint").second);
}

TEST_F(TwoOnOneDeviceTest, WhoDiesWhileHeChoosesAGunChoosesNoMore) {
    GameUIRoot* hud = GameUIRoot::Instance();
    hud->ConvertCoreUIToCoopMode();
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(1001)->gameObject(), second);
    RunFrames(30);
    // Choosing a gun changes the flow of time and unfolds sprites for this player. His death must
    // undo both, or the partner would play on at the wrong speed.
    hud->TriggerRedorEduzGunSelect(second);
    RunFrames(30);
    ASSERT_TRUE(hud->GetSpriteForUnfoldedGun(1, 0));
    second->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(120);
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_FALSE(hud->GetSpriteForUnfoldedGun(1, 0));
}

TEST_F(TwoOnOneDeviceTest, WhoIsLeftBehindIsFetchedIntoThePicture) {
    const CameraController* camera = game->MainCameraController();
    auto isInPicture = [&](const PlayerController* player) { return camera->PointIsVisible(player->CenterPosition()); };
    // 40 units beyond the right edge of the picture, too far to be seen by chance.
    Put(second, camera->MaxVisiblePoint() + Vector2(40, 0));
    RunFrames(30);
    EXPECT_FALSE(isInPicture(second));  // he may still come by himself
    RunFrames(60);
    EXPECT_TRUE(isInPicture(second));
    second->IsGhost = true;
    Put(second, camera->MaxVisiblePoint() + Vector2(40, 0));
    RunFrames(3);
    EXPECT_TRUE(camera->PointIsVisible(second->CenterPosition(), 0.05f));  // a ghost isn't waited for
    second->IsGhost = false;

    // The picture goes along with whoever can't come.
    auto seeBoth = [&] {
        Put(first, {8, 5});
        Put(second, first->CenterPosition() + Vector2(60, 0));
        RunFrames(240);
        EXPECT_GT(second->CenterPosition().x, 60);
        EXPECT_TRUE(isInPicture(first));
        EXPECT_TRUE(isInPicture(second));
    };
    second->SetInputOverride("a fight");
    seeBoth();
    second->ClearInputOverride("a fight");
    second->currentMineCart = GameObject::Create("Cart")->AddComponent<MineCartController>();
    // The cart is only there to be ridden; switched off, it doesn't move him by itself.
    second->currentMineCart->SetEnabled(false);
    seeBoth();
}

TEST_F(TwoOnOneDeviceTest, NobodyIsFetchedOverAPit) {
    // The floor from column 8 on becomes a pit. The second hero stands at 3 and the first flies to
    // 42, so fetching the second there would drop him.
    for (const auto& column : std::span(game->Dungeon()->data->cellData).subspan(8))
        for (const Ref<CellData>& cell : column)
            if (cell && cell->type == CellType::FLOOR) cell->type = CellType::PIT;
    Put(second, {3, 5});
    first->SetIsFlying(true, "wings");
    Put(first, {42, 5});
    RunFrames(90);
    EXPECT_FALSE(second->IsFalling());
    EXPECT_LT(first->CenterPosition().x, 8);  // he comes back instead
}

TEST_F(TwoOnOneDeviceTest, WhoRidesOrFallsComesAlongOnATeleport) {
    GameObject* cart = GameObject::Instantiate(OrvikResources::Load("Props/MineCart"));
    auto* mover = cart->GetComponent<PathMover>();
    // A track of 8 units, from x 24 to 32. The target at 40 lies beyond its end, so the cart can't
    // have carried him there.
    mover->Path = New<SerializedPath>(IntVector2(24, 4));
    mover->Path->AddPosition({32, 4});
    mover->RoomHandler = game->Dungeon()->data->Entrance;
    RunFrames(5);
    cart->GetComponent<MineCartController>()->Interact(second);
    RunFrames(60);
    ASSERT_TRUE(second->IsInMinecart());
    first->TeleportToPoint({40, 5}, true);
    RunFrames(150);
    EXPECT_NEAR(second->CenterPosition().x, 40, 2);

    // The teleport comes five frames into the fall, and the fall must not take him back to where
    // it began.
    second->ForceFall();
    RunFrames(5);
    first->TeleportToPoint({10, 5}, true);
    RunFrames(240);
    EXPECT_NEAR(second->CenterPosition().x, 10, 2);
}

TEST_F(TwoOnOneDeviceTest, NobodyIsFetchedIntoFurniture) {
    const Vector2 farAway = game->MainCameraController()->MaxVisiblePoint() + Vector2(40, 0);
    // Leaves the second hero far outside the picture and gives the place he is fetched to.
    const auto fetch = [&] {
        Put(second, farAway);
        RunFrames(90);
        return Vector2(second->transform()->Position());
    };
    // The first fetch finds the place and a stall is put on it. The second must then choose
    // another that is free.
    GameObject::Instantiate(OrvikResources::Load("Props/Stall"), fetch());
    RunFrames(2);
    EXPECT_TRUE(second->IsValidPlayerPosition(fetch()));
    GameObject::Instantiate(OrvikResources::Load("Props/Stall"), first->FindPlaceBeside(first->CurrentRoom()));
    RunFrames(2);
    const Vector2 taken = first->FindPlaceBeside(first->CurrentRoom());
    EXPECT_TRUE(first->IsValidPlayerPosition(taken));
    GameObject::Instantiate(OrvikResources::Load("Props/Stall"), taken);
    RunFrames(2);
    EXPECT_FALSE(first->IsValidPlayerPosition(taken));
    // FindPlaceAt starts from a spot that is now taken and has to give a free one instead.
    EXPECT_TRUE(first->IsValidPlayerPosition(first->FindPlaceAt(taken)));
}

TEST_F(TwoOnOneDeviceTest, WhoIsFetchedIntoAFightIsSeenThere) {
    const Ref<RoomHandler> fight = first->CurrentRoom(), before = New<RoomHandler>(fight->area);
    // The first six columns become the room before the fight. The first hero is put there while
    // the second is already inside.
    for (const auto& column : std::span(game->Dungeon()->data->cellData).first(6))
        for (const Ref<CellData>& cell : column) cell->parentRoom = before;
    GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), Vector3(40, 3))
        ->GetComponent<AIActor>()
        ->ConfigureOnPlacement(fight);
    fight->SetIsSealed();
    Put(first, {3, 5});
    RunFrames(75);
    const float aside = std::abs(first->CenterPosition().x - second->CenterPosition().x);
    // He is placed beside his partner: more than half a unit away, so neither covers the other,
    // and less than three.
    EXPECT_TRUE(aside > 0.5f && aside < 3) << aside;

    Put(first, {3, 5});
    RunFrames(3);
    // The partner becomes a ghost before the 75 frames of fetching are over. Nobody alive is
    // inside then, so the room has to open or the fight could never be joined.
    second->IsGhost = true;
    second->healthHaver()->ForceSetCurrentHealth(0);
    RunFrames(150);
    EXPECT_FALSE(fight->IsSealed()) << "he fell before his partner was fetched, who never gets in";
}

// Whoever falls after the other one, or while the picture fades, doesn't bring both there once more.
TEST_F(TwoOnOneDeviceTest, PitsLeadBothToTheNextRoomAtOnce) {
    // Counts how often the room is told of an arrival by pit.
    struct Watcher : Object {
        void WatchArrival() { ++arrivals; }
        int arrivals = 0;
    };
    constexpr int kFall = 170;
    const auto watcher = New<Watcher>();
    RoomHandler* room = first->CurrentRoom();
    // The room leads to itself, so each round begins where the last one ended.
    room->TargetPitfallRoom = room;
    room->OnTargetPitfallRoom.Add<&Watcher::WatchArrival>(watcher.Get());
    // The second falls at the same moment, during the first fall, or 25 frames before its end.
    for (const int later : {0, 60, 145}) {
        watcher->arrivals = 0;
        first->ForceFall();
        RunFrames(later);
        second->ForceFall();
        // The waits add up to 170 frames from the first fall, whenever the second began. Another
        // 170 follow so that a second arrival would have time to be counted.
        RunFrames(kFall - later);
        EXPECT_TRUE(first->AcceptingAnyInput() && second->AcceptingAnyInput()) << later;
        RunFrames(kFall);
        EXPECT_EQ(watcher->arrivals, 1) << later;
    }
}

TEST_F(TwoOnOneDeviceTest, AfterAFightThePictureLeavesNobodyOutWhoStands) {
    const CameraController* camera = game->MainCameraController();
    first->SetInputOverride("a fight");
    Put(second, first->CenterPosition() + Vector2(26, 0));
    RunFrames(60);
    first->ClearInputOverride("a fight");
    RunFrames(90);
    // He may not be pulled closer: the camera has to take both in where they stand.
    EXPECT_GT(second->CenterPosition().x, first->CenterPosition().x + 25);
    EXPECT_TRUE(camera->PointIsVisible(first->CenterPosition()));
    EXPECT_TRUE(camera->PointIsVisible(second->CenterPosition()));
}

TEST_F(TwoOnOneDeviceTest, WhoTalksTakesThePictureFromNobody) {
    auto* mole = GameObject::Instantiate(OrvikResources::Load("Props/Mole"), first->transform()->Position())
                     ->GetComponentInChildren<TalkDoerLite>();
    RunFrames(5);
    // The talk takes the first hero's input, so he can't walk towards his partner. The picture
    // must then hold both.
    mole->Interact(first);
    RunFrames(30);
    ASSERT_FALSE(first->AcceptingAnyInput());
    Put(second, first->CenterPosition() + Vector2(20, 0));
    RunFrames(90);
    for (const PlayerController* player : {first, second})
        EXPECT_TRUE(game->MainCameraController()->PointIsVisible(player->CenterPosition())) << player->Name();
}

TEST_F(TwoOnOneDeviceTest, ATalkEndsWithWhoeverPartsDuringIt) {
    auto* mole = GameObject::Instantiate(OrvikResources::Load("Props/Mole"), first->transform()->Position())
                     ->GetComponentInChildren<TalkDoerLite>();
    RunFrames(5);
    mole->Interact(second);
    RunFrames(30);
    ASSERT_TRUE(mole->HasPlayerLocked());
    // The speaker is released although the one he talked to has gone, and after a while the first
    // hero can begin a talk of his own.
    game->ClearSecondaryPlayer();
    RunFrames(30);
    EXPECT_FALSE(mole->HasPlayerLocked());
    RunFrames(120);
    mole->Interact(first);
    RunFrames(30);
    EXPECT_TRUE(first->IsTalking);
}

TEST_F(TwoOnOneDeviceTest, WhoStandsHoldsNobodyAtTheEdgeOfThePicture) {
    Attach("First");
    InputDevice* pad = Attach("Second");
    OrvikInput::ReassignAllControllers();
    Put(first, {3, 5});
    Put(second, {23, 5});
    // The second walks right from x 23 while the first stands at 3. The edge of the picture must
    // not stop him.
    pad->SetStick(InputStick::Left, {1, 0});
    RunFrames(90);
    EXPECT_GT(second->CenterPosition().x, 30);
}

TEST_F(TwoOnOneDeviceTest, APortalSendsNobodyBackWhenOneOfThemWalksOn) {
    const auto place = [](Vector2 point) {
        GameObject* portal = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/WarpWing_Portal"), point);
        return portal->GetComponent<WarpWingPortalController>();
    };
    WarpWingPortalController *here = place({14, 5}), *there = place({40, 5});
    here->pairedPortal = there;
    there->pairedPortal = here;
    RunFrames(5);
    // The portal at 14 takes both to its partner at 40.
    first->WarpToPoint({13.5f, 5});
    RunFrames(240);
    // They leave one after the other. When the first walks on, the one still standing in the
    // portal must not be sent back, so both end 2 units beyond 40.
    for (PlayerController* player : {first, second}) {
        player->ForceMoveToPoint(player->CenterPosition() + Vector2(2, 0), 0, 0.5f);
        RunFrames(120);
    }
    for (const PlayerController* player : {first, second}) EXPECT_NEAR(player->CenterPosition().x, 42, 1);
}

TEST_F(TwoOnOneDeviceTest, WhoStaysOnAPadBarsNobodysWayBack) {
    RoomHandler* room = game->Dungeon()->data->Entrance;
    auto* pad = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/Teleporter_Tombrel_01"), Vector3(30, 3))
                    ->GetComponent<TeleporterController>();
    pad->ConfigureOnPlacement(room);
    for (PlayerController* player : {first, second}) player->ForceChangeRoom(room);
    RunFrames(60);
    for (PlayerController* player : {first, second}) player->AttemptTeleportToRoom(room);
    RunFrames(150);
    const Vector2 onPad = first->transform()->Position();
    // Right after arriving, the pad reports them as far away although they stand on it, so that it
    // doesn't offer the way back at once.
    EXPECT_GT(pad->GetDistanceToPoint(first->CenterPosition()), 1) << "just arrived";
    // The first steps off and on again while the second stays. That has to be enough for the pad
    // to work for him.
    for (const Vector2 place : {onPad + Vector2(5, 0), onPad}) {
        Put(first, place);
        RunFrames(5);
    }
    EXPECT_LT(pad->GetDistanceToPoint(first->CenterPosition()), 1);
}

TEST_F(TwoOnOneDeviceTest, ThePictureGoesToTheSurvivorAtOnce) {
    const CameraController* camera = game->MainCameraController();
    auto wayTo = [&](const PlayerController* player) {
        return std::abs(player->CenterPosition().x - camera->transform()->Position().x);
    };
    Put(second, first->CenterPosition() + Vector2(25, 0));
    RunFrames(60);
    ASSERT_GT(wayTo(second), 5);
    first->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(40);
    // He is still dying, not yet a ghost, and the camera must already be with the survivor.
    EXPECT_FALSE(first->IsGhost);
    EXPECT_LT(wayTo(second), 2);
}

TEST_F(TwoOnOneDeviceTest, ThePictureBeginsWhereTheyArrive) {
    CameraController* camera = game->MainCameraController();
    auto arrive = [&](Vector2 way) {
        for (PlayerController* player : {first, second}) Put(player, player->CenterPosition() + way);
        RunFrames(1);
    };
    // The distance from the camera to the middle between the two heroes.
    auto wayToThem = [&] {
        const Vector2 middle = (first->CenterPosition() + second->CenterPosition()) / 2;
        return (middle - Vector2(camera->transform()->Position())).Magnitude();
    };
    // During loading they are moved 15 units. One frame after it ends the camera must be there,
    // without travelling the distance in sight of the players.
    game->SetIsLoadingLevel(true);
    arrive({15, 0});
    game->SetIsLoadingLevel(false);
    RunFrames(1);
    EXPECT_LT(wayToThem(), 2);

    camera->SetManualControl(camera, true, false);  // as by a teleporter
    arrive({-15, 0});
    camera->SetManualControl(camera, false, false);
    RunFrames(1);
    EXPECT_LT(wayToThem(), 2);
}

// While nobody fights, the first player counts. A sealed room means a fight, so the second takes
// over until the first player's room is sealed as well.
TEST_F(TwoOnOneDeviceTest, ThePictureShowsTheRoomOfWhoeverFights) {
    const Ref<RoomHandler> next = New<RoomHandler>(first->CurrentRoom()->area);
    second->ForceChangeRoom(next);
    EXPECT_EQ(PlayerInAction(), first);
    next->SetIsSealed();
    EXPECT_EQ(PlayerInAction(), second);
    first->CurrentRoom()->SetIsSealed();
    EXPECT_EQ(PlayerInAction(), first);
}

TEST_F(TwoOnOneDeviceTest, ALetterStaysOpenUntilItsReaderLeaves) {
    const Vector2 place = first->CenterPosition();
    auto* letter = GameObject::Instantiate(OrvikResources::Load("RatLetter"), place)->GetComponent<NoteDoer>();
    letter->stringKey = "#PORTRAIT_FALLEN";
    first->CurrentRoom()->RegisterInteractable(letter);
    Put(second, first->transform()->Position());
    RunFrames(5);
    const Ref<Transform> text = letter->textboxSpawnPoint;
    letter->Interact(first);
    RunFrames(5);
    // The second goes first, and the check at the start of the next round shows that the box
    // stayed open. Only then does the reader leave, and the letter is gone with him.
    for (PlayerController* leaving : {second, first}) {
        ASSERT_TRUE(TextBoxManager::HasTextBox(text));
        Put(leaving, place + Vector2(6, 0));
        RunFrames(60);
    }
    EXPECT_TRUE(FindAll<NoteDoer>().empty());
}
}  // namespace

// --- What counts for the first one counts for the second ---

TEST_F(TwoOnOneDeviceTest, OneWhoPartsLeavesTheRunToTheOtherOne) {
    // The chance and the money are set on the one who leaves, so finding them with the other shows
    // that they were handed over.
    first->AdditionalChestSpawnChance = 0.4f;
    first->carriedConsumables.SetCurrency(50);
    auto* eye = GameObject::Instantiate(OrvikResources::Load("Items/StoneEye"))->GetComponent<CarriedPickup>();
    eye->Pickup(first);
    // From here on the second hero is the primary player, and the test no longer touches the one
    // who left.
    SecondPlayer::GoHome(first);
    RunFrames(2);
    ASSERT_TRUE(FindFirst<CarriedPickup>()) << "a way may need it";
    EXPECT_FALSE(FindFirst<CarriedPickup>()->PickedUp());
    EXPECT_EQ(game->PrimaryPlayer(), second) << "he goes on as who he was";
    EXPECT_TRUE(second->IsPrimaryPlayer());
    EXPECT_FLOAT_EQ(second->AdditionalChestSpawnChance, 0.4f);
    EXPECT_EQ(second->carriedConsumables.Currency(), 50);
    EXPECT_FALSE(game->SecondaryPlayer());
}

// Whoever goes on comes there with his partner's things once more, until it is made.
TEST_F(TwoOnOneDeviceTest, TheFloorStaysThatOfBothWhenTheyPart) {
    constexpr int kClover = 289;
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->BeginNewSession(first);
    first->gameObject()->AddComponent<Bloodthirst>();
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kClover)->gameObject(), second);
    // The keeper has to see the arrival of both, with the clover and the Bloodthirst, before one
    // of them leaves.
    FloorArrival::Begin("");
    game->Dungeon()->gameObject()->AddComponent<RunKeeper>();
    RunFrames(2);
    SecondPlayer::GoHome(first);
    RunFrames(2);
    // Goes through a copy of the list, as removing an item changes the list itself.
    for (const Ref<PassiveItem>& item : std::vector(second->passiveItems)) second->RemovePassiveItem(item);
    Ref<MidGameSaveData> save = New<MidGameSaveData>(second, nullptr, game->GetTileSetId(), "");
    const auto hasClover = [] { return PassiveItem::IsFlagSetAtAll(ClassInfoOf<SevenLeafCloverItem>); };
    ASSERT_FALSE(hasClover());
    // The floor depends on what both had when they came, so the things return while it is made.
    // Loading the hero's own data afterwards takes them away again.
    save->LoadOnArrival(second, nullptr);
    EXPECT_TRUE(hasClover());
    EXPECT_TRUE(second->GetComponent<Bloodthirst>());
    save->LoadDataFromMidGameSave(second, nullptr);
    RunFrames(2);
    EXPECT_FALSE(hasClover());
    EXPECT_FALSE(second->GetComponent<Bloodthirst>()) << "he never paid for it";
}

TEST_F(TwoOnOneDeviceTest, TheBannerShowsWhoHasFoundIt) {
    auto* dial = GameObject::Instantiate(OrvikResources::Load("Items/Sundial"))->GetComponent<PassiveItem>();
    dial->Pickup(second);
    UINotificationController* banner = GameUIRoot::Instance()->notificationController;
    banner->DoNotification(dial->encounterTrackable());
    RunFrames(60);
    // The sundial was picked up by the second hero, so his sprite has to be shown and the first
    // one's hidden.
    EXPECT_TRUE(banner->Panel()->Find<qvSprite>("Second Finder")->GetIsVisibleRaw());
    EXPECT_FALSE(banner->Panel()->Find<qvSprite>("First Finder")->GetIsVisibleRaw());
}

TEST_F(TwoOnOneDeviceTest, WhoeverPartsIsAskedWhoGoesOn) {
    game->Pause();
    RunFrames(2);
    MenuPages::PauseMenu()->PartWaysButton->DoClick();
    qvPanel* question = GameUIRoot::Instance()->AreYouSurePanel;
    // "Yes" lets the first hero go on and the other button the second. The test presses the
    // latter.
    EXPECT_EQ(question->Find<qvButton>("YesButton")->Text(), HeroNotice::Text("#AYS_GOESON", *first));
    auto* more = question->Find<qvLabel>("SecondaryLabel");
    auto* answer = question->Find<qvButton>("OtherButton");
    // The answer begins at or below the lower edge of the text, so neither covers the other.
    EXPECT_GE(answer->RelativePosition().y, more->RelativePosition().y + more->Height()) << "all can be read";
    answer->DoClick();
    RunFrames(2);
    EXPECT_EQ(game->PrimaryPlayer(), second);
    EXPECT_FALSE(game->SecondaryPlayer());
}

TEST_F(TwoOnOneDeviceTest, WhoeverIsLeftTheRunAsAGhostComesBackToLife) {
    for (const char* hero : {"PlayerCoopCultist", "PlayerRobot"}) {
        PlayerController* ghost = SecondPlayer::Become(hero, first->transform()->Position() + Vector3(2, 0));
        game->RefreshAllPlayers();
        RunFrames(5);
        // Both armour and health go to 0, so that no hero of the two has anything left to live on.
        ghost->healthHaver()->SetArmor(0);
        ghost->healthHaver()->ForceSetCurrentHealth(0);
        ghost->IsGhost = true;
        SecondPlayer::GoHome(game->GetOtherPlayer(ghost));
        EXPECT_TRUE(PlaysOn(game->PrimaryPlayer())) << hero;
        // The next round needs the mode for two again, with the hero just revived as the one who
        // will leave.
        game->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
        first = ghost;
    }
}

TEST_F(TwoOnOneDeviceTest, ASpareSelfWaitsForThePartnerAlsoWhenTheRunIsLeft) {
    constexpr int kSpareSelf = 1225;
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->BeginNewSession(first);
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kSpareSelf)->gameObject(), second);
    second->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(245);
    ASSERT_TRUE(second->IsGhost && PlayerRevival::WaitsForClone(*second));
    Ref<MidGameSaveData> save = New<MidGameSaveData>(first, second, game->GetTileSetId(), "");
    // This mark isn't part of the hero, so a new start of the game wouldn't have it. Loading must
    // set it again from the save.
    PlayerRevival::WaitsForClone(*second) = false;  // as in another program
    save->LoadDataFromMidGameSave(first, second);
    RunFrames(60);
    EXPECT_TRUE(second->IsGhost && PlayerRevival::WaitsForClone(*second));
    // Now both are down. The item the second one held has to bring them both back.
    first->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(20);
    EXPECT_TRUE(second->healthHaver()->IsAlive()) << "both begin anew";
}

TEST_F(TwoOnOneDeviceTest, AGhostOnlyLooksOnUntilSomebodyIsThere) {
    const Ref<RoomHandler> fight = first->CurrentRoom(), before = New<RoomHandler>(fight->area);
    const Vector2 home = first->transform()->Position(), elsewhere(500, 500);
    AIActor::Spawn(OrvikResources::Load("Enemies/Wick")->GetComponent<AIActor>(), IntVector2(30, 8), fight);
    first->ForceChangeRoom(before);
    second->ForceChangeRoom(before);
    // The enemy is already in the room, so it is opened by hand to start from an unsealed state
    // with nobody inside.
    fight->UnsealRoom(false);
    Put(first, elsewhere);
    second->healthHaver()->ForceSetCurrentHealth(0);
    second->IsGhost = true;
    second->ForceChangeRoom(fight);
    RunFrames(2);
    // The ghost alone must not close the doors, since nobody could fight behind them. They close
    // when the living hero comes in.
    EXPECT_FALSE(fight->IsSealed());
    Put(first, home);
    first->ForceChangeRoom(fight);
    RunFrames(2);
    EXPECT_TRUE(fight->IsSealed());
}

TEST_F(TwoOnOneDeviceTest, AGhostLeavesBlanksToWhoCanUseThem) {
    second->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(245);
    ASSERT_TRUE(second->IsGhost);
    const int before = first->Blanks(), ofGhost = second->Blanks();
    const Vector3 place = second->transform()->Position();
    LootEngine::SpawnItem(PickupObjectDatabase::GetById(224)->gameObject(), second->CenterPosition(), {}, 0);
    RunFrames(60);
    // Both are led across the same spot by forced input, from 1 unit left of it. The ghost goes
    // first, so the blank has to be still there for his partner.
    for (PlayerController* player : {second, first}) {
        Put(player, place - Vector3(1, 0));
        player->usingForcedInput = true;
        player->forcedInput = {1, 0};
        RunFrames(60);
    }
    EXPECT_EQ(second->Blanks(), ofGhost);
    EXPECT_EQ(first->Blanks(), before + 1);
}

TEST_F(TwoOnOneDeviceTest, AChestIsKeptWithItsLockWhileItGivesAPartnerBack) {
    const Chest* chest = Chest::Spawn(game->RewardManager()->A_Chest, IntVector2(6, 4));
    RunFrames(120);
    // The text that a save would hold for the chest while it is locked.
    const std::string whole = CachedChestData(chest).Serialize();
    ASSERT_TRUE(chest->IsLocked);
    second->healthHaver()->SetArmor(0);
    second->healthHaver()->ForceSetCurrentHealth(0);
    second->IsGhost = true;
    Chest::ToggleCoopChests(true);
    RunFrames(120);
    EXPECT_FALSE(chest->IsLocked);
    // The chest stands unlocked for the moment, but the text must still be that of the locked one,
    // or a run left now would come back with an open chest.
    EXPECT_EQ(CachedChestData(chest).Serialize(), whole);
}

TEST_F(TwoOnOneDeviceTest, WhoeverComesOutOfAChestIsSeenBeforeIt) {
    Chest* chest = Chest::Spawn(game->RewardManager()->A_Chest, IntVector2(6, 4));
    RunFrames(120);
    second->healthHaver()->SetArmor(0);
    second->healthHaver()->ForceSetCurrentHealth(0);
    second->IsGhost = true;
    Chest::ToggleCoopChests(true);
    RunFrames(120);
    chest->Interact(first);
    RunFrames(180);
    ASSERT_TRUE(PlaysOn(second));
    // A smaller z is nearer to the camera, so the hero must have less than the chest to be drawn
    // before it.
    const auto depth = [](const OrvikBehaviour* thing) { return thing->sprite()->transform()->Position().z; };
    EXPECT_LT(depth(second), depth(chest));
}

TEST_F(TwoOnOneDeviceTest, WhoFallsWhileHeComesBackWalksThroughNoWalls) {
    second->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(200);
    ASSERT_TRUE(second->IsGhost);
    second->ResurrectFromChest({20, 6});
    RunFrames(20);
    // The fall interrupts his return from the chest after 20 frames. Whatever that return had
    // switched off, his collision with the walls above all, must be back at the end.
    second->ForceFall();
    RunFrames(400);
    EXPECT_TRUE(second->AcceptingAnyInput());
    EXPECT_TRUE(second->specRigidbody()->CollideWithTileMap);
}

TEST_F(TwoOnOneDeviceTest, ASpareSelfAlsoHelpsWhoFellJustBefore) {
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(1225)->gameObject(), first);
    RunFrames(5);
    // The second dies first and the holder of the item in the same frame after him.
    for (PlayerController* player : {second, first})
        player->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    const auto isLoading = [&] { return game->IsLoadingLevel(); };
    // Waits until loading begins, at most 300 frames, so the test doesn't depend on how long dying
    // takes.
    for (int i = 0; i < 300 && !isLoading(); ++i) RunFrames();
    ASSERT_TRUE(isLoading()) << "back to the first floor";
    RunFrames(200);
    for (const PlayerController* player : PlayersHere()) EXPECT_TRUE(PlaysOn(player)) << player->Name();
}

TEST_F(TwoOnOneDeviceTest, ThingsServeWhoeverHasThem) {
    const auto give = [&](const char* item) {
        auto* given = GameObject::Instantiate(OrvikResources::Load(item))->GetComponent<PickupObject>();
        given->Pickup(second);
        RunFrames(3);
    };
    // Starts from 0, clears a room and gives how much the chance of a chest has grown. It is read
    // from the first player, though the second will hold the sign.
    const auto growth = [&] {
        first->AdditionalChestSpawnChance = 0;
        game->Dungeon()->InformRoomCleared(false, false);
        return first->AdditionalChestSpawnChance;
    };
    const float usual = growth();
    ASSERT_GT(usual, 0);
    give("Items/ChestSign");
    EXPECT_GT(growth(), usual);

    give("Items/PicnicBasket");
    ASSERT_TRUE(second->CurrentItem());
    EXPECT_FALSE(second->CurrentItem()->CanBeUsed(second)) << "nobody is hungry";
    // The holder himself is unhurt; his partner's wound has to be enough to make the basket
    // usable.
    first->healthHaver()->ForceSetCurrentHealth(1);
    EXPECT_TRUE(second->CurrentItem()->CanBeUsed(second));

    first->carriedConsumables.SetCurrency(50);
    second->DropPileOfSouls();
    EXPECT_EQ(first->carriedConsumables.Currency(), 50) << "it is the common purse";
}

TEST_F(TwoOnOneDeviceTest, SpikesHurtBoth) {
    // Spikes are placed by a cell counted from the corner of the room, so the room's base position
    // is taken off the hero's cell below.
    const IntVector2 cell = Vector2Extensions::ToIntVector2(first->specRigidbody()->UnitCenter());
    // Both stand on the same cell, so one trap has to wound them both, not just the first one it
    // finds.
    Put(second, first->transform()->Position());
    RoomHandler* room = game->Dungeon()->data->Entrance;
    auto* spikes = OrvikResources::Load("Traps/Spikes")->GetComponent<DungeonPlaceableBehaviour>();
    spikes->InstantiateObject(room, cell - room->area->basePosition);
    const auto health = [](const PlayerController* player) { return player->healthHaver()->GetCurrentHealth(); };
    const float hadFirst = health(first), hadSecond = health(second);
    RunFrames(60);
    EXPECT_LT(health(first), hadFirst);
    EXPECT_LT(health(second), hadSecond);
}

TEST_F(TwoOnOneDeviceTest, RoomsGoByWhoLivesInThem) {
    const Ref<RoomHandler> room = first->CurrentRoom(), other = New<RoomHandler>(room->area);
    room->ExtantEmergencyCrate = GameObject::Create("Crate");
    // The second leaves while the first stays, so the room isn't empty and its crate must remain.
    room->PlayerExit(second);
    RunFrames();
    EXPECT_TRUE(room->ExtantEmergencyCrate) << "who has called it is still here";

    first->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(120);
    ASSERT_TRUE(first->IsGhost);
    EXPECT_EQ(LeadingPlayer(), second);
    // The living hero is elsewhere and only the ghost is in the room. He must not count as
    // somebody still there when it is reset.
    second->ForceChangeRoom(other);
    first->ForceChangeRoom(room);
    room->ResetPredefinedRoomLikeDarkSouls();
    EXPECT_TRUE(room->PreventStandardRoomReward) << "it begins anew: a ghost fights no more";
}
