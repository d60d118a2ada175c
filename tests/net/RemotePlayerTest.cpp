/*
 * Checks what the copy of a remote player may do to the world, to the menus and to the hero who
 * plays on this peer. The fixture enters a floor, makes this peer the host, starts a net process
 * and lets the partner join. Tests then speak for the other peer by handing remote calls to
 * PlayerStateNbe through Hear, or act on either player directly, and run frames before they look
 * at the outcome. Since the network role, the game's singletons and the key feed are global, the
 * destructor ends the session and clears the role, and tests let go of the keys they press.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "app/ServerConfigComponent.h"
#include "app/UIComponent.h"
#include "cloud/WordChallengeWordType.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ToldGun.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "core/shown/Book.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Resources.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "guikit/qvLabel.h"
#include "items/BasicStatPickup.h"
#include "items/active/PlayerItem.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/loot/RewardPedestal.h"
#include "items/passive/RationItem.h"
#include "items/pickups/CurrencyPickup.h"
#include "items/pickups/HealthPickup.h"
#include "modes/PunchoutController.h"
#include "modes/week/WordChallengeServerConfig.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/ITeamCalls.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetProcessMgr.h"
#include "net/NetResource.h"
#include "net/PlayerNetInfo.h"
#include "net/PlayerStateNbe.h"
#include "net/SharedEvent.h"
#include "online/UIMainWindow.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/DataCenterComponent.h"
#include "run/DungeonFloorMusicController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/PlayerManager.h"
#include "run/SaveManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/TalkDoerLite.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"
#include "view/camera/CameraController.h"
#include "world/FoyerCharacterSelectFlag.h"
#include "world/SpawnManager.h"
#include "world/breakables/BrazierController.h"
#include "world/breakables/MajorBreakable.h"
#include "world/elevators/WarpPointHandler.h"
#include "world/elevators/WarpWingPortalController.h"
#include "world/explosions/Exploder.h"

namespace {
// A host, and the copy of the player who has joined him, to whom things happen as his peer tells them.
class RemotePlayerTest : public testing::Test {
protected:
    // A lambda without captures turns into the plain function pointer that the other constructor
    // takes. The floor is entered there first, because the rest of the setup asks GameManager for
    // the primary player, and he comes with the floor.
    RemotePlayerTest()
        : RemotePlayerTest([] {
              GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
              RunFrames(5);
          }) {}
    explicit RemotePlayerTest(void (*enterFloor)()) {
        enterFloor();
        player = GameManager::Instance()->PrimaryPlayer();
        GameManager::PlayerManager = GameObject::Create("Players")->AddComponent<PlayerManager>();
        // The first argument makes this peer the host. It is set before the net process starts and
        // before the partner is spawned, so both find the role in place.
        Network::SetRole(true, true);
        auto* portal = GameObject::Create("Portal")->AddComponent<GameNetPortal>();
        portal->NetResource = portal->gameObject()->AddComponent<NetResource>();
        session = portal->NetProcessMgr = New<NetProcessMgr>();
        session->Init();
        session->StartNetProcess(true, true, false);
        Meet("PlayerRogue");
        // Meet has run five frames by now; before them there may be no second player to fetch.
        partner = GameManager::Instance()->SecondaryPlayer();

        // The same client id that Meet gives to the spawned partner, so that calls heard by this
        // state concern his copy.
        constexpr uint64_t kId = 1;
        GameObject* object = GameObject::Create("State");
        // The owner is set before PlayerStateNbe is added, so it is known by the time that
        // component starts.
        object->AddComponent<NetworkObject>()->OwnerClientId = kId;
        state = object->AddComponent<PlayerStateNbe>();
    }
    // The role is static and would outlast the fixture: a later test would begin as a host if it
    // weren't cleared here.
    ~RemotePlayerTest() override {
        session->Dispose();
        Network::SetRole(false, false);
    }

    // Lets a partner with client id 1 join three units to the right of this peer's player. The
    // call is followed by five frames, because the copy needn't stand there when it returns.
    void Meet(const std::string& template_) const {
        const Vector3 place = player->transform()->Position() + Vector3(3, 0, 0);
        NetCreateDestroyPlayerProcess::DirectInstance->SpawnOtherPlayer(
            template_, place, 1, GameManager::Instance()->GetCurrentSceneId(), -1);
        RunFrames(5);
    }
    // Speaks for the other peer without a line between them: the arguments are written one after
    // the other, from left to right, and the handler found by the event's client id reads them
    // back. Nothing converts them on the way, so each must have the very type that the handler
    // reads: 50.0f and not 50, std::string and not a literal. The id must belong to a registered
    // call, since the result of Find is dereferenced unchecked.
    template <class... Args>
    void Hear(EventIds event, const Args&... arguments) const {
        MessageWriter message;
        (message.Write(arguments), ...);
        MessageReader reader(message.Bytes());
        state->Run(*RemoteCall::Find(event.client), reader);
    }

    Ref<NetProcessMgr> session;
    Ref<PlayerController> player, partner;
    Ref<PlayerStateNbe> state;
};

// The same host and partner in the castle, for tests that need several rooms, people to talk to or
// real fights. It waits for the floor instead of counting frames, since the fixture can't go on
// without its player.
class RemotePlayerInCastleTest : public RemotePlayerTest {
protected:
    RemotePlayerInCastleTest()
        : RemotePlayerTest([] {
              Scenes::Load("castle");
              WaitForFloor();
          }) {}
};
}  // namespace

TEST_F(RemotePlayerTest, FacesWhereItsGunAims) {
    const auto faces = [this](float gunAngle) {
        // The direction stays up in both calls while the gun angle changes. At -90, which is down,
        // he must face forward all the same, so the old direction doesn't decide; at 90 both agree
        // on backward.
        partner->HandleAnimationsV2({0, 1}, {}, gunAngle);  // he has walked up before
        return partner->spriteAnimator()->currentClip->name;
    };
    ASSERT_TRUE(partner->CurrentGun());
    EXPECT_TRUE(faces(-90).starts_with("idle_forward"));
    EXPECT_TRUE(faces(90).starts_with("idle_backward"));
}

TEST_F(RemotePlayerTest, IsAHeroWhateverHisPeerSays) {
    ASSERT_TRUE(partner && partner->IsRemotePlayer());
    // No name, a name that nothing has, and a thing that can be loaded but is no hero: to exist
    // isn't enough.
    for (const char* name : {"", "PlayerNobody", "Props/Brazier"}) Meet(name);
    // The partner from the fixture is the one counted. The hero of this peer stands there too, and
    // isn't in the number.
    EXPECT_EQ(session->GetAllPlayerCount(), 1);
}

// Whoever comes back to a floor has to wait for his hero, but what the partner carries may ask for that one.
TEST_F(RemotePlayerTest, ComesAfterTheHeroOfThisPeer) {
    GameManager* game = GameManager::Instance();
    // Forgets the partner whom the fixture brought, and then the hero, so that the count starts
    // from 0.
    session->ClearData();
    game->ClearPrimaryPlayer();
    RunFrames(2);
    auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get();
    // Asked for once, while there is no hero. As nobody asks again, the partner who is counted at
    // the end must come from this request, which has to be kept until then.
    players->SpawnOtherPlayer("PlayerRogue", {9, 8, 0}, 1, game->GetCurrentSceneId(), -1);
    RunFrames(5);
    EXPECT_EQ(session->GetAllPlayerCount(), 0);
    // Does by hand what entering a floor would do: the hero gets index 0 and becomes the primary
    // player. From there on the waiting request can be met.
    PlayerController* hero = GameManager::PlayerManager->CreatePlayer("PlayerRogue", {12, 8, 0}, 0, -1);
    hero->PlayerIDX = 0;
    game->SetPrimaryPlayer(hero);
    RunFrames(5);
    EXPECT_EQ(session->GetAllPlayerCount(), 1);
}

// He is dressed before he has any guns.
TEST_F(RemotePlayerTest, WearsTheCostumeOfHisOwner) {
    GameManager* game = GameManager::Instance();
    game->SetIsFoyer(true);
    // Called directly and not through Meet, which passes no costume: the last argument is the one
    // that has to arrive in CostumeId.
    NetCreateDestroyPlayerProcess::DirectInstance->SpawnOtherPlayer("PlayerMarine", {9, 8, 0}, 1,
                                                                    game->GetCurrentSceneId(), -1, 1);
    RunFrames(5);
    ASSERT_TRUE(game->SecondaryPlayer());
    EXPECT_EQ(game->SecondaryPlayer()->CostumeId, 1);
}

TEST_F(RemotePlayerTest, PaysForHisHeroHimself) {
    GameStatsManager* stats = GameStatsManager::Instance();
    stats->BeginNewSession(player);
    // With 20 in the purse a price that was wrongly taken would show. With an empty one, nothing
    // could be missing.
    stats->RegisterStatChange(TrackedStats::META_CURRENCY, 20);
    auto* figure = GameObject::Create("Figure")->AddComponent<FoyerCharacterSelectFlag>();
    // The figure stands for the very hero as whom the partner comes. When its callback runs it has
    // to vanish, because the hero is taken, and yet cost this peer nothing.
    figure->CharacterPrefabPath = "PlayerConvict";
    figure->IsZoruvezade = true;
    Meet("PlayerConvict");
    // Read after the partner has come, so that the comparison covers the callback alone.
    const float before = stats->GetPlayerStatValue(TrackedStats::META_CURRENCY);
    figure->OnSelectedCharacterCallback(player);
    EXPECT_FALSE(figure->GetActive());
    EXPECT_EQ(stats->GetPlayerStatValue(TrackedStats::META_CURRENCY), before);
}

// He goes there on his own peer, whose screen shows it.
TEST_F(RemotePlayerTest, HoldsNeitherTheGameNorTheCamera) {
    GameManager* game = GameManager::Instance();
    partner->EscapeRoom(PlayerController::EscapeSealedRoomStyle::ESCAPE_SPIN, true);
    partner->TeleportToPoint({15, 8}, true);
    // Looks after each frame and not once at the end: a pause or a camera held for a moment would
    // be over by then.
    for (int frame = 0; frame < 200; ++frame) {
        RunFrames();
        ASSERT_FALSE(game->IsPaused() || game->MainCameraController()->ManualControl()) << "in frame " << frame;
    }
    EXPECT_TRUE(player->AcceptingAnyInput());
}

// While he doesn't obey, as before a boss, more is done for him than else.
TEST_F(RemotePlayerTest, StandsBehindGiantsAndLaterStillAtHisHeight) {
    // Taken before the giant comes. At the end the height must be exactly this again, so whatever
    // was changed to put him behind the giant has to be undone in full.
    const float height = partner->sprite()->HeightOffGround;
    AIActor* giant =
        AIActor::Spawn(OrvikResources::Load<AIActor>("Enemies/Wick"), partner->CenterPosition(), player->CurrentRoom());
    // Switched off, so that the giant doesn't act by itself while the test moves it about.
    giant->SetEnabled(false);
    RunFrames(2);
    giant->sprite()->SetScale({12, 12, 1});
    // The middle of the sprite isn't where the transform is, and scaling moves it further off, so
    // the offset is measured after SetScale. If the middle lies 6 to the right and 6 up, the giant
    // is set 6 to the left of the partner's centre and 6 below it, and covers him.
    const Vector2 toMiddle = giant->sprite()->WorldCenter() - Vector2(giant->transform()->Position());
    giant->transform()->SetPosition(partner->CenterPosition() - toMiddle);
    // Puts him in the room where the giant was spawned.
    partner->ForceChangeRoom(player->CurrentRoom());
    partner->SetInputOverride("test");
    RunFrames(3);
    partner->ClearInputOverride("test");
    // The override ends first and the giant goes after it, so the last three frames show him
    // obeying again, with nothing left to stand behind.
    giant->gameObject()->Destroy();
    RunFrames(3);
    EXPECT_EQ(partner->sprite()->HeightOffGround, height);
}

// Time goes on for whoever plays with him, and for what burns.
TEST_F(RemotePlayerTest, SeesWhoeverOpensAMenuStandStill) {
    GameManager* game = GameManager::Instance();
    Gun* gun = player->inventory->AddGunToInventory(OrvikResources::Load<Gun>("Guns/Shardcaster"), true);
    partner->inventory->AddGunToInventory(OrvikResources::Load<Gun>("Guns/Shardcaster"), true);
    // The key stays down until the end of the test. He must stop though it is pressed, and walk
    // again after the menu without a new press.
    InputFeed::Key(KeyCode::D, true);
    RunFrames(10);
    EXPECT_GT(player->specRigidbody()->Velocity.x, 0);
    // Both carry the same kind of gun, so what describes the player's gun fits the partner's as
    // well.
    const ToldGun told = ToldGun::Of(*gun);
    gun->Attack();
    Hear({3942434689, 1188761280}, told);
    // Four things are checked under the open menu: time runs, the one who opened it stands still,
    // his gun falls silent, and the partner's gun goes on firing.
    game->PauseRaw();
    RunFrames(2);
    EXPECT_FALSE(GamePause::HoldsTime());
    EXPECT_EQ(player->specRigidbody()->Velocity, Vector2());
    EXPECT_FALSE(gun->IsFiring());
    EXPECT_TRUE(partner->CurrentGun()->IsFiring()) << "His own player has no menu open";
    game->ForceUnpause();
    RunFrames(5);
    EXPECT_GT(player->specRigidbody()->Velocity.x, 0);
    // The feed is static, so a key left down would still be pressed in the next test.
    InputFeed::Key(KeyCode::D, false);
}

// Time goes on for both while he turns in the air and the picture is dark.
TEST_F(RemotePlayerTest, SeesWhoeverEscapesUnhurt) {
    player->EscapeRoom(PlayerController::EscapeSealedRoomStyle::ESCAPE_SPIN, true);
    // He has to be out of harm's way in each of the first 100 frames, as a single open one would
    // be enough for a hit. After 300 more, the protection and the hold on his input must both be
    // gone.
    for (int frame = 0; frame < 100; ++frame) {
        RunFrames();
        ASSERT_FALSE(player->healthHaver()->IsVulnerable()) << "in frame " << frame;
    }
    RunFrames(300);
    EXPECT_TRUE(player->healthHaver()->IsVulnerable() && player->AcceptingAnyInput());
}

TEST_F(RemotePlayerTest, CanBeatABossAlone) {
    GameObject* enemy = GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), {12, 10, 10});
    RunFrames(60);
    auto* boss = enemy->GetComponent<HealthHaver>();
    // Any enemy with the main bar counts as a boss here. It gets the bar after 60 frames, when its
    // own start is over and can't overwrite it.
    boss->bossHealthBar = HealthHaver::BossBarType::MainBar;
    // Without armour and health this peer's player is dead, which the assertion makes sure of. The
    // shot must then still finish the boss, because the partner fights on.
    player->healthHaver()->SetArmor(0);
    player->healthHaver()->ForceSetCurrentHealth(0);
    ASSERT_TRUE(player->healthHaver()->IsDead());
    boss->ApplyDamage(100, {}, "a shot");
    EXPECT_TRUE(boss->IsDead());
}

// His partner, who fought on, may have been hit: nobody here knows.
TEST_F(RemotePlayerTest, EarnsNoSealForAGhostWhoLookedOn) {
    Dungeon* floor = GameManager::Instance()->Dungeon();
    floor->BossMasteryTokenItemId = 1103;
    RoomHandler* room = player->CurrentRoom();
    // The ghost's turn has to come first: both turns share one floor, and once the seal is given,
    // HasGivenMasteryToken and the count of tokens stay as they are. So the first turn expects
    // false and 0, the second true and 1.
    for (const bool isGhost : {true, false}) {
        player->healthHaver()->ForceSetCurrentHealth(isGhost ? 0 : 3);
        player->IsGhost = isGhost;
        room->HandleBossClearReward();
        EXPECT_EQ(floor->HasGivenMasteryToken, !isGhost);
        EXPECT_EQ(player->MasteryTokensCollectedThisRun(), isGhost ? 0 : 1);
    }
}

// What lies there then is for both, and the pedestal has no more of it.
TEST_F(RemotePlayerTest, IsGivenWhatAPedestalHoldsOnce) {
    constexpr int kThing = 1103;
    auto* pedestal = RewardPedestal::Spawn(OrvikResources::Load<RewardPedestal>("Loot/Pedestal"), {12, 10});
    pedestal->MimicGuid.clear();
    // A fixed item instead of a random one, so that it can be counted by its id.
    pedestal->UsesSpecificItem = true;
    pedestal->SpecificItemId = kThing;
    RunFrames(90);
    // Counts the passive items with that id wherever they are in the scene, whoever they are for.
    const auto count = [&] { return std::ranges::count(FindAll<PassiveItem>(), kThing, &PassiveItem::PickupObjectId); };
    pedestal->Share(player);
    RunFrames(30);
    const auto shared = count();
    // How many there are doesn't matter, as long as sharing brings some. What matters is that the
    // same number is found after a second Share and an Interact.
    EXPECT_GT(shared, 0);
    pedestal->Share(player);
    pedestal->Interact(player);
    RunFrames(30);
    EXPECT_EQ(count(), shared);
    // After sharing, the pedestal has nothing to hand over, so Interact must not put the item into
    // the player's bag.
    EXPECT_FALSE(player->HasPassiveItem(kThing));
}

// It is the host's player who leads both to another room.
TEST_F(RemotePlayerTest, FallsIntoNoOtherRoom) {
    // Counts arrivals across the whole test without being reset, so the expected numbers add up: 0
    // after the partner's fall, 1 after the player's, 2 when the partner falls beside a ghost.
    struct Watcher : Object {
        void WatchArrival() { ++arrivals; }
        int arrivals = 0;
    };
    const auto watcher = New<Watcher>();
    RoomHandler* room = partner->CurrentRoom();
    ASSERT_TRUE(room);
    // The pit leads back into the same room, so everybody is where he was and can fall again.
    room->TargetPitfallRoom = room;
    room->OnTargetPitfallRoom.Add<&Watcher::WatchArrival>(watcher.Get());
    // The other peer says that the partner falls. The 240 frames give the copy time to finish, so
    // that an arrival which comes late would be counted too.
    Hear({3181796117, 3936263144}, std::string());
    RunFrames(240);
    EXPECT_EQ(watcher->arrivals, 0);
    player->ForceFall();
    RunFrames(240);
    EXPECT_EQ(watcher->arrivals, 1);
    // Now the host's player dies in earnest, by damage, and becomes a ghost after some time. Being
    // no longer able to lead, he has to go where the partner falls.
    player->healthHaver()->SetArmor(0);
    player->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(600);
    ASSERT_TRUE(player->IsGhost);
    Hear({3181796117, 3936263144}, std::string());
    RunFrames(240);
    EXPECT_EQ(watcher->arrivals, 2) << "A ghost goes along";
}

// Where pits lead to the next floor, a guest who is early comes back unhurt, however often he jumps.
TEST_F(RemotePlayerTest, LetsAGuestJumpAheadMoreThanOnce) {
    // This peer plays the guest here, who may not take both to the next floor by himself.
    Network::SetRole(false, true);
    player->LevelToLoadOnPitfall = "tt_forge";
    const float health = player->healthHaver()->GetCurrentHealth();
    // The second jump shows that the first used nothing up: LevelToLoadOnPitfall must still name
    // the floor, both players must have their input back, and the health is compared after both
    // jumps.
    for (int i = 0; i < 2; ++i) {
        player->ForceFall();
        RunFrames(240);
        EXPECT_FALSE(player->IsFalling());
        EXPECT_EQ(player->CurrentInputState(), PlayerInputState::AllInput);
        EXPECT_EQ(partner->CurrentInputState(), PlayerInputState::AllInput);
        EXPECT_EQ(player->LevelToLoadOnPitfall, "tt_forge");
    }
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health);
    Network::SetRole(true, true);
}

// As for a guest who has come back during the match.
TEST_F(RemotePlayerTest, BoxesOnWhereHisPartnerHasNoRing) {
    // The guest's turn comes first and ends with Turn at 0, so the 1 that the host's turn looks
    // for is set anew. Both keep it for the first 60 frames. After 600 more the guest has given up
    // waiting, while the host still has his turn.
    for (const bool isHost : {false, true}) {
        Network::SetRole(isHost, true);
        Hear({760395182, 2131437292}, 1, 50.0f, 0);
        RunFrames(60);
        EXPECT_EQ(PunchoutController::Turn, 1) << "He may have one soon";
        RunFrames(600);
        EXPECT_EQ(PunchoutController::Turn, isHost ? 1 : 0);
    }
    // Turn is static and the host's round leaves it at 1.
    PunchoutController::Turn = 0;
}

// The copy remembers no place of its own.
TEST_F(RemotePlayerTest, ComesOutOfPitsWhereHisOwnerDoes) {
    const Vector2 pit(19, 8), back(15, 8);
    // What the owner's peer reports about him: where he is and whether he is to be seen. The
    // conversion follows once the fields are set, because Hear writes the struct as it finds it.
    auto tell = [&](Vector2 place, bool isShown) {
        PlayerNetInfo info{.pos = place, .renderShow = isShown};
        info.NetSendBoolConvert();
        Hear({2952930038, 3110278890}, info);
    };
    // Asked from the partner's own centre, where nobody can be closer than he is. Any other answer
    // means that he isn't counted as a target.
    const auto isTarget = [&] {
        return GameManager::Instance()->GetActivePlayerClosestToPoint(partner->CenterPosition()) == partner;
    };
    tell(pit, true);
    RunFrames(60);
    EXPECT_TRUE(isTarget());
    Hear({3181796117, 3936263144}, std::string());
    // The owner's fall in time: he is hidden at frame 50, still at the pit, and shown again at
    // frame 130, at the edge four units away. Until then the copy has to stay within 1 of the pit
    // and be no target. Since the report comes before the frame is run, frame 130 itself is
    // already held to within 0.1 of the edge.
    for (int frame = 0; frame < 240; ++frame) {
        if (frame == 50) tell(pit, false);
        if (frame == 130) tell(back, true);
        RunFrames();
        const Vector2 place = partner->transform()->Position();
        ASSERT_LT(Vector2::Distance(place, frame < 130 ? pit : back), frame < 130 ? 1 : 0.1f) << "in frame " << frame;
        if (frame < 130) ASSERT_FALSE(isTarget()) << "in frame " << frame;
    }
    EXPECT_TRUE(isTarget());
}

// Over the pit they would fall after him.
TEST_F(RemotePlayerTest, FindsAtTheEdgeWhatWhoeverDiedInAPitHad) {
    constexpr int kThing = 1103;
    player->AcquirePassiveItemPrefabDirectly(As<PassiveItem>(PickupObjectDatabase::GetById(kThing)));
    player->healthHaver()->SetArmor(0);
    // Half a heart and no armour, so that the fall kills him.
    player->healthHaver()->ForceSetCurrentHealth(0.5f);
    player->WarpToPoint({19, 8});
    RunFrames(400);
    ASSERT_TRUE(player->IsGhost);
    // Kept in a variable, because the iterator found below points into it.
    const auto things = FindAll<PassiveItem>();
    const auto thing = std::ranges::find(things, kThing, &PassiveItem::PickupObjectId);
    ASSERT_NE(thing, things.end());
    // What counts is the cell below the middle of the sprite, which is where the item would begin
    // to fall.
    EXPECT_FALSE(GameManager::Instance()->Dungeon()->CellSupportsFalling((*thing)->sprite()->WorldCenter()));
}

// A door leads both through at once, and the room behind it shuts on this side when its own player is in.
TEST_F(RemotePlayerTest, EntersNoRoomsWhileSomebodyLeadsHim) {
    struct Watcher : Object {
        void WatchEntry(PlayerController*) { ++entries; }
        int entries = 0;
    };
    const auto watcher = New<Watcher>();
    DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // The floor owns the new room by its Ref, and the plain pointer stays good even if the list
    // grows and moves. The room borrows the entrance's area, as it needs no place of its own.
    RoomHandler* next = floor.rooms.emplace_back(New<RoomHandler>(floor.Entrance->area)).Get();
    next->Entered.Add<&Watcher::WatchEntry>(watcher.Get());
    const IntVector2 place = Vector2Extensions::ToIntVector2(partner->CenterPosition());
    // Turns five by five cells around him into a doorway between the entrance and the new room, so
    // that he stands in it even if he shifts a little. Cells beyond the edge of the floor come
    // back as null and are passed over.
    for (int x = -2; x <= 2; ++x)
        for (int y = -2; y <= 2; ++y)
            if (CellData* cell = floor.GetCellSafe(place + IntVector2(x, y))) {
                cell->isExitCell = true;
                cell->connectedRoom1 = floor.Entrance;
                cell->connectedRoom2 = next;
                cell->parentRoom = nullptr;
            }
    // Marks him as led by somebody. For these frames the doorway under his feet must not count as
    // an entry.
    partner->lockTimer = 1;
    RunFrames(30);
    EXPECT_EQ(watcher->entries, 0);
}

TEST_F(RemotePlayerTest, HoldsWhatHisOwnerUses) {
    for (int id : {9001, 9002}) {
        auto* item = GameObject::Create("Item")->AddComponent<RationItem>();
        item->PickupObjectId = id;
        partner->activeItems.emplace_back(item);
    }
    // The last id, 9003, is one he doesn't carry. It must change nothing, so the item chosen
    // before it, 9001, stays in his hand.
    for (int id : {9002, 9001, 9003}) Hear("PlayerStateNbe.SyncPlayerSelectItem", id);
    EXPECT_EQ(partner->CurrentItem()->PickupObjectId, 9001);
    Hear("PlayerStateNbe.SyncPlayerSelectItem", 9002);
    EXPECT_EQ(partner->CurrentItem()->PickupObjectId, 9002);

    for (const char* name : {"Guns/Shardcaster", "Guns/Accordion"})
        partner->inventory->AddGunToInventory(OrvikResources::Load<Gun>(name), true);
    const std::vector<Ref<Gun>>& guns = partner->inventory->AllGuns();
    ASSERT_GE(guns.size(), 2u);
    // Goes through a copy of the list, since switching guns might change the original under the
    // loop.
    for (const Ref<Gun>& gun : std::vector(guns)) {
        // The id chooses the gun and the entry beside it carries the ammunition: 7 must end up in
        // that very gun.
        Hear("PlayerStateNbe.SyncPlayerHeldGun", gun->PickupObjectId,
             std::vector<PlayerGunNetInfo>{{gun->PickupObjectId, 7, {}}});
        EXPECT_EQ(partner->CurrentGun(), gun);
        EXPECT_EQ(gun->ammo, 7) << "Who comes back after a lost connection gets it from his copy";
    }
}

// Each has his own chest at the same place.
TEST_F(RemotePlayerTest, BreaksNoChestOfHisPartner) {
    constexpr float kMuch = 1000;
    Chest* chest = Chest::Spawn(GameManager::Instance()->RewardManager()->D_Chest, {12, 10});
    ASSERT_TRUE(chest);
    RunFrames(60);
    // The partner's shot comes first, as after the player's there is no whole chest left to spare.
    for (PlayerController* shooter : {partner, player}) {
        auto* shot =
            SpawnManager::SpawnProjectile("Projectiles/Shard", chest->specRigidbody()->UnitCenter() - Vector2(2, 0), {})
                ->GetComponent<Projectile>();
        // The owner is set before the next frame is run, so the shot already belongs to somebody
        // when it reaches the chest two units away. Both shots do 1000 damage, so the owner makes
        // the difference.
        shot->SetOwner(shooter);
        shot->baseData.damage = kMuch;
        RunFrames(30);
        EXPECT_EQ(chest->majorBreakable()->HitPoints <= 0, shooter == player);
    }
}

// Some blasts are nobody's, though one of them may have caused them.
TEST_F(RemotePlayerTest, BlowsUpNoChestOfHisPartner) {
    // Held by a Ref, because the player's blast may destroy the chest altogether. The Ref is then
    // false, and the check below counts that as damage.
    Ref<Chest> chest = Chest::Spawn(GameManager::Instance()->RewardManager()->D_Chest, {12, 10});
    ASSERT_TRUE(chest);
    RunFrames(60);
    const float whole = chest->majorBreakable()->HitPoints;
    // In the middle stands an empty Ref, for a blast that belongs to nobody. The player comes
    // last, since the chest must still be whole for the other two.
    for (const Ref<PlayerController>& thrower : {partner, Ref<PlayerController>(), player}) {
        const Vector2 place = chest->specRigidbody()->UnitCenter();
        auto blast = New<ExplosionData>();
        blast->useDefaultExplosion = true;
        blast->attacker = thrower;
        Exploder::Explode(place + Vector2(0, -1), blast, {});
        RunFrames(60);
        EXPECT_EQ(!chest || chest->majorBreakable()->HitPoints < whole, thrower == player);
    }
}

// The hearts and coins that come with it, once, lie where he plays.
TEST_F(RemotePlayerTest, BringsNoFirstBenefitsAgain) {
    constexpr int kBriefcase = 1173;
    // The partner goes first: coins that the player's briefcase had left would hide whether the
    // partner's brought any.
    for (PlayerController* taker : {partner, player}) {
        LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kBriefcase)->gameObject(), taker);
        EXPECT_EQ(FindAll<CurrencyPickup>().empty(), taker == partner);
    }
}

TEST_F(RemotePlayerInCastleTest, IsNotAwaitedWhereADrillLeadsHisPartner) {
    constexpr int kDrill = 625;
    Chest* chest = Chest::Spawn(GameManager::Instance()->RewardManager()->C_Chest,
                                ToIntVector2(player->CenterPosition() + Vector2(-1, 1)));
    chest->MimicGuid.clear();
    chest->MaybeBecomeMimic();  // not this one
    RunFrames(90);              // it comes down
    // A locked chest is what the drill is for. It is locked after it has come down, and the loop
    // below waits for it to open.
    chest->IsLocked = true;
    // Half a unit below the chest, near enough for CanBeUsed to agree.
    player->WarpToPoint(chest->specRigidbody()->UnitBottomCenter() - Vector2(0, 0.5f));
    RunFrames(5);
    const RoomHandler* home = player->CurrentRoom();
    auto* drill =
        As<PlayerItem>(LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kDrill)->gameObject(), player));
    ASSERT_TRUE(drill->CanBeUsed(player));
    float destroyTime = 0;
    drill->Use(player, destroyTime);
    RunFrames(60);
    ASSERT_NE(player->CurrentRoom(), home);
    // Kills whoever comes, wave by wave, until the chest is open. It gives up after 60 rounds of
    // 30 frames, 1800 in all, so that a drill which gets stuck fails the test instead of holding
    // it up. Enemies who aren't engaged yet are left for a later round.
    for (int i = 0; i < 60 && chest->IsLocked; ++i) {
        for (AIActor* enemy : player->CurrentRoom()->GetActiveEnemies(RoomHandlerActiveEnemyType::All))
            if (enemy && enemy->HasBeenEngaged()) enemy->healthHaver()->ApplyDamage(1000, {}, "test");
        RunFrames(30);
    }
    // Back at the chest he has to be taken home though the partner never came along: waiting for
    // both would keep him here for good.
    player->WarpToPoint(chest->specRigidbody()->UnitBottomCenter() - Vector2(0, 1));
    RunFrames(120);
    EXPECT_EQ(player->CurrentRoom(), home);
}

TEST_F(RemotePlayerInCastleTest, IsSentTheEnemiesWhomHisDrillCalls) {
    // Brings the partner into the player's room, since the wave is called where the copy stands.
    partner->WarpToPoint(player->CenterPosition());
    RunFrames(5);
    RoomHandler* room = partner->CurrentRoom();
    ASSERT_TRUE(room);
    ASSERT_FALSE(room->IsSealed());
    // The number is the size of the wave. The room must fill and shut at once, without a frame in
    // between.
    Hear("PaydayDrillItem.Wave", 3);
    EXPECT_EQ(room->GetActiveEnemies(RoomHandlerActiveEnemyType::All).size(), 3u);
    EXPECT_TRUE(room->IsSealed());
    RunFrames(120);
    // A copy of the list again, as each death may take an enemy out of the room's own. One that is
    // gone already is skipped.
    for (const Ref<AIActor>& enemy : std::vector(room->GetActiveEnemies(RoomHandlerActiveEnemyType::All)))
        if (enemy) enemy->healthHaver()->ApplyDamage(1000, {}, "test");
    RunFrames(120);
    EXPECT_FALSE(room->IsSealed());
}

namespace {
// Notes what happens when it is used: seen by everybody, done by its owner, while it is active, and while it recharges.
class NotingItem : public PlayerItem {
public:
    // Each note ends with a space, so that several of them show their order, as in "away seen ".
    std::string notes;

    void OnItemSwitched(PlayerController*) override { notes += "away "; }

protected:
    void DoEffect(PlayerController*) override { notes += "seen "; }
    void DoOwnersEffect(PlayerController*) override { notes += "done "; }
    void DoActiveEffect(PlayerController*) override { notes += "active "; }
    void DoOnCooldownEffect(PlayerController*) override { notes += "recharging "; }
};
CLASS(NotingItem, PlayerItem);
}  // namespace

TEST_F(RemotePlayerTest, UsesItemsWhenHisOwnerDoesAndTakesNothing) {
    constexpr int kId = 9001, kJamJar = 1717;
    auto* item = GameObject::Create("Item")->AddComponent<NotingItem>();
    item->PickupObjectId = kId;
    // It has to last for all the uses below.
    item->consumable = false;
    // So long that this copy would still be recharging at each later use. That it works all the
    // same must come from what the owner's peer says about it.
    item->damageCooldown = 1000;
    item->timeCooldown = 1000;
    partner->activeItems.emplace_back(item);
    // One use as the owner's peer tells it: which item, the state it has there, and then the use
    // itself. The exchange returns the notes and empties them, so each use is judged alone.
    const auto use = [&](bool isActive, bool isOnCooldown) {
        Hear("PlayerStateNbe.SyncPlayerSelectItem", kId);
        Hear("PlayerItem.GetReady", kId, isActive, isOnCooldown);
        Hear({3699878114, 4200353277});
        return std::exchange(item->notes, "");
    };
    // Only "seen " is noted and not "done ": the owner's part of the effect belongs to his own
    // peer.
    EXPECT_EQ(use(false, false), "seen ");
    EXPECT_EQ(use(false, false), "seen ");  // ready there, so here, too
    EXPECT_EQ(use(false, true), "recharging ");
    EXPECT_EQ(use(true, false), "recharging ");  // what never began here
    item->SetIsCurrentlyActive(true);
    EXPECT_EQ(use(true, false), "active ");
    // Active here but not there: the copy has missed the end, so it is put away first and then
    // used afresh.
    EXPECT_EQ(use(false, false), "away seen ");
    Hear("PlayerItems.PutAway", kId);
    EXPECT_EQ(item->notes, "away ");

    // The partner's jar leaves the hearts that lie here.
    partner->RemoveAllActiveItems();
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kJamJar)->gameObject(), partner);
    LootEngine::SpawnHealth(partner->CenterPosition(), 2, Vector2(1, 0));
    RunFrames(30);
    const auto hearts = FindAll<HealthPickup>().size();
    ASSERT_GT(hearts, 0u);
    // If the jar couldn't be used, the hearts would stay for that reason and the test would show
    // nothing.
    ASSERT_TRUE(partner->CurrentItem() && partner->CurrentItem()->CanBeUsed(partner));
    Hear("PlayerItem.GetReady", kJamJar, false, false);
    partner->RemotePlayerUseItem();
    RunFrames(5);
    EXPECT_EQ(FindAll<HealthPickup>().size(), hearts);
}

TEST_F(RemotePlayerTest, FiresAsLongAsHisOwner) {
    // Leaves him with the one gun given next, so that his list must be empty once that gun is
    // dropped.
    partner->inventory->DestroyAllGuns();
    Gun* gun = partner->inventory->AddGunToInventory(OrvikResources::Load<Gun>("Guns/Shardcaster"), true);
    RunFrames();
    gun->LocalInfiniteAmmo = false;
    const ToldGun told = ToldGun::Of(*gun);
    // With 3 rounds and with none: the copy's own count must not keep it from firing, since the
    // owner's peer has already decided that it does.
    for (int ammo : {3, 0}) {
        gun->ForceImmediateReload();
        gun->ammo = ammo;
        Hear({3942434689, 1188761280}, told);
        EXPECT_TRUE(gun->IsFiring()) << ammo;
        Hear({3988337859, 223571540}, told, false);
        RunFrames(120);
    }
    // After a pause of the line, all comes at once.
    auto shots = [] { return StaticReferenceManager::AllProjectiles().size(); };
    const size_t before = shots();
    // He is reloading when the calls come in. Three times start and stop without a frame in
    // between must still make three shots, neither swallowed by the reload nor merged into one.
    gun->Reload();
    for (int i = 0; i < 3; ++i) {
        Hear({3942434689, 1188761280}, told);
        Hear({3988337859, 223571540}, told, false);
    }
    RunFrames(2);
    EXPECT_EQ(shots(), before + 3);
    EXPECT_EQ(partner->CurrentGun(), gun) << "He doesn't throw it away";

    ASSERT_GT(gun->ammo, 0) << "The copy must be able to fire";
    // The owner drops the gun with 0 rounds left. The copy had more, as asserted before, so the 0
    // that is found afterwards comes from this message.
    Hear({4229044179, 3953172661}, PlayerGunNetInfo{gun->PickupObjectId, 0, "Gun1"});
    EXPECT_TRUE(partner->inventory->AllGuns().empty());
    EXPECT_EQ(gun->ammo, 0) << "Whoever picks it up gets what was left";
}

// The host counts the health of bosses by what the guest's copy does.
TEST_F(RemotePlayerTest, HitsAsHardAsHisOwnerAndHasHisPurse) {
    // Goes up, stays and comes down again. The stat has to be set to what is told and not added
    // to: the second 4 would otherwise make 8.
    for (float damage : {1.5f, 4.0f, 4.0f, 1.0f}) {
        Hear({4193126171, 3889256510}, PlayerCounters{.maxHp = 3, .hp = 3, .damage = damage, .coins = 12, .keys = 2});
        EXPECT_NEAR(partner->stats->GetStatValue(PlayerStatsStatType::Damage), damage, 0.001f);
    }
    // Names neither coins nor keys, and has a damage that no hero has. The purse must keep the 12
    // and the 2 from before.
    Hear({4193126171, 3889256510}, PlayerCounters{.damage = 0});  // between two floors
    EXPECT_EQ(partner->carriedConsumables.Currency(), 12);
    EXPECT_EQ(partner->carriedConsumables.DuzEvudirs(), 2);
}

TEST_F(RemotePlayerTest, IsAsCursedAsHisOwnerAndNoMore) {
    const size_t before = partner->ownerlessStatModifiers.size();
    // Up, the same again, and down, as with damage. One modifier is added for all four messages
    // and then changed, so the list is longer by one at the end and not by four.
    for (int curse : {2, 5, 5, 1}) {
        Hear({4193126171, 3889256510}, PlayerCounters{.maxHp = 3, .hp = 3, .curse = static_cast<float>(curse)});
        EXPECT_EQ(PlayerStats::GetSecondPlayerCurse(), curse);
    }
    EXPECT_EQ(partner->ownerlessStatModifiers.size(), before + 1);
}

// This peer was still loading when he died.
TEST_F(RemotePlayerTest, IsFoundAsAGhostAndBroughtBack) {
    auto* hub = state->gameObject()->AddComponent<ClientBaseNbe>();
    hub->OnNetworkSpawn();
    hub->PlayerStateNbe = state;
    // Marks one answer as still expected, so that the one heard below is taken for it.
    state->awaitedAnswers = 1;
    Chest::ToggleCoopChests(false);  // others may have fallen before
    Chest* chest = Chest::Spawn(GameManager::Instance()->RewardManager()->D_Chest, {12, 10});
    RunFrames(120);
    // Locked by hand, so that both changes can be seen: it opens because of the ghost, and has to
    // be locked again once he is back.
    chest->IsLocked = true;
    Hear({77811856, 1088137643}, VerificationDropInfo{.isGhost = true});
    RunFrames(5);
    EXPECT_TRUE(partner->IsGhost && partner->healthHaver()->IsDead());
    EXPECT_FALSE(chest->IsLocked) << "It would give him back";
    // The switch is static, and it was turned off above so that the ghost alone could open the
    // chest. Here it is on when he is brought back, and his return has to undo that as well.
    Chest::ToggleCoopChests(true);  // as when the other one falls, too
    RunFrames(5);
    partner->ResurrectFromBossKill();
    RunFrames(120);
    EXPECT_TRUE(!partner->IsGhost && partner->healthHaver()->IsAlive());
    EXPECT_TRUE(chest->IsLocked);
}

// One of them has walked up to it, and stands there; the other one may have been called, and touches nothing.
TEST_F(RemotePlayerTest, GoesInWithWhoeverWaitsAtADoor) {
    // Brings the windows, among them the one whose text isTold looks for.
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    const auto isTold = [] { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::CommonFlyText); };
    const Vector2 away = partner->transform()->Position();
    // The same scene from either side. The client ids change places with the role, so that the
    // player of this peer is the one who waits both times.
    for (const bool isHost : {true, false}) {
        SCOPED_TRACE(isHost ? "the host waits" : "the guest waits");
        Network::SetRole(isHost, true, isHost ? 0 : 1);
        player->ClientId = isHost ? 0 : 1;
        partner->ClientId = isHost ? 1 : 0;
        const Ref door = GameObject::Instantiate(OrvikResources::Load("dungeons/base_castle:Doors/Gate"), {12, 12})
                             ->GetComponent<DungeonDoorController>();
        door->upstreamRoom = player->CurrentRoom();
        partner->WarpToPoint(away);
        player->WarpToPoint({12.25f, 10.5f});
        RunFrames();
        // Walks up against the door for 20 frames. He is told nothing yet: the word comes if he
        // stays for about 60 more, and is gone after another 120, with the door still shut.
        InputFeed::Key(KeyCode::W, true);
        RunFrames(20);
        InputFeed::Key(KeyCode::W, false);
        EXPECT_FALSE(isTold());
        RunFrames(60);
        EXPECT_TRUE(isTold()) << "he stands before a shut door, and doesn't know why";
        RunFrames(120);
        EXPECT_TRUE(!isTold() && !door->IsOpen());

        // With both at the door it has to open, though nobody touches it anew.
        partner->WarpToPoint(player->transform()->Position());
        RunFrames(70);
        EXPECT_TRUE(door->IsOpen());
        // The next turn puts its own door at the same place.
        door->gameObject()->Destroy();
    }
}

// He must get in, or the ghost out.
TEST_F(RemotePlayerTest, FindsNoDoorsShutWhereNobodyIsLeftToFight) {
    RoomHandler* room = player->CurrentRoom();
    auto* enemy =
        GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), Vector3(12, 8, 0))->GetComponent<AIActor>();
    // Made by Instantiate and not by Spawn, which takes the room, so the enemy is tied to it by
    // hand. It lives to the end: the doors must open because nobody is left to fight it, not
    // because it is beaten.
    enemy->parentRoom = room;
    room->RegisterEnemy(enemy);
    room->SealRoom();
    player->IsGhost = true;
    player->healthHaver()->ForceSetCurrentHealth(0);
    RunFrames(200);
    EXPECT_TRUE(room->IsSealed()) << "the partner fights on";
    partner->healthHaver()->ForceSetCurrentHealth(0);
    RunFrames(200);
    EXPECT_FALSE(room->IsSealed());
}

// Both were as quick.
TEST_F(RemotePlayerTest, TakesOnlyWhatStillLiesThere) {
    auto make = [] {
        auto* item = GameObject::Create("Item")->AddComponent<BasicStatPickup>();
        item->PickupObjectId = 9001;
        item->NetCustomObjectId = "Item1";
        return Ref<PickupObject>(item);
    };
    // Both bear the same net id, as if two copies of one item were taken in the same moment.
    Ref<PickupObject> mine = make(), lying = make();
    mine->Pickup(player);
    Hear({2606697901, 1104500204}, std::string("Item1"));
    // Told twice: the first call removes the one that lies there, and the second finds nothing
    // more to take. The one in the player's bag has that id, too, and must be left alone.
    Hear({2606697901, 1104500204}, std::string("Item1"));
    RunFrames();
    EXPECT_TRUE(mine);
    EXPECT_FALSE(lying);
}

TEST_F(RemotePlayerTest, KicksTheBraziersOneAfterTheOther) {
    auto place = [&](Vector2 offset) {
        const Vector2 at = Vector2(partner->transform()->Position()) + offset;
        return GameObject::Instantiate(OrvikResources::Load("Props/Brazier"), Vector3(at.x, at.y, at.y))
            ->GetComponent<BrazierController>();
    };
    // One stands 1.5 to his right, the other 3.5 to his left, so it is clear which of them he
    // reaches first.
    BrazierController *near = place({1.5f, 0}), *far = place({-3.5f, 0});
    RunFrames(5);
    // Both are placed well within ten units. After the kick the distance that a brazier gives must
    // be beyond that, so it isn't offered for another one.
    auto isThere = [&](BrazierController* brazier) {
        return brazier->GetDistanceToPoint(partner->CenterPosition()) < 10;
    };
    Hear({3122097730, 980495325}, 1.0f);
    EXPECT_TRUE(!isThere(near) && isThere(far));
    Hear({3122097730, 980495325}, 3.0f);
    EXPECT_FALSE(isThere(far));
}

// Where the partner's copy goes, his own peer says. Whoever steps into the portal after him isn't kept out of it.
TEST_F(RemotePlayerTest, LeavesPortalsToThePlayerOfThisPeer) {
    const Vector3 start = player->transform()->Position();
    const auto place = [](Vector3 point) {
        GameObject* portal = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/WarpWing_Portal"), point);
        return portal->GetComponent<WarpWingPortalController>();
    };
    // The portals lie 4 apart across and 4 down, about 5.7 in all. With less than 2 counted as
    // being at one, nobody can be at both.
    WarpWingPortalController *here = place(start + Vector3(0, 2, 0)), *there = place(start + Vector3(4, -2, 0));
    here->pairedPortal = there;
    there->pairedPortal = here;
    RunFrames(5);
    const auto isAt = [](const PlayerController* hero, const WarpWingPortalController* portal) {
        return Vector2::Distance(hero->specRigidbody()->UnitCenter(), portal->specRigidbody()->UnitCenter()) < 2;
    };
    for (PlayerController* hero : {partner.Get(), player.Get()}) {
        hero->specRigidbody()->ForceAlwaysUpdate = true;  // as somebody who walks
        // WarpToPoint moves the transform, but the portal meets the body, whose centre lies
        // elsewhere. The difference is taken off, so that the body ends up right in the portal.
        const Vector2 feet = hero->specRigidbody()->UnitCenter() - Vector2(hero->transform()->Position());
        hero->WarpToPoint(here->specRigidbody()->UnitCenter() - feet);
        RunFrames(60);
        EXPECT_EQ(isAt(hero, there), hero == player) << hero->Name();
        EXPECT_EQ(isAt(hero, here), hero == partner) << hero->Name();
    }
}

// Called away from a fight that he had alone, he may go back to it.
// Online it goes on behind the menu's wall.
TEST_F(RemotePlayerInCastleTest, IsSaidToFightWhereAMenuHidesIt) {
    const auto told = [] { return MenuPages::PauseMenu()->NoticeLabel->Text(); };
    GameManager::Instance()->Pause();
    RunFrames(5);
    EXPECT_EQ(told(), "");
    // A room next door: the partner's fight there must be told to a player who has no enemies of
    // his own around him.
    RoomHandler* room = player->CurrentRoom()->connectedRooms.front();
    const Vector2 middle = room->GetCenterCell().ToCenterVector2();
    partner->WarpToPoint(middle);
    AIActor::Spawn(OrvikResources::Load<AIActor>("Enemies/Kin"), middle, room);
    RunFrames(5);
    EXPECT_NE(told().find("is fighting"), std::string::npos) << told();
    player->WarpToPoint(middle);
    RunFrames(5);
    EXPECT_FALSE(GameManager::Instance()->IsPaused()) << "a fight of his own takes the menu away";
    // Opened again in the midst of his own fight, the menu has another notice, which speaks of him
    // and not of the partner.
    GameManager::Instance()->Pause();
    RunFrames(5);
    EXPECT_EQ(told(), "Enemies are near you.");
}

TEST_F(RemotePlayerInCastleTest, ChangesNoMusicByAFightElsewhere) {
    using State = DungeonFloorMusicController::DungeonMusicState;
    DungeonFloorMusicController* music = GameManager::Instance()->DungeonMusicController();
    music->SwitchToState(State::SHOP);
    // Says that the room next door is cleared, while the player is still in his own.
    music->NotifyRoomEnemiesCleared(*player->CurrentRoom()->connectedRooms.front());
    // 1380 frames, for the music might change with a delay after such a message.
    RunFrames(23 * 60);
    EXPECT_EQ(music->CurrentState(), State::SHOP);
}

TEST_F(RemotePlayerInCastleTest, EndsATalkByCarryingThePlayerOff) {
    const Vector2 entrance = player->transform()->Position();
    const std::vector<TalkDoerLite*> talkers = FindAll<TalkDoerLite>(true);
    // This search does more than look. It carries the player to one talker after another and
    // speaks to each, and ends with the first who holds him, so afterwards he stands there in the
    // middle of a talk. Whoever is in the player's current room is passed over, since leaving has
    // to mean another room.
    const auto found = std::ranges::find_if(talkers, [&](TalkDoerLite* talker) {
        if (!talker->ParentRoom() || talker->ParentRoom() == player->CurrentRoom()) return false;
        player->WarpToPoint(talker->ParentRoom()->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
        RunFrames(60);
        talker->Interact(player);
        RunFrames(30);
        return talker->HasPlayerLocked();
    });
    ASSERT_NE(found, talkers.end());
    player->WarpToPoint(entrance);
    RunFrames(30);
    EXPECT_TRUE(!(*found)->HasPlayerLocked() && !player->IsTalking && player->AcceptingAnyInput());
    // The key that would bring the next line is pressed far away from the talker. It must neither
    // go on with the talk nor take the player's input.
    InputFeed::Key(KeyCode::Return, true);
    RunFrames(3);
    InputFeed::Key(KeyCode::Return, false);
    RunFrames(60);
    EXPECT_TRUE(!(*found)->IsTalking() && player->AcceptingAnyInput()) << "he would go on from afar";
    player->WarpToPoint((*found)->ParentRoom()->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
    RunFrames(120);
    (*found)->Interact(player);
    RunFrames(30);
    EXPECT_TRUE((*found)->HasPlayerLocked()) << "he has more to say";
}

TEST_F(RemotePlayerInCastleTest, IsGivenWhatSomebodyOwesHimThoughHeIsCarriedOff) {
    const Vector2 entrance = player->transform()->Position();
    const RoomHandler* room = GameManager::Instance()->Dungeon()->data->rooms.back();
    const Vector2 place = room->GetCenterCell().ToCenterVector2();
    player->WarpToPoint(place);
    RunFrames(60);
    auto* pistol = GameObject::Instantiate(OrvikResources::Load("Props/AncientPistol"), Vector3(place))
                       ->GetComponent<TalkDoerLite>();
    // Set before a frame is run, so that the machine begins in this state.
    pistol->scriptrailFsm()->startState = "Arrived";
    RunFrames(120);
    pistol->Interact(player);
    RunFrames(30);
    ASSERT_TRUE(pistol->HasPlayerLocked());
    player->WarpToPoint(entrance);
    RunFrames(30);
    // The talk was cut off, but its states must have run to the last one, and the flag that it
    // grants on the way must be set.
    EXPECT_EQ(pistol->scriptrailFsm()->ActiveState()->name, "Gone");
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::ANCIENT_PISTOL_ACTIVE_IN_FOYER));
}

TEST_F(RemotePlayerTest, HasWonWithHisPartnerBeforeTheCredits) {
    GameStatsManager::Load(2);
    GameStatsManager::Instance()->SetFlag(TombrelFlags::BOSSKILLED_DIZE, true);
    Book::RecordVictory();
    // Reads the saved game into an object of its own, so that the flag is looked for in what was
    // written and not in the running game.
    Ref<GameStatsManager> saved;
    ASSERT_TRUE(SaveManager::Load(SaveManager::GameSave(), saved));
    EXPECT_TRUE(saved->GetFlag(TombrelFlags::BOSSKILLED_DIZE));
}

TEST_F(RemotePlayerInCastleTest, LeavesNoDoorsShutBehindAGuest) {
    const RoomHandler* home = player->CurrentRoom();
    const Vector2 start = player->transform()->Position();
    const auto& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    // An ordinary room that is no shop and has enemies who must be beaten: one that shuts when
    // somebody enters.
    const auto fight = std::ranges::find_if(rooms, [](const RoomHandler* room) {
        return room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::NORMAL && !room->IsShop &&
               room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
    });
    ASSERT_NE(fight, rooms.end());
    const auto place = (*fight)->GetRandomAvailableCell(IntVector2(2, 2), CellTypes::FLOOR);
    ASSERT_TRUE(place);
    player->WarpToPoint(place->ToCenterVector2());
    RunFrames(10);
    ASSERT_TRUE((*fight)->IsSealed());
    // He goes in as the host, which seals the room, and leaves as a guest. The enemies are still
    // alive, so his leaving has to be what opens it.
    Network::SetRole(false, true);
    player->WarpToPoint(start);
    RunFrames(10);
    EXPECT_EQ(player->CurrentRoom(), home);
    EXPECT_FALSE((*fight)->IsSealed());
    Network::SetRole(true, true);
}

// This peer leads them, and doesn't see them.
TEST_F(RemotePlayerInCastleTest, IsFoughtElsewhereByEnemiesWhoMoveAbout) {
    constexpr float kFar = 50;
    const auto& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    const auto far = std::ranges::find_if(rooms, [&](const RoomHandler* room) {
        return room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::NORMAL &&
               Vector2::Distance(room->area->Center(), player->CenterPosition()) > kFar;
    });
    ASSERT_NE(far, rooms.end());
    const auto place = (*far)->GetRandomAvailableCell(IntVector2(2, 2), CellTypes::FLOOR);
    ASSERT_TRUE(place);
    partner->WarpToPoint(place->ToCenterVector2());
    AIActor* enemy = AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Censer"), *place, *far);
    enemy->SetEnabled(true);  // as whoever comes in does
    enemy->SetHasBeenEngaged(true);
    RunFrames(60);
    // Measured after 60 frames, so that its arrival isn't taken for walking about.
    const Vector2 before = enemy->CenterPosition();
    float furthest = 0;
    // Keeps the greatest distance of 30 looks, ten frames apart, because an enemy who moves about
    // may be near its starting point again when the time is up.
    for (int i = 0; i < 30; ++i) {
        RunFrames(10);
        furthest = std::max(furthest, Vector2::Distance(enemy->CenterPosition(), before));
    }
    EXPECT_GT(furthest, 2);
}

TEST_F(RemotePlayerInCastleTest, CanBeCalledFromAnotherRoom) {
    for (const UIWindowId id : {UIWindowId::Main, UIWindowId::Battle}) GameEntry::UI()->OpenWindow(id);
    const auto* window = As<UIMainWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Main));
    const auto isOffered = [&] { return window->summonPlayerBtn->gameObject()->IsActiveSelf(); };
    RunFrames(360);
    EXPECT_FALSE(isOffered()) << "he stands there";

    const auto& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    // Neither the player's own room nor one with enemies left, so that the partner only stands
    // elsewhere and isn't in a fight.
    const auto other = std::ranges::find_if(rooms, [&](const RoomHandler* room) {
        return room != player->CurrentRoom() && !room->area->IsProceduralRoom &&
               !room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
    });
    ASSERT_NE(other, rooms.end());
    partner->WarpToPoint((*other)->Epicenter.ToCenterVector2());
    RunFrames(120);
    EXPECT_TRUE(isOffered());
    // After the click the call must be shown and the button gone, so that he can't be called a
    // second time meanwhile.
    window->summonPlayerBtn->Click();
    RunFrames(2);
    EXPECT_TRUE(ITeamCalls::Instance()->CallTeamIsShow());
    EXPECT_FALSE(isOffered());
}

// What nobody must lose flies to whoever goes on. Only he who plays here can use it.
TEST_F(RemotePlayerInCastleTest, TakesNoKeyThatAGhostWillNeed) {
    constexpr int kCellKey = 1340;
    const auto& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    const auto far = std::ranges::find_if(
        rooms, [&](const RoomHandler* room) { return room != player->CurrentRoom() && !room->area->IsProceduralRoom; });
    ASSERT_NE(far, rooms.end());
    player->PublicBecomeGhost();
    // The key lies in a far room, where neither of them is. For 30 frames the partner is the one
    // still alive, and yet it must not go to him; it waits until the player is back.
    GameObject::Instantiate(PickupObjectDatabase::GetById(kCellKey)->gameObject(), (*far)->Epicenter.ToVector3());
    RunFrames(30);
    EXPECT_TRUE(partner->additionalItems.empty());
    player->ResurrectFromBossKill();
    RunFrames(200);
    EXPECT_EQ(player->additionalItems.size(), 1u);
}

// What some weeks give to two.
TEST_F(RemotePlayerTest, HelpsHisPartnerInTheWeekThatSaysSo) {
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    RunFrames(5);
    ServerConfigComponent* server = GameEntry::ServerConfig();
    // The configuration comes by a routine, so it can be read some frames later and not at once.
    server->StartRoutine(server, server->DownloadServerConfig());
    RunFrames(5);
    DataCenterComponent* center = GameEntry::DataCenter();
    center->SetNetGameMode(NetGameModeEnum::WeekChallenge);
    center->CurWeekChallengeDifficultyLevel = 1;
    // A reference into the configuration itself: writing to it changes the word in force without
    // another download.
    int& word = server->WordChallengeServerConfig()->UseWordGroup.at(0);

    word = static_cast<int>(WordChallengeWordType::双剑合璧);
    const auto speedAt = [this](float distance) {
        partner->WarpToPoint(player->CenterPosition() + Vector2(distance, 0));
        RunFrames(10);
        return player->stats->GetStatValue(PlayerStatsStatType::MovementSpeed);
    };
    // 14 units apart they are too far for the word to help. At 2 it adds exactly 1, and at 14
    // again the bonus must be gone, not kept or added twice.
    const float usual = speedAt(14);
    EXPECT_EQ(speedAt(2), usual + 1);
    EXPECT_EQ(speedAt(14), usual);

    word = static_cast<int>(WordChallengeWordType::免费复活);
    // Somebody has to be left to beat: the player dies while this enemy lives, and its death
    // afterwards is what brings him back.
    AIActor* enemy = AIActor::Spawn(OrvikResources::Load("Enemies/Wick")->GetComponent<AIActor>(), IntVector2(30, 12),
                                    player->CurrentRoom());
    RunFrames(5);
    player->healthHaver()->ApplyDamage(100, {}, "test", CoreDamageTypes::None, DamageCategory::Normal, true);
    RunFrames(400);
    ASSERT_TRUE(player->IsGhost);
    enemy->healthHaver()->ApplyDamage(1000, {}, "test");
    RunFrames(400);
    EXPECT_FALSE(player->IsGhost);
    EXPECT_TRUE(player->healthHaver()->IsAlive());
    center->SetNetGameMode(NetGameModeEnum::SingleStory);
}

TEST_F(RemotePlayerTest, NoPetThatIsLeftBehindLeadsPlayersAwayAgain) {
    const Ref<GameObject> gate = LoadTemplate(R"(
        name: ForgeToEndTimesWarpPoint
        components:
          - SpeculativeRigidbody:
              ForceAlwaysUpdate: true
              PixelColliders: [{CollisionLayer: Trap, IsTrigger: true, ColliderGenerationMode: Manual, ManualWidth: 16, ManualHeight: 16}]
          - WarpPointHandler: {warpTarget: WARP_I}
    )");
    // Two gates from one template, so with the same name and target. This one lets nobody in and
    // is where the other leads.
    GameObject::Instantiate(gate, Vector2(30, 3))->GetComponent<WarpPointHandler>()->OnlyReceiver = true;
    auto* way = GameObject::Instantiate(gate, Vector2(6, 3))->GetComponent<WarpPointHandler>();
    RunFrames(3);
    const Vector2 place = player->transform()->Position(), entrance = way->specRigidbody()->UnitCenter();
    // Something that isn't a player lies in the entrance for 60 frames, and the player must stay
    // exactly where he is.
    GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), entrance);
    RunFrames(60);
    EXPECT_EQ(Vector2(player->transform()->Position()), place);
    // Sets him so that the centre of his body, not his transform, is two units below the entrance.
    // From there he walks up into it by himself.
    player->WarpToPoint(place + entrance - player->specRigidbody()->UnitCenter() - Vector2(0, 2));
    InputFeed::Key(KeyCode::W, true);
    RunFrames(30);
    InputFeed::Key(KeyCode::W, false);
    RunFrames(60);
    // The far gate stands at 30 and the near one at 6, so beyond 29 he has gone through.
    EXPECT_GT(player->transform()->Position().x, 29);
}
