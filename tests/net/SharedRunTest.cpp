/*
 * Plays scenes for two, with host and guest in separate processes, and checks that both worlds
 * come to the same result. A test hands one lambda to PlayTogether, which runs in both processes
 * with isHost telling them apart, so its variables and the statics exist once per process and just
 * the network joins them. Meet is the barrier between steps; a side that skips one leaves the
 * other waiting unless it has left the session. Say and StandStillUntil pass the game's own
 * traffic by and serve where one peer has to be silent. ExpectToSee compares the worlds by letting
 * each peer describe its own and matching the text with what the other one sees.
 */
#include "../text/Conversation.h"
#include "SharedRunFixture.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "app/UIComponent.h"
#include "bosses/tower/TowerBossController.h"
#include "bosses/tower/TowerBossParts.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/shots/Projectile.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Renderer.h"
#include "guikit/qvButton.h"
#include "items/IPlayerInteractable.h"
#include "items/IShareItem.h"
#include "items/PassiveItem.h"
#include "items/active/TeleporterPrototypeItem.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "items/pickups/SharedPickups.h"
#include "items/shops/BaseShopController.h"
#include "items/shops/SellCellController.h"
#include "net/NetAutoSelectMyPlayerProcess.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerStateNbe.h"
#include "net/SpawnManagerEx.h"
#include "physics/LinearCastResult.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerStats.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameOptions.h"
#include "run/HostsChoices.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunFloor.h"
#include "run/RunKeeper.h"
#include "run/RunStatic.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/actions/CarriedPickups.h"
#include "text/actions/SetExoticPlayerFlag.h"
#include "ui/DezavazovivDeathPageController.h"
#include "world/HeartDispenser.h"
#include "world/InteractableLock.h"
#include "world/SpawnManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/KickableObject.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/carts/MineCartController.h"
#include "world/debris/DebrisObject.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"
#include "world/elevators/UsableBasicWarp.h"

namespace {

// What a player is and has, as his own peer says and as the other one sees it.
std::string s_told;
// The event goes to the others, so s_told holds the partner's words and not one's own, though both
// peers tell under the same name.
const WorldEvent<std::string> s_tellWhatIHave("TestWhatIHave", EventPath::ToOthers,
                                              [](const std::string& told) { s_told = told; });
Vector2 s_toldPlace;
const WorldEvent<Vector2> s_tellPlace("TestPlace", EventPath::ToOthers, [](Vector2 told) { s_toldPlace = told; });
// Guns stand in the order of the inventory, then the one in hand in parentheses, or -1 for none;
// passive and active items follow in one list. Guns 12 and 540 with the second in hand read "guns
// 12 540 (540), items". The order counts in comparisons. An id in a list has a space before it and
// the one in hand has not, which matters to whoever searches the text for an id.
std::string Describe(const PlayerController* player) {
    std::string text = Format("{0} {1}, guns", player->CharacterPrefabPath, player->CostumeId);
    for (const Ref<Gun>& gun : player->inventory->AllGuns()) text += Format(" {0}", gun->PickupObjectId);
    text += Format(" ({0}), items", player->CurrentGun() ? player->CurrentGun()->PickupObjectId : -1);
    for (const Ref<PassiveItem>& item : player->passiveItems) text += Format(" {0}", item->PickupObjectId);
    for (const Ref<PlayerItem>& item : player->activeItems) text += Format(" {0}", item->PickupObjectId);
    const HealthHaver& health = *player->healthHaver();
    return text + Format(", {0} of {1} health{2}{3}", health.GetCurrentHealth(), health.GetMaxHealth(),
                         health.IsDead() ? ", dead" : "", player->IsGhost ? ", a ghost" : "");
}

struct SharedRunTest : SharedRunFixture {
    // This side describes its copy of the partner, and the partner describes himself. As both
    // peers run it, each of the two players is compared once.
    static void ExpectSameOnBoth() {
        ExpectToSee([] { return Describe(Partner()); }, [] { return Describe(Own()); });
    }
    // What the other peer has to tell, once both know everything.
    template <class See, class Tell>
    static void ExpectToSee(See see, Tell tell) {
        // The text is cleared between two meetings. The first makes sure that the partner has
        // finished what he did before, the second that he doesn't tell anything new until this
        // side has cleared; otherwise a text from an earlier comparison could be taken for the
        // answer.
        Meet();
        s_told.clear();
        Meet();
        Wait([&] {
            // Told anew in each round, since the state may still be changing while it travels. A
            // side that is content stops telling, but its last text stays in s_told over there,
            // and the other view can still catch up with it.
            s_tellWhatIHave.Tell(tell());
            return !s_told.empty() && see() == s_told;
        });
        // The result of the wait is not looked at: if it ran out, this comparison fails and prints
        // both texts.
        EXPECT_EQ(see(), s_told);
        Meet();
    }
    // Armour goes first, so that the blow falls on the health. The name of the source is what the
    // last page later gives as the killer.
    static void Die() {
        Own()->healthHaver()->SetArmor(0);
        Own()->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    }
    // Looks into both players without asking whether they exist, so it is for moments when neither
    // is away or loading.
    static bool AreAlive() {
        return !Own()->IsGhost && !Partner()->IsGhost && Own()->healthHaver()->IsAlive() &&
               Partner()->healthHaver()->IsAlive();
    }
    // Returns false if the hall has not come up within the frames of Wait, so callers assert the
    // result before they go back to the run.
    static bool LeaveForMenu() {
        GameManager::LeaveToModeSelect(false, false, false);
        return Wait([] { return Foyer::FoyerExist() && !Game().IsLoadingLevel(); });
    }
    // As the title offers it.
    static void GoBackToRun() {
        // Mode and the wish to continue are set before the connection starts. It returns at once;
        // the caller waits for the arrival with AreOnFloor.
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
        GameEntry::DataCenter()->IsContinueDouble = Dungeon::ShouldAttemptToLoadFromMidgameSave = true;
        ClientNetPortal::Instance()->StartClient();
    }
    // Serves both sides of a return: the guest waits with it until his floor has been loaded
    // again, the host until his partner's body is there once more.
    static bool AreOnFloor() { return Game().Dungeon() && !Game().IsFoyer() && !Game().IsLoadingLevel() && Partner(); }
};

}  // namespace

// First the host dies and then the guest. In the first round isVictim is true on the host and
// false on the guest, in the second the other way round, so both directions of the news are tried
// with the same steps.
TEST_F(SharedRunTest, AGhostComesBackToBothOnce) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        for (bool isHostToDie : {true, false}) {
            const bool isVictim = isHost == isHostToDie;
            if (isVictim) Die();
            ASSERT_TRUE(Wait([&] { return (isVictim ? Own() : Partner())->IsGhost; }));
            EXPECT_FALSE(Game().IsPaused());
            RunFrames(120);
            ExpectSameOnBoth();
            PlayerController* ghost = isVictim ? Own() : Partner();
            // The copy may have been raised already by what the other peer has told. The question
            // keeps this side from raising it a second time, which the count of revivals below
            // would show.
            if (ghost->healthHaver()->IsDead()) ghost->ResurrectFromBossKill();  // on both, as a boss's reward does
            EXPECT_TRUE(Wait(AreAlive));
            RunFrames(120);
            if (isVictim) EXPECT_EQ(ghost->reviveCount, 1);  // by which his own wounds go
            ExpectSameOnBoth();
        }
    });
}

// The guest dies, and the host revives his copy of him. The guest's own body does nothing by
// itself here, so it comes to life only if the host's deed reaches it.
TEST_F(SharedRunTest, AGhostComesOutOfTheChestForBoth) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        if (!isHost) Die();
        ASSERT_TRUE(Wait([&] { return (isHost ? Partner() : Own())->IsGhost; }));
        RunFrames(60);
        ExpectSameOnBoth();
        const auto place = [](const PlayerController* player) { return player->specRigidbody()->UnitCenter(); };
        // Each peer reckons a place from his own position, but the host's alone is used, three
        // units to his right. That is why the distance is measured on the host only; the guest's
        // value would be another one.
        const Vector2 chest = place(Own()) + Vector2(3, 0);
        if (isHost) Partner()->ResurrectFromChest(chest);
        EXPECT_TRUE(Wait(AreAlive));
        RunFrames(120);
        if (isHost) EXPECT_LT(Vector2::Distance(place(Partner()), chest), 1.5f);
        ExpectSameOnBoth();
    });
}

// Whom the living host would lead.
TEST_F(SharedRunTest, AGuestClimbsByHimselfWhenTheHostIsAGhost) {
    // The same climb is tried twice. While the host lives, the guest's use of the ladder moves
    // neither of them; once the host is a ghost, it has to take both up, as both sides expect the
    // second result.
    PlayTogether([](bool isHost) {
        constexpr Vector2 kFoot(28, 3);
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        // Made by each peer in his own world at the same place, so nothing about the ladder itself
        // needs the network. The height is repeated as the depth.
        auto* ladder = GameObject::Instantiate(OrvikResources::Load("Props/Ladder"), Vector3(kFoot.x, kFoot.y, kFoot.y))
                           ->GetComponent<UsableBasicWarp>();
        const auto climb = [&] {
            // Both are put at the foot again before each try, and the guest acts after both stand
            // there. The result is whether one is more than 3 units from the foot afterwards; who
            // has stayed gives about 0.
            Own()->WarpToPoint(kFoot);
            RunFrames(10);
            Meet();
            if (!isHost) ladder->Interact(Own());
            RunFrames(60);
            return Vector2::Distance(Own()->CenterPosition(), kFoot) > 3;
        };
        EXPECT_FALSE(climb());
        // The host must not die until the guest has measured the first try, or it could succeed
        // after all.
        Meet();
        if (isHost) Die();
        ASSERT_TRUE(Wait([&] { return (isHost ? Own() : Partner())->IsGhost; }));
        EXPECT_TRUE(climb());
        Meet();
    });
}

// As after the great boss above the last floor, where no other way leads on.
TEST_F(SharedRunTest, AGhostFollowsAGuestDownAPitToTheNextFloor) {
    // The way down is set for both players on both peers, and they meet before the guest jumps, so
    // that no copy lacks it. He alone falls; the ghost has to arrive on the same floor without a
    // step of his own.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        if (isHost) Die();
        ASSERT_TRUE(Wait([&] { return (isHost ? Own() : Partner())->IsGhost; }));
        for (PlayerController* player : Game().AllPlayers()) player->LevelToLoadOnPitfall = "tt_castle";
        Meet();
        if (!isHost) Own()->ForceFall();
        EXPECT_TRUE(Wait([] {
            // While a floor is loaded either body may be missing, so both are asked for before the
            // name of the floor counts.
            return Game().Dungeon() && !Game().IsLoadingLevel() && Own() && Partner() &&
                   RunFloor::Current().dungeonSceneName == "tt_castle";
        }));
    });
}

// Whoever was away when the boss of that floor fell goes on alone later, maybe.
TEST_F(SharedRunTest, WhoComesBackFindsTheWayDownThePits) {
    // The host opens the way while the guest loads the floor anew by himself, and with it loses
    // what he knew of it. Afterwards the pits have to lead on for his new body as well as for the
    // partner's.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        if (isHost) {
            RunKeeper::OfFloor()->LeadDownPits();
        } else {
            Game().LoadCustomLevel("tt_castle");
            // Two waits, because the old floor is still there right after the call. Without the
            // first one the second would be met at once, before anything has been loaded.
            ASSERT_TRUE(Wait([] { return Game().IsLoadingLevel(); }));
            ASSERT_TRUE(Wait([] { return !Game().IsLoadingLevel() && Own() && Game().Dungeon(); }));
        }
        EXPECT_TRUE(Wait([] { return Partner() && Partner()->LevelToLoadOnPitfall == "tt_forge"; }));
        EXPECT_TRUE(Wait([] { return Own()->LevelToLoadOnPitfall == "tt_forge"; }));
        Meet();
    });
}

// The host takes his hero first, and the guest just confirms what he is offered. If that were the
// host's hero, he would get no body and the last wait would run out.
TEST_F(SharedRunTest, WhoComesLaterIsOfferedAHeroWhomNobodyPlays) {
    PlayTogether([](bool isHost) {
        if (isHost) Choose("PlayerRogue");  // the first in the row
        // The host has nothing to wait for here and passes at once; the guest waits until he sees
        // the host's hero and may choose.
        ASSERT_TRUE(Wait([&] { return isHost || (Partner() && Foyer::Instance()->IsWaitingSelect); }));
        RunFrames(60);
        if (!isHost) InputFeed::Key(KeyCode::Return, true);
        EXPECT_TRUE(Wait([&] { return Own() && Partner(); }));
    });
}

// EnterHub has marked this lesson as read, so it is set back to 0 to let its window open for both.
TEST_F(SharedRunTest, ANewPairReadsInTheHallWhatTwoDoTogether) {
    PlayTogether([](bool isHost) {
        Preferences::SetInt("Wir_Tut_6", 0);
        // The hero is made without Choose, which would go on waiting until he accepts input.
        GameEntry::DataCenter()->CachePlayerPrefab = isHost ? "PlayerRogue" : "PlayerMarine";
        Game().AutoCreateLastPlayer();
        EXPECT_TRUE(Wait([] { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::Tutorial); }));
        Meet();
    });
}

// He may have accepted an invitation late, or typed the room's password for long.
TEST_F(SharedRunTest, WhomTheHostLeadsOnBeforeHeHasChosenPlaysAHeroWhomNobodyPlays) {
    // GoDown can't be used here: it first waits for the partner, and the guest has no hero yet. So
    // the host leaves the hall by hand as soon as the guest stands before the choice.
    PlayTogether([](bool isHost) {
        if (isHost) Choose("PlayerRogue");
        ASSERT_TRUE(Wait([&] { return isHost || (Partner() && Foyer::Instance()->IsWaitingSelect); }));
        Meet();
        if (isHost) {
            Foyer::Instance()->OnDepartedFoyer();
            Game().LoadCustomLevel("tt_mines");
        }
        ASSERT_TRUE(Wait([&] {
            // The key goes down for two frames in ten, as in frames 0 and 1, and is up in frames 2
            // to 9. So it is pressed afresh again and again instead of being held, whatever moment
            // the host's departure falls on.
            if (!isHost) InputFeed::Key(KeyCode::Return, Time::FrameCount() % 10 < 2);  // he goes on choosing
            return !Game().IsFoyer() && !Game().IsLoadingLevel() && Own() && Partner();
        }));
        // Different heroes show that he was not given the one already in play, and the gun and the
        // input that he got a whole player and not an empty body.
        EXPECT_NE(Own()->CharacterPrefabPath, Partner()->CharacterPrefabPath);
        EXPECT_TRUE(Own()->CurrentGun());
        EXPECT_TRUE(Wait([] { return Own()->AcceptingAnyInput(); }));
        Meet();
    });
}

// Also where the room has forgotten whom he played, and while his partner is on the way to the next floor.
TEST_F(SharedRunTest, WhoComesBackToTheRunPlaysTheHeroWhoseThingsWaitForHim) {
    // The guest earns coins, leaves for the menu and comes back, while the host goes on to another
    // floor. Both the hero and his purse have to be found again there, though the floor on which
    // he left is gone.
    PlayTogether([](bool isHost) {
        constexpr int kCoins = 37;
        Choose(isHost ? "PlayerRogue" : "PlayerGuide");
        GoDown(isHost, "tt_castle");
        if (!isHost) Own()->carriedConsumables.SetCurrency(kCoins);
        RunFrames(150);  // until his partner has heard of it
        Meet();
        if (isHost) {
            // The host must see him gone before he loads the next floor, else the guest would be
            // taken along instead of coming back.
            ASSERT_TRUE(Wait([] { return !Partner(); }));
            Game().LoadCustomLevel("tt_mines");
        } else {
            // A third hero stands as the last one played, so that a return which went by this
            // setting would show up as the Pilot.
            GameManager::Options()->LastPlayedCharacter = PlayableCharacters::Pilot;
            ASSERT_TRUE(LeaveForMenu());
            GoBackToRun();
        }
        ASSERT_TRUE(Wait(AreOnFloor));
        RunFrames(60);
        const PlayerController* guest = isHost ? Partner() : Own();
        EXPECT_EQ(guest->CharacterPrefabPath, "PlayerGuide");
        // Asked on the guest alone, whose own purse it is; the name of the hero is checked on
        // both.
        if (!isHost) EXPECT_EQ(guest->carriedConsumables.Currency(), kCoins);
        Meet();
    });
}

// They depend on what he had found and met before, and while his floor is made again he has no hero yet.
TEST_F(SharedRunTest, WhoComesBackFindsTheChestsAndHeartsThatHeHasLeft) {
    // A multiset, so that two chests of one kind count as two while the order in which they are
    // found doesn't matter.
    const auto chests = [] {
        std::multiset<std::string> names;
        for (const Chest* chest : FindAll<Chest>(true)) names.insert(chest->Name());
        return names;
    };
    // Either peer remembers his own chests and hearts and compares after the guest's return. The
    // host's values must stay as they were, too, and not be replaced by what the guest brings
    // along.
    PlayTogether([chests](bool isHost) {
        constexpr float kFinds = 5;
        constexpr int kHisHearts = 3, kHostsHearts = 1;
        Choose(isHost ? "PlayerRogue" : "PlayerGuide");
        // The repeatable draws, the finds and the number of chests are set before the floor is
        // made, since its chests depend on them.
        Random::RepeatFrom(1);
        Own()->stats->AddFloorMagnificence(kFinds);
        StaticReferenceManager::DChestsSpawnedInTotal = 2;
        GoDown(isHost, "tt_mines");
        const auto before = chests();
        // A reference to the game's own counter and not a copy, so the later assignments change
        // what the game works with. The two numbers, 1 and 3, differ so that a mix-up of the
        // players would be seen.
        int& hearts = HeartDispenser::CurrentHalfHeartsStored;
        hearts = isHost ? kHostsHearts : kHisHearts;
        RunFrames(150);  // until his partner has heard of it
        Meet();
        if (isHost) {
            ASSERT_TRUE(Wait([] { return !Partner(); }));
        } else {
            ASSERT_TRUE(LeaveForMenu());
            // The guest's process lives on through the menu and with it its statics. Without this
            // they would still hold the right values after the return, and the test would pass
            // though nothing had been brought back.
            StaticReferenceManager::DChestsSpawnedInTotal = hearts = 0;  // as in another program
            GoBackToRun();
        }
        ASSERT_TRUE(Wait(AreOnFloor));
        RunFrames(60);
        EXPECT_EQ(chests(), before);
        EXPECT_EQ(hearts, isHost ? kHostsHearts : kHisHearts);
        Meet();
    });
}

// Each has a rainbow chest and a name with the keepers. What one has offered to the other is there once for both, also
// when the other one was away, and what was used is so still. Where the hall's lift has led, the rat gives guns away.
TEST_F(SharedRunTest, WhoComesBackHasNothingOfWhatHisPartnerHasDone) {
    // Five things are followed: one offered before the guest leaves, one while he is away, one
    // just before he goes, and two that he has had and dropped. After his return there has to be
    // exactly one of each, on both sides: none would be a loss, two a gift.
    PlayTogether([](bool isHost) {
        static constexpr int kOffered = 1114, kOfferedMeanwhile = 1002, kOfferedAtLast = 1210;
        static constexpr int kHeart = 1104, kPerfume = 1126;
        // Null where there is none, which the assertion after the arrival relies on.
        const auto rainbowChest = [] {
            const auto chests = FindAll<Chest>(true);
            const auto found = std::ranges::find_if(chests, [](const Chest* each) { return each->IsRainbowChest; });
            return found == chests.end() ? nullptr : *found;
        };
        // Lays a thing at one's own feet and returns what can be offered. The partner learns of it
        // when Share is called, so the guest can prepare his last offer long before he makes it.
        const auto lay = [](int id) {
            GameObject* prefab = PickupObjectDatabase::GetById(id)->gameObject();
            DebrisObject* debris = LootEngine::SpawnItem(prefab, Own()->CenterPosition(), {0, -1}, 1);
            return debris->gameObject()->GetComponentInChildren<IShareItem>();
        };
        IShareItem* lastOffer = nullptr;
        // Things that are taken may still exist as objects, so those are left out. What remains is
        // the number that somebody could still pick up.
        const auto offers = [](int id) {
            return std::ranges::count_if(FindAll<PickupObject>(), [id](const PickupObject* each) {
                return each->PickupObjectId == id && !SpawnManagerEx::IsTaken(each);
            });
        };
        const auto hasRat = [] {
            return std::ranges::count(FindAll<BaseShopController>(true),
                                      BaseShopController::AdditionalShopType::THIEFRAT_SHORTCUT,
                                      &BaseShopController::baseShopType) > 0;
        };
        Choose(isHost ? "PlayerRogue" : "PlayerGuide");
        // The host alone sets the mode and the rules, and does so before the floor is made. That
        // the guest then finds a rainbow chest and the rat as well shows that the choice has
        // reached him in time.
        if (isHost) {
            GameStatsManager::Instance()->rainbowRunToggled = true;
            SetExoticPlayerFlag::TellRules();
            Game().SetCurrentGameMode(GameManager::GameMode::SHORTCUT);
            Game().IsLoadingFirstShortcutFloor = true;
        }
        GoDown(isHost, "tt_castle");
        ASSERT_TRUE(rainbowChest() && hasRat());
        if (isHost) {
            // What the host does here is his own affair: the guest's chest must still be shut
            // after the return, and the empty shops must stay with the host.
            rainbowChest()->Open(Own());
            BaseShopController::s_emptyFutureShops = true;
        } else {
            lay(kOffered)->Share(Own());
            lastOffer = lay(kOfferedAtLast);
            // These two come last into his lists, so back() finds the perfume here and both of
            // them again when he drops them.
            for (const int id : {kHeart, kPerfume})
                LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), Own());
            Own()->UseItem(Own()->activeItems.back());
        }
        RunFrames(150);  // until his partner has heard of it
        Meet();
        EXPECT_EQ(offers(kOffered), 1);
        if (isHost) {
            ASSERT_TRUE(Wait([] { return !Partner(); }));
            // Offered when the guest is surely away, so he can learn of it only on his return.
            lay(kOfferedMeanwhile)->Share(Own());
        } else {
            Own()->DropPassiveItem(Own()->passiveItems.back());
            Own()->DropActiveItem(Own()->activeItems.back());
            // The drop needs a moment before the next offer, but the whole farewell is kept short:
            // the offer has to reach the host by itself and not with a later report of everything.
            RunFrames(2);
            lastOffer->Share(Own());
            RunFrames(10);  // less than until his partner is told how things stand anyhow
            ASSERT_TRUE(LeaveForMenu());
            GoBackToRun();
        }
        ASSERT_TRUE(Wait(AreOnFloor));
        RunFrames(60);
        // Equal to isHost means true on the host and false on the guest, so one line checks both
        // sides.
        EXPECT_EQ(BaseShopController::s_emptyFutureShops, isHost);
        for (const int id : {kOffered, kOfferedMeanwhile, kOfferedAtLast, kHeart, kPerfume})
            EXPECT_EQ(offers(id), 1) << id;
        if (!isHost) EXPECT_FALSE(Own()->HasPassiveItem(kHeart));
        if (!isHost) EXPECT_TRUE(rainbowChest() && !rainbowChest()->IsOpen);
        EXPECT_TRUE(hasRat());
        Meet();
        // Takes the first one with this id without asking whether there is one, so it is for
        // things whose number has just been counted.
        const auto lying = [](int id) {
            const auto all = FindAll<PickupObject>();
            return *std::ranges::find(all, id, &PickupObject::PickupObjectId);
        };
        PickupObject* offered = lying(kOfferedMeanwhile);
        const Vector2 place(offered->transform()->Position());
        // Each tells where the thing lies in his world and then meets the other, so that
        // s_toldPlace is filled before it is read. Small differences are allowed, since it has
        // been thrown and has rolled.
        s_tellPlace.Tell(place);
        Meet();
        EXPECT_LT(Vector2::Distance(place, s_toldPlace), 0.75f);
        // The perfume was used before it was dropped, and it must not be fresh again for whoever
        // finds it, on either side.
        EXPECT_TRUE(As<PlayerItem>(lying(kPerfume))->IsOnCooldown());
        if (!isHost) {
            // The guest takes what was offered while he was away, and below the host waits until
            // it has vanished from his world, too. The heart gives nothing now, because its
            // healing was spent when he first got it.
            offered->Pickup(Own());
            const float health = Own()->healthHaver()->GetCurrentHealth();
            lying(kHeart)->Pickup(Own());
            EXPECT_EQ(Own()->healthHaver()->GetCurrentHealth(), health) << "It has healed him already";
        }
        if (isHost) EXPECT_TRUE(Wait([&] { return offers(kOfferedMeanwhile) == 0; }));
        Meet();
    });
}

// The host opens the trapdoor and goes down alone while the guest stays above. When the guest
// comes back, the room below has to exist in his newly made floor, and he has to stand in it and
// not where he left.
TEST_F(SharedRunTest, WhoComesBackStandsBesideHisPartnerBelowTheTrapdoor) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerGuide");
        GameStatsManager::Instance()->SetFlag(TombrelFlags::BLACKSMITH_BULLET_COMPLETE, true);
        GoDown(isHost, "tt_mines");
        RunFrames(150);  // until his partner has heard of it
        // Null as long as no trapdoor has made its room, so the result also tells whether the room
        // is there. It searches anew at each call, since the guest's rooms are other objects after
        // his return.
        const auto below = []() -> RoomHandler* {
            for (RoomHandler* room : Game().Dungeon()->data->rooms)
                if (RedudizaruzIvuMinesHiddenTrapdoor::LeadsTo(*room)) return room;
            return nullptr;
        };
        if (isHost) {
            FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>()->Open(true);
            RunFrames(60);
            ASSERT_TRUE(below());
            Own()->WarpToPoint(below()->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
            RunFrames(60);
            EXPECT_EQ(Own()->CurrentRoom(), below());
        }
        Meet();
        if (isHost) {
            ASSERT_TRUE(Wait([] { return !Partner(); }));
        } else {
            ASSERT_TRUE(LeaveForMenu());
            GoBackToRun();
        }
        ASSERT_TRUE(Wait(AreOnFloor));
        if (!isHost) {
            RunFrames(60);
            EXPECT_TRUE(below());
            EXPECT_EQ(Own()->CurrentRoom(), below());
        }
        Meet();
    });
}

// The guest chooses, moves on and chooses again while the host answers nothing. Both wishes then
// reach the host together, and the later one has to win on both sides.
TEST_F(SharedRunTest, WhoThinksBetterOfHisHeroOnASlowLinePlaysTheLastOne) {
    PlayTogether([](bool isHost) {
        if (isHost) Choose("PlayerRogue");
        ASSERT_TRUE(Wait([&] { return isHost || (Partner() && Foyer::Instance()->IsWaitingSelect); }));
        Meet();
        RunFrames(60);
        if (isHost) {
            // The host's game runs no frames here, so the guest's requests lie unanswered until
            // the word comes.
            StandStillUntil(Word::GoOn);
        } else {
            // Each key is held for two frames and released before the next. Return appears twice,
            // and the release in between is what makes it count as a second press.
            for (KeyCode key : {KeyCode::Return, KeyCode::RightArrow, KeyCode::Return}) {
                InputFeed::Key(key, true);
                RunFrames(2);
                InputFeed::Key(key, false);
                RunFrames(60);
            }
            EXPECT_FALSE(Own()) << "nobody has answered yet";
            Say(Word::GoOn);
        }
        ASSERT_TRUE(Wait([] { return Own() && Partner(); }));
        EXPECT_EQ((isHost ? Partner() : Own())->CharacterPrefabPath, "PlayerConvict");
        Meet();
    });
}

// Also beside the middle of the gate, and his partner once.
TEST_F(SharedRunTest, WhoWaitsAtTheGateIsToldWhyAgainAndAgain) {
    // The host stands at 46 and the guest at 50, and the guest alone walks against the gate. The
    // notice has to show and go away for both; its second showing is asked of the guest only.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        ASSERT_TRUE(Wait(Partner));
        auto isTold = [] { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::CommonFlyText); };
        // A notice left from the arrival would be taken for the one at the gate, so the screen has
        // to be free of it before anybody goes there.
        ASSERT_TRUE(Wait([&] { return !isTold(); }));
        Meet();
        Own()->WarpToPoint({38, isHost ? 46.0f : 50.0f});
        RunFrames(60);
        Meet();
        if (!isHost) InputFeed::Key(KeyCode::W, true);
        EXPECT_TRUE(Wait(isTold));
        EXPECT_TRUE(Wait([&] { return !isTold(); }));
        if (!isHost) EXPECT_TRUE(Wait(isTold));
        Meet();
    });
}

// Some only come for who is greeted.
TEST_F(SharedRunTest, EachIsGreetedThoughThePartnerIsThereAlready) {
    // Both heroes are in the room before the shop is placed, so nobody enters it in the ordinary
    // way any more. The entry is therefore announced by hand, by each peer for his own hero, and
    // each has to get his greeting.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        const Ref<RoomHandler> room = Own()->CurrentRoom();
        ASSERT_TRUE(Wait([&] { return Partner()->CurrentRoom() == room; }));
        GameObject* shop = GameObject::Instantiate(OrvikResources::Load("Props/CastleShop"), {24, 3, 3});
        shop->GetComponent<BaseShopController>()->ConfigureOnPlacement(room);
        RunFrames(3);
        room->Entered(Own());
        RunFrames(60);
        // The text box hangs below the shop while somebody in it speaks, so its presence is the
        // greeting.
        EXPECT_TRUE(shop->GetComponentInChildren<TextBoxManager>());
        Meet();
    });
}

// The place may be a doorway, where a pixel further he would stick in the wall.
TEST_F(SharedRunTest, WhoIsCalledStandsExactlyWhereHisPartnerDoes) {
    // The two are moved off the grid by parts of a pixel, by -0.03 in height for the host and 0.03
    // for the guest. If the call carried whole pixels only, this remainder would be left and the
    // corners would not agree.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        const Vector2 partOfAPixel(0.03f, isHost ? -0.03f : 0.03f);
        const IntVector2 pixel = Own()->specRigidbody()->Position().PixelPosition();
        Own()->WarpToPoint(PhysicsEngine::PixelToUnit(pixel) + partOfAPixel);
        RunFrames(60);
        Meet();
        // The host calls, and the guest's own peer has to move the body; both then compare the two
        // corners in their own worlds.
        if (isHost) NetPlayerFiringSyncProcess::Bring(Own()->transform()->Position(), true);
        auto corner = [](const PlayerController* player) { return player->specRigidbody()->UnitBottomLeft(); };
        EXPECT_TRUE(Wait([&] { return corner(Own()) == corner(Partner()); }));
        Meet();
    });
}

// Alone he joins whoever has a second device.
TEST_F(SharedRunTest, WhatCirclesAHeroBreaksForBoth) {
    // The guest gets a bubble and two splinters and is hit once. The copy at the host has to lose
    // the same things as his own body does, which the full descriptions before and after the hit
    // compare.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        constexpr int kBubble = 1521, kSplinter = 565;
        if (!isHost)
            for (const int id : {kBubble, kSplinter, kSplinter})
                LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), Own());
        // Looks at the guest on either side: his copy at the host, himself at the guest.
        const auto hasSplinter = [&] { return (isHost ? Partner() : Own())->HasPassiveItem(kSplinter); };
        EXPECT_TRUE(Wait(hasSplinter));
        ExpectSameOnBoth();
        if (!isHost) Own()->healthHaver()->ApplyDamage(0.5f, {1, 0}, "test");
        EXPECT_TRUE(Wait([&] { return !hasSplinter(); }));
        ExpectSameOnBoth();
    });
}

// A boss rides past it in the guest's world.
TEST_F(SharedRunTest, APillarFallsForBoth) {
    // Each peer has a pillar of his own at the same place, and the host's alone is struck. The
    // guest's falls only if the host's blow is passed on.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        const GameObject* pillar =
            GameObject::Instantiate(OrvikResources::Load("Props/MinePillar"), Vector3(12, 10, 10));
        auto* body = pillar->GetComponent<SpeculativeRigidbody>();
        RunFrames(5);
        Meet();
        if (isHost) {
            // Switched off before it gets its parts, so that it doesn't fly off as a real shot; it
            // is needed just as the other body in the collision.
            GameObject* shot = GameObject::Create("VareDezudad_Fast_Projectile");
            shot->SetActive(false);
            shot->AddComponent<Projectile>();
            LinearCastResult touch;
            touch.Overlap = true;
            touch.Contact = {12, 10};
            // The handler reads the touch from this static, which points at a local variable. It
            // has to be set back to null before the block ends, or it would point at something
            // that is gone. SkipCollision is set back as well, so that a handler's answer doesn't
            // reach the next real collision.
            PhysicsEngine::PendingCastResult = &touch;
            body->OnPreRigidbodyCollision(body, nullptr, shot->AddComponent<SpeculativeRigidbody>(), nullptr);
            PhysicsEngine::PendingCastResult = nullptr;
            PhysicsEngine::SkipCollision = false;
        }
        EXPECT_TRUE(Wait([&] { return !body->IsEnabled(); }));
        Meet();
    });
}

// The guest gets a gun and two things of the same kind, and gives all three away. The copy at the
// host has to lose them, too, though they were not dropped where he could see it.
TEST_F(SharedRunTest, WhatSomebodyGivesAwayHisCopyLosesToo) {
    PlayTogether([](bool isHost) {
        constexpr int kGun = 1002, kThing = 565;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        const PlayerController* guest = isHost ? Partner() : Own();
        // Passive things and guns are kept in different lists, so an id is looked for in both.
        const auto has = [&](int id) {
            return guest->HasPassiveItem(id) ||
                   std::ranges::count(guest->inventory->AllGuns(), id, &Gun::PickupObjectId);
        };
        if (!isHost)
            for (const int id : {kGun, kThing, kThing})
                LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(id)->gameObject(), Own());
        EXPECT_TRUE(Wait([&] {
            // Asks for exactly two, because has() would be content with the first one, and the
            // second could then arrive after the others have been taken.
            return has(kGun) && std::ranges::count(guest->passiveItems, kThing, &PassiveItem::PickupObjectId) == 2;
        }));
        Meet();
        if (!isHost) {
            EXPECT_TRUE(CarriedPickups::Take(Own(), kGun));
            EXPECT_TRUE(CarriedPickups::Take(Own(), kThing, 2));
        }
        EXPECT_TRUE(Wait([&] { return !has(kGun) && !has(kThing); }));
        Meet();
    });
}

// The host alone talks to the acolyte, who stands just above him, and becomes another hero by it.
// Both peers look at the host's player, since the guest has to see the change without having heard
// the talk.
TEST_F(SharedRunTest, TheAcolyteTradesPlacesLikeTheOthers) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        ASSERT_TRUE(Wait(Partner));
        Meet();
        if (isHost) {
            GameObject* acolyte = FindObject("Acolyte");
            ASSERT_TRUE(acolyte);
            Own()->WarpToPoint(Vector2(acolyte->transform()->Position()) - Vector2(0, 1));
            RunFrames(20);
            Converse(acolyte->GetComponent<TalkDoerLite>(), Own());
        }
        EXPECT_TRUE(Wait([&] {
            const PlayerController* host = isHost ? Own() : Partner();
            // The old body goes and a new one comes in the exchange, so the player may be missing
            // for some frames.
            return host && host->characterIdentity == PlayableCharacters::CoopCultist;
        }));
        EXPECT_FALSE(GameManager::IsLocalCoop());
        ExpectSameOnBoth();
    });
}

// The host opens the trapdoor, and the room below with its cart appears on both sides. The guest
// must count exactly one: none if he has not heard of it, two if he made one himself and got the
// host's as well.
TEST_F(SharedRunTest, TheCartBelowTheRatsTrapdoorIsThereForBoth) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GameStatsManager::Instance()->SetFlag(TombrelFlags::BLACKSMITH_BULLET_COMPLETE,
                                              true);  // else the rat stays away
        GoDown(isHost, "tt_mines");
        const auto carts = [] {
            return std::ranges::count_if(FindAll<MineCartController>(true), [](const MineCartController* cart) {
                // Carts elsewhere in the mine don't count, so a cart is asked for its room and the
                // room whether the trapdoor leads there. Some have no room.
                const RoomHandler* room = cart->GetAbsoluteParentRoom();
                return room && RedudizaruzIvuMinesHiddenTrapdoor::LeadsTo(*room);
            });
        };
        auto* door = FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>();
        ASSERT_TRUE(door);
        if (isHost) door->Open(true);
        EXPECT_TRUE(Wait([&] { return carts() == 1; }));
        Meet();
    });
}

// Else he falls through a floor on which his partner stands.
TEST_F(SharedRunTest, WhoComesBackFindsTheRatsTrapdoorShut) {
    // Nobody has opened the trapdoor, and it has to be so after the guest has loaded the floor
    // again. He then asks for the state of things once more, as that is what could open it by
    // mistake.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GameStatsManager::Instance()->SetFlag(TombrelFlags::BLACKSMITH_BULLET_COMPLETE, true);
        GoDown(isHost, "tt_mines");
        if (!isHost) {
            Game().LoadCustomLevel("tt_mines");
            ASSERT_TRUE(Wait([] { return Game().IsLoadingLevel(); }));
            ASSERT_TRUE(Wait([] { return !Game().IsLoadingLevel() && Own() && Partner() && Game().Dungeon(); }));
            // Set by hand to have the comparison with the host made now. The flag falls when that
            // is done, and a second later the door must still have no room below it.
            GameManager::RemotePlayerNeedVerification = true;
            ASSERT_TRUE(Wait([] { return !GameManager::RemotePlayerNeedVerification; }));
            RunFrames(60);
            const auto* door = FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>(true);
            ASSERT_TRUE(door);
            EXPECT_FALSE(door->HasCreatedRoom());
        }
        Meet();
    });
}

// The host makes the carts of the shed, and the guest knows them from him. When the guest then
// takes over, there must still be three: none lost with the host and none made again.
TEST_F(SharedRunTest, WhoeverTakesOverKnowsTheCartsOnTheTrack) {
    PlayTogether([](bool isHost) {
        constexpr int kUntilAllAreSent = 900;
        const auto carts = [] { return FindAll<MineCartController>().size(); };
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        CellArea& area = *Game().Dungeon()->data->Entrance->area;
        // The small floor's room may have no such data, and the paths need a place. Each peer lays
        // the track himself, since it belongs to the room and not to the session.
        if (!area.runtimePrototypeData)
            area.runtimePrototypeData = New<RuntimePrototypeRoomData>(New<PrototypeDungeonRoom>());
        Ref<SerializedPath> track = New<SerializedPath>(IntVector2(24, 4));
        // With the start at (24, 4) these corners make a rectangle 8 wide and 6 high, which the
        // loop closes. The track has to lie before the shed beside it is set up, so both meet
        // between the two steps.
        for (IntVector2 corner : {IntVector2(32, 4), IntVector2(32, 10), IntVector2(24, 10)})
            track->AddPosition(corner);
        track->wrapMode = SerializedPathWrapMode::Loop;
        area.runtimePrototypeData->paths = {track};
        Meet();
        GameObject::Instantiate(OrvikResources::Load("Props/CartShed"), Vector3(23, 4));
        RunFrames(kUntilAllAreSent);
        Meet();
        ASSERT_EQ(carts(), 3);
        // The host falls silent but stays in the process, so that he can still report his own
        // expectations once the guest has finished.
        if (isHost) return StandStillUntil(Word::GoOn);
        GameNetPortal::Instance()->TakeOver(2);
        RunFrames(kUntilAllAreSent);
        EXPECT_EQ(carts(), 3);
        Say(Word::GoOn);
    });
}

// How many there are in each room.
std::string Enemies() {
    // One number per room in the order of the floor, as "Enemies: 0 3 0". Two peers agree only if
    // the rooms stand in the same order as well.
    std::string numbers = "Enemies:";
    for (const RoomHandler* room : Game().Dungeon()->data->rooms)
        numbers += Format(" {0}", room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All));
    return numbers;
}
// Looks for a digit other than 0 in that text: "0 0" has none, while "0 10" has the 1.
bool AreEnemiesThere() { return Enemies().find_first_of("123456789") != std::string::npos; }
void Silence() {
    // The coin is given and used a second later. That pause also lets the other peer note the
    // number of enemies before it changes.
    constexpr int kIronCoin = 1137;
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kIronCoin)->gameObject(), Own());
    RunFrames(60);
    Own()->UseItem();
}
// Who holds this gun and rolls through a bullet has one enemy less.
void Appease() {
    constexpr int kOliveBranch = 1047;
    // Held for a second before the roll, as with the coin, so that the other peer has his number
    // from before.
    Own()->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(kOliveBranch)), true);
    RunFrames(60);
    auto* shot =
        SpawnManager::SpawnProjectile("Projectiles/Shard", Own()->CenterPosition(), {})->GetComponent<Projectile>();
    // The owner is overwritten in each room that has an enemy, so the shot ends up with the one
    // from the last such room.
    for (const RoomHandler* room : Game().Dungeon()->data->rooms)
        if (AIActor* enemy = room->GetToughestEnemy()) shot->SetOwner(enemy);
    // The roll is not played: the event is raised as if he had just dodged the shot, and the
    // shot's owner is the enemy concerned.
    Own()->OnDodgedProjectile(shot);
}

// Two grubs come from the host, and the guest changes one of them. The host has to see one frog
// and one grub, though the enemies are his and the deed was the guest's.
TEST_F(SharedRunTest, WhatTheGuestTurnsIntoAFrogIsOneForBoth) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        // The names are compared by their beginning, since made objects carry an addition to the
        // name of the template. The dead are left out, as they may stay in the list for a while.
        const auto find = [](const std::string& name) {
            return std::ranges::count_if(StaticReferenceManager::AllEnemies, [&](const AIActor* enemy) {
                return enemy && enemy->Name().starts_with(name) && enemy->healthHaver()->IsAlive();
            });
        };
        const auto kind = [](const char* name) { return OrvikResources::Load(name)->GetComponent<AIActor>(); };
        for (const float x : {-4, -6})  // of one alone the room would be cleared
            if (isHost)
                AIActor::Spawn(kind("Enemies/Grub"), Own()->CenterPosition() + Vector2(x, 0), Own()->CurrentRoom());
        ASSERT_TRUE(Wait([&] { return find("Grub") == 2; }));
        Meet();
        AIActor* victim = StaticReferenceManager::AllEnemies.back();
        // The second hit falls on the same victim before the change can have come back from the
        // host. It must not make a second frog.
        for (int hit = 0; hit < 2 && !isHost; ++hit) victim->Transmogrify(kind("Enemies/Frog"), nullptr);
        EXPECT_TRUE(Wait([&] { return find("Frog") == 1 && find("Grub") == 1; }));
        Meet();
    });
}

// The host sets up the boss, opens its left iris and destroys it, step by step. The guest does
// nothing but wait for each change, and the meetings keep the steps apart so that none is seen
// only together with the next.
TEST_F(SharedRunTest, BothFightTheSameNightLight) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        // Made on both sides before the boss comes.
        for (const float x : {6, 18}) GameObject::Instantiate(OrvikResources::Load("Props/TowerBattery"), {x, 4, 4});
        Meet();
        if (isHost)
            AIActor::Spawn(OrvikResources::Load<AIActor>("Enemies/TowerBoss"), Own()->CenterPosition() + Vector2(-5, 3),
                           Own()->CurrentRoom());
        TowerBossController* tower = nullptr;
        // The pointer is filled within the condition, so each peer keeps his own tower for the
        // steps below.
        ASSERT_TRUE(Wait([&] { return (tower = FindFirst<TowerBossController>()) != nullptr; }));
        RunFrames(10);
        Meet();
        if (isHost) tower->irisLeft->Open();
        EXPECT_TRUE(Wait([&] { return tower->irisLeft->IsOpen(); }));
        Meet();
        if (isHost) tower->irisLeft->healthHaver()->ApplyDamage(1000, {}, "Test");
        EXPECT_TRUE(Wait([&] { return !tower->irisLeft->fuseAlive; }));
        Meet();
    });
}

// The guest hides twice, and the host's copy has to hide and come out with him both times. The
// second round shows that coming out has left nothing behind that would keep him visible or
// hidden.
TEST_F(SharedRunTest, AGuestInABoxIsHiddenFromTheHostsEnemiesUntilHeComesOut) {
    PlayTogether([](bool isHost) {
        constexpr int kCardboardBox = 1707;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        const PlayerController* guest = isHost ? Partner() : Own();
        for (int i = 0; i < 2; ++i) {
            if (!isHost) {
                // He gets the box once and keeps it; the waiting time after its first use is
                // cleared so that the second use works at once.
                if (i == 0)
                    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kCardboardBox)->gameObject(), Own());
                RunFrames(60);
                Own()->CurrentItem()->ClearCooldowns();
                Own()->UseItem();
            }
            EXPECT_TRUE(Wait([&] { return guest->IsStealthed(); }));
            Meet();
            // The event stands for a shot or another deed that gives him away.
            if (!isHost) Own()->OnDidUnstealthyAction(Own());
            EXPECT_TRUE(Wait([&] { return !guest->IsStealthed(); }));
            Meet();
        }
    });
}

// The guest uses two ways to take somebody out of a fight, one after the other. Each time both
// peers wait for a change of the numbers and then compare them room by room.
TEST_F(SharedRunTest, WhomTheGuestTakesFromTheFightHasLeftItForBoth) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        ExpectToSee(&Enemies, &Enemies);
        for (const auto take : {&Silence, &Appease}) {
            // Noted by both right after a meeting. The guest acts a second later, so the host
            // surely has the old numbers.
            const std::string before = Enemies();
            if (!isHost) take();
            EXPECT_TRUE(Wait([&] { return Enemies() != before; }));
            ExpectToSee(&Enemies, &Enemies);
        }
    });
}

// Those that each peer makes by himself, as pots and wardrobes.
std::string OwnThings() {
    // A set sorts the lines, so it doesn't matter in which order a peer has made the things.
    // Places are cut to whole units, which hides small differences, and two of a kind in one cell
    // count as one.
    std::set<std::string> things;
    for (const Ref<RoomHandler>& room : Game().Dungeon()->data->rooms) {
        if (!room->hierarchyParent) continue;  // nothing was ever in it
        for (const Transform* thing : room->hierarchyParent->Children()) {
            if (!thing->GetComponent<MinorBreakable>() && !thing->GetComponent<MajorBreakable>()) continue;
            // What can roll or be overturned is left out, as it doesn't belong to the things that
            // each peer makes for himself; Barrels looks at what rolls.
            if (thing->GetComponent<KickableObject>() || thing->GetComponent<FlippableCover>()) continue;
            things.insert(Format("{0} {1} {2}\n", thing->Name(), int(thing->Position().x), int(thing->Position().y)));
        }
    }
    std::string text;
    for (const std::string& thing : things) text += thing;
    return text;
}

// Which the host makes, and how they roll.
std::string Barrels() {
    // Sorted and cut to whole units like OwnThings, but with the way each one would roll, since a
    // barrel in the right place could still differ in that.
    std::set<std::string> barrels;
    for (const KickableObject* barrel : FindAll<KickableObject>(true)) {
        const Vector2 place = barrel->specRigidbody()->UnitCenter();
        barrels.insert(Format("{0} {1} {2} rolls by {3}{4}\n", barrel->Name(), int(place.x), int(place.y),
                              barrel->rollSpeed, barrel->AllowTopWallTraversal ? " into the fire" : ""));
    }
    std::string text;
    for (const std::string& barrel : barrels) text += barrel;
    return text;
}

TEST_F(SharedRunTest, TheSameThingsStandInTheRoomsOfBoth) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        Random::RepeatFrom(6);  // a floor with wardrobes
        GoDown(isHost, "tt_castle");
        // Two empty lists would be equal, too, so there must be something to compare.
        EXPECT_NE(OwnThings(), "");
        ExpectToSee(&OwnThings, &OwnThings);
        ExpectToSee(&Barrels, &Barrels);
    });
}

// A host draws lots for barrels, too, and may come back as the guest later.
TEST_F(SharedRunTest, TheSameChestsStandBehindTheBarrelsOfBoth) {
    // Two more rooms are added to the mine on both sides, and the chests in them have to agree,
    // although barrels drawn by the host alone stand in the same rooms.
    PlayTogether([](bool isHost) {
        constexpr float kFinds = 5;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        Random::RepeatFrom(6);
        GoDown(isHost, "tt_mines");
        // Raised after the arrival and by both alike, before the chests of the added rooms are
        // drawn.
        Own()->stats->AddFloorMagnificence(kFinds);
        auto* mine = Resources::Load<PrototypeDungeonRoom>("dungeons/base_mines:Rooms/PayDirt");
        ASSERT_TRUE(mine);
        for (const auto* lots : {"room 30", "room 31"}) {  // by which barrels stand there that only the host makes
            // Lives for one round of the loop, so it is in force while the room is added and its
            // things are drawn. A name of its own for each room keeps the draws of the two apart.
            const ChanceOfPlace chance(lots, ChanceOnline::Shared);
            Game().Dungeon()->AddRuntimeRoom(mine, {}, DungeonDataLightGenerationStyle::STANDARD);
        }
        const auto chests = [] {
            std::string text;
            // Unlike the lists above this one is not sorted, so the chests have to come in the
            // same order on both sides.
            for (const Chest* chest : FindAll<Chest>(true)) text += chest->Name() + " ";
            return text;
        };
        ExpectToSee(chests, chests);
    });
}

// The parameter tells who acts, and the test runs once for each. In the parts "isHost ==
// GetParam()" is true in exactly one of the two processes.
struct CallTest : SharedRunTest, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(By, CallTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "TheHost" : "TheGuest"; });

// The champion's men, who don't fall into the room but stand there at once, and don't move.
TEST_P(CallTest, BringsTheSameEnemiesForBoth) {
    // One peer calls for help through a talker made for this test, and the men have to stand in
    // the room for both. They come from a wave that the room still has in store, and on the host
    // they must not act yet.
    PlayTogether([](bool isHost) {
        constexpr auto kCall = RoomEventTriggerCondition::NPC_TRIGGER_A;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        const auto& rooms = Game().Dungeon()->data->rooms;
        // The first room with a wave left is the same one for both, as the rooms stand in the same
        // order.
        const auto found =
            std::ranges::find_if(rooms, [](const RoomHandler* r) { return !r->remainingReinforcementLayers.empty(); });
        ASSERT_NE(found, rooms.end());
        RoomHandler* room = *found;
        // Set on both sides, so that the room's wave answers to this call whichever peer makes it.
        room->remainingReinforcementLayers[0]->reinforcementTriggerCondition = kCall;
        const auto awake = [room] {
            const auto enemies = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
            // Enemies may belong to the room and still be switched off, so those that are really
            // there are counted.
            return std::ranges::count_if(enemies, [](const AIActor* e) { return e->gameObject()->IsActiveSelf(); });
        };
        // Each protects his own hero, or a death in the fight would end the test.
        Own()->healthHaver()->SetIsVulnerable(false, "test");
        ExpectToSee(&Enemies, &Enemies);
        Own()->WarpToPoint(room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
        RunFrames(60);
        Meet();
        const auto before = awake();
        // A talker with just what the call needs. It rests in Idle until the event "call" leads to
        // the state Call from wherever it is; there the enemies are spawned at once, and after
        // that the champion's controller is told, one action after the other because of
        // isSequence.
        const Ref<GameObject> champion = LoadTemplate(R"(
            components:
              - SpeculativeRigidbody: {PixelColliders: [{ColliderGenerationMode: Manual, ManualWidth: 8, ManualHeight: 8}]}
              - TalkDoerLite
              - ZiridirsRivalNPCKnightsController
              - ScriptrailFsm:
                  startState: Idle
                  globalTransitions: [{event: call, state: Call}]
                  states:
                    - {name: Idle}
                    - name: Call
                      isSequence: true
                      actions:
                        - {type: SpawnEnemies, InstantReinforcement: true}
                        - {type: CallMethod, method: ZiridirKnightsSpawned}
        )");
        // Each peer has his own caller, but one of them gets the event. The other's stays in Idle
        // unless the news comes over the network.
        GameObject* caller = GameObject::Instantiate(champion, room->GetCenterCell().ToCenterVector2());
        RunFrames(5);
        Meet();
        if (isHost == GetParam()) caller->GetComponent<ScriptrailFsm>()->SendEvent("call");
        EXPECT_TRUE(Wait([&] { return awake() > before; }));
        // The number itself is compared as well, since "more than before" would also hold if one
        // side had made them twice.
        ExpectToSee([&] { return std::to_string(awake()); }, [&] { return std::to_string(awake()); });
        for (const AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (isHost) EXPECT_FALSE(enemy->behaviorSpeculator()->IsEnabled()) << enemy->Name();
    });
}

// The goblin is provoked twice, once by touching his helmet and once by talk. Between the two he
// has to come back unbeaten, and at the end the fight is won without a blow, by which he must
// return and his enemies disappear.
TEST_P(CallTest, TurnsTheGoblinAgainstBothUntilHeGivesUp) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        // Flag and flow are set before the floor is made, as they decide whether his camp is on
        // it.
        GameStatsManager::Instance()->SetFlag(TombrelFlags::BRINKGOBLIN_COMPLETED_FIRST_DUNGEON, true);
        Game().InjectedFlowPath = "Strangers";
        GoDown(isHost, "tt_castle");
        const std::vector<TalkDoerLite*> all = FindAll<TalkDoerLite>(true);
        const auto goblin = std::ranges::find(all, "Goblin(Clone)", &TalkDoerLite::Name);
        ASSERT_NE(goblin, all.end());
        RoomHandler* room = (*goblin)->GetAbsoluteParentRoom();
        Own()->healthHaver()->SetIsVulnerable(false, "test");
        Own()->WarpToPoint(room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
        RunFrames(60);
        Meet();
        if (isHost == GetParam())
            FindObject("GoblinHelmet(Clone)")->GetComponent<IPlayerInteractable>()->Interact(Own());
        // During the fight he is hidden and enemies stand in his room; afterwards it is the
        // reverse. Looking at both keeps a half-finished change from passing.
        const auto fights = [&] { return room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear); };
        const auto isThere = [&] { return (*goblin)->renderer()->IsEnabled(); };
        EXPECT_TRUE(Wait([&] { return fights() && room->IsSealed() && !isThere(); }));
        Meet();
        // The host alone strikes them down, and the guest has to see the room won and open by what
        // he is told.
        for (const Ref<AIActor>& enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (isHost) enemy->healthHaver()->ApplyDamage(100000, {}, "test");
        EXPECT_TRUE(Wait([&] { return !fights() && !room->IsSealed() && isThere(); }));

        // Nobody has beaten him, and the camp opens by itself.
        RunFrames(400);
        Meet();
        // Set back to not beaten, so the talk below can begin a fight again.
        GameStatsManager::Instance()->SetFlag(TombrelFlags::BRINKGOBLIN_COMPLETED_SECOND_DUNGEON, false);
        if (isHost == GetParam()) (*goblin)->SendScriptrailEvent("modeAnnoyed");
        EXPECT_TRUE(Wait([&] { return fights() && !isThere(); }));
        Meet();
        // They are taken out of the reckoning on both sides before the room goes on as won, since
        // they are still alive. The last wait asks for All and not for RoomClear, as they would
        // not be counted there any more.
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            enemy->IgnoreForRoomClear = true;
        room->GoOnAsWon();
        EXPECT_TRUE(Wait([&] { return isThere() && !room->HasActiveEnemies(RoomHandler::ActiveEnemyType::All); }));
        Meet();
    });
}

// The darkness belongs to the room, the light to the player. The guest leaves the dark hall and
// must see again while it stays dark for the partner, and on his return the dark must be back.
TEST_F(SharedRunTest, WhoLeapsOutOfADarkFightSeesAgainUntilHeComesBack) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        RoomHandler* hall = Game().Dungeon()->data->Entrance;
        const RoomHandler* next = hall->connectedRooms.front();
        const Vector2 place = Own()->transform()->Position();
        hall->area->PrototypeRoomCategory = PrototypeDungeonRoomRoomCategory::BOSS;
        hall->BecomeTerrifyingDarkRoom(0.1f, 0.1f, 1, "");
        // The flag is on while one's own player carries a light in the dark, hence the negation.
        const auto isLight = [] { return !Game().Dungeon()->PlayerIsLight; };
        RunFrames(30);
        EXPECT_FALSE(isLight());
        if (!isHost) {
            Own()->WarpToPoint(next->roomCellsWithoutExits[0].ToCenterVector2());
            EXPECT_TRUE(Wait(isLight));
            EXPECT_TRUE(hall->IsDarkAndTerrifying) << "the partner fights on";
            Own()->WarpToPoint(place);
            EXPECT_TRUE(Wait([&] { return !isLight(); }));
        }
        // The host has stayed in the hall all along, and the guest's coming and going must not
        // have lit it for him.
        Meet();
        EXPECT_FALSE(isLight());
    });
}

// The host is locked in a fight when the guest loads the floor anew. He enters the sealed room as
// well, and when the host has won, the doors have to open for both.
TEST_F(SharedRunTest, WhoComesBackToAFightGetsOutWithThePartner) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        Own()->healthHaver()->SetIsVulnerable(false, "test");
        ExpectToSee(&Enemies, &Enemies);
        const auto& rooms = Game().Dungeon()->data->rooms;
        const auto found = std::ranges::find_if(
            rooms, [](const RoomHandler* room) { return room->WillSealOnEntry() && !room->HaveBoss(); });
        ASSERT_NE(found, rooms.end());
        RoomHandler* room = *found;
        // The guest's rooms are made again when he loads, so a pointer to the old one is of no use
        // then. The id finds the same room on the new floor; the place stays valid because the
        // floor has the same plan.
        const std::string guid = room->NetGuid;
        const Vector2 place = room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2();
        if (isHost) {
            Own()->WarpToPoint(place);
            EXPECT_TRUE(Wait([&] { return room->IsSealed(); }));
        }
        Meet();
        if (!isHost) {
            Game().LoadCustomLevel("tt_castle");
            ASSERT_TRUE(Wait([] { return Game().IsLoadingLevel(); }));
            ASSERT_TRUE(Wait([] { return !Game().IsLoadingLevel() && Own() && Game().Dungeon(); }));
            room = GameManager::GetRoomForNetID(guid);
            ASSERT_TRUE(room);
            Own()->WarpToPoint(place);
            EXPECT_TRUE(Wait([&] { return room->IsSealed(); }));
        }
        Meet();
        if (isHost) {
            // Waves still to come are removed first, or the death of these enemies would call the
            // next one and the room would stay shut.
            room->ClearReinforcementLayers();
            for (const Ref<AIActor>& enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
                enemy->healthHaver()->ApplyDamage(100000, {}, "test");
        }
        EXPECT_TRUE(Wait([&] {
            // The room's own flag is not enough, since a single door could still be shut. Gaps in
            // the list, one-way doors and boss doors are passed over, as they may be shut for
            // other reasons.
            return !room->IsSealed() &&
                   std::ranges::none_of(room->connectedDoors, [](const DungeonDoorController* door) {
                       return door && door->IsSealed() && !door->OneWayDoor && !door->IsBossDoor();
                   });
        }));
        Meet();
    });
}

// Tried twice: after the ride down together, and when the guest gets a new body while the host
// stands in a doorway. Beside a doorway there may be wall or the next room, so he has to be in the
// hall and still not upon the host.
TEST_F(SharedRunTest, WhoArrivesStandsInTheRoomAndBesideThePartner) {
    const auto areApart = [] { return std::abs(Own()->CenterPosition().x - Partner()->CenterPosition().x) > 0.9f; };
    PlayTogether([areApart](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_mines");
        EXPECT_TRUE(areApart()) << "in the lift";
        const RoomHandler* hall = Game().Dungeon()->data->Entrance;
        if (isHost) {
            const auto& cells = hall->roomCells;
            const auto isDoorway = [](IntVector2 cell) {
                return Game().Dungeon()->data->GetCellSafe(cell)->isDoorFrameCell;
            };
            const auto doorway = std::ranges::find_if(cells, isDoorway);
            ASSERT_NE(doorway, cells.end());
            Own()->WarpToPoint(doorway->ToCenterVector2());
        }
        Meet();
        if (!isHost) {
            // The guest is left without a body as if he had just arrived, and the primary player
            // is cleared so that the wait below can't find the old one.
            Own()->gameObject()->Destroy();
            Game().SetPrimaryPlayer(nullptr);
            RunFrames(5);
            NetAutoSelectMyPlayerProcess::DirectInstance->SetAutoSelectMyPlayer("PlayerMarine");
            ASSERT_TRUE(Wait(Own));
            RunFrames(30);
            EXPECT_EQ(Own()->CurrentRoom(), hall);
            EXPECT_TRUE(areApart());
        }
        Meet();
    });
}

// The host falls while the guest is connected but has no body yet. That must make him a ghost and
// not end the run, and the guest, once there, has to see the ghost and be alive himself.
TEST_F(SharedRunTest, WhoFallsBeforeThePartnerHasArrivedIsNotTheLastOne) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        if (!isHost) {
            Own()->gameObject()->Destroy();  // as while he loads
            Game().SetPrimaryPlayer(nullptr);
        }
        Meet();
        if (isHost) {
            // The host's copy is taken away as well, so that his world holds nobody else when he
            // dies.
            NetCreateDestroyPlayerProcess::DirectInstance->DespawnOtherPlayer(Partner()->ClientId);
            RunFrames(30);
            ASSERT_FALSE(Partner());
            Die();
            EXPECT_TRUE(Wait([] { return Own()->IsGhost; }));
            EXPECT_FALSE(Game().IsGameOver || Game().IsPaused());
        }
        Meet();
        if (!isHost) NetAutoSelectMyPlayerProcess::DirectInstance->SetAutoSelectMyPlayer("PlayerMarine");
        ASSERT_TRUE(Wait([] { return Own() && Partner(); }));
        EXPECT_TRUE(Wait([&] { return (isHost ? Own() : Partner())->IsGhost; }));
        EXPECT_TRUE((isHost ? Partner() : Own())->healthHaver()->IsAlive());
        Meet();
    });
}

// Counts the effects named "glint" in this process; the comparison adds 1 for one of them and 0
// for others.
int s_stars = 0;
void CountStars(const std::string& name, std::optional<Vector2>, std::optional<Vector2>, std::optional<Vector2>) {
    s_stars += name == "glint";
}

// Each peer listens to the boss in his own world, so the warning has to be played on both and not
// just where the boss is steered.
TEST_F(SharedRunTest, BothAreWarnedOfABosssAttacks) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        AIActor* boss = nullptr;
        // Searched again in each round, because the guest hears of the enemies some time after the
        // floor is there.
        ASSERT_TRUE(Wait([&] {
            for (const RoomHandler* room : Game().Dungeon()->data->rooms)
                for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
                    if (enemy && enemy->healthHaver()->IsBoss()) boss = enemy;
            return boss;
        }));
        boss->aiAnimator()->OnPlayVfx.Add<CountStars>();
        Own()->healthHaver()->SetIsVulnerable(false, "test");
        Meet();
        Own()->WarpToPoint(boss->parentRoom->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
        EXPECT_TRUE(Wait([] { return s_stars > 0; }));
    });
}

struct Grab {
    const char* name;
    int pickupId;
};
// What both do before either hears of the other.
struct SameMomentTest : SharedRunTest {
    template <class Action>
    static void InTheSameMoment(bool isHost, Action act) {
        // The host lets the guest go first and stands still meanwhile. The guest acts and says
        // GoOn, and the host acts at once, before his game has run a frame in which it could hear
        // of the guest's deed. So each acts on a world in which the other has done nothing.
        Meet();
        RunFrames(10);  // until his last word is on its way
        if (isHost) Say(Word::YourTurn);
        StandStillUntil(isHost ? Word::GoOn : Word::YourTurn);
        act();
        if (!isHost) Say(Word::GoOn);
    }
};
struct GrabTest : SameMomentTest, testing::WithParamInterface<Grab> {
    // A thing counts when it has an id in the session. What a peer has just for himself, without
    // such an id, is passed over.
    static PickupObject* FindOnFloor() {
        for (PickupObject* pickup : FindAll<PickupObject>())
            if (pickup->PickupObjectId == GetParam().pickupId && !pickup->NetCustomObjectId.empty()) return pickup;
        return nullptr;
    }
};
INSTANTIATE_TEST_SUITE_P(Of, GrabTest,
                         testing::Values(Grab{"AGun", 540}, Grab{"APassiveItem", 1104}, Grab{"AnActiveItem", 447},
                                         Grab{"WhatNobodyDrops", 1790}),
                         [](const auto& info) { return info.param.name; });

// Each has one key, and both open the first gate before either hears of the other. The news of the
// second key then meets a lock that is already open and must not be spent on the other gate.
TEST_F(SameMomentTest, TwoKeysInOneLockLeaveTheNextOneShut) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        std::vector<Ref<InteractableLock>> locks;
        for (const float x : {18.0f, 28.0f})
            locks.push_back(GameObject::Instantiate(OrvikResources::Load("Props/LockedGate"), {x, 3, 3})
                                ->GetComponentInChildren<InteractableLock>());
        Own()->carriedConsumables.SetDuzEvudirs(1);
        InTheSameMoment(isHost, [&] { locks[0]->Interact(Own()); });
        Meet();
        RunFrames(60);
        EXPECT_FALSE(locks[0]->IsLocked);
        EXPECT_TRUE(locks[1]->IsLocked);
        Meet();
        // The second gate must still open for both when it really is its turn.
        if (isHost) locks[1]->ForceUnlock();
        EXPECT_TRUE(Wait([&] { return !locks[1]->IsLocked; }));
        Meet();
    });
}

// The host offers a thing and both pick it up at the same moment, so for a while each has it.
// After the exchange it must be with the host alone, and both must agree on that.
TEST_P(GrabTest, LeavesToTheHostWhatBothTakeInTheSameMoment) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        if (isHost) {
            GameObject* prefab = PickupObjectDatabase::GetById(GetParam().pickupId)->gameObject();
            DebrisObject* debris = LootEngine::SpawnItem(prefab, Own()->CenterPosition(), {0, -1}, 1);
            debris->gameObject()->GetComponentInChildren<IShareItem>()->Share(Own());
        }
        ASSERT_TRUE(Wait(&FindOnFloor));
        InTheSameMoment(isHost, [] { FindOnFloor()->Pickup(Own()); });
        Meet();
        RunFrames(60);
        ExpectSameOnBoth();
        // The space before the id finds it in the lists of guns and things. The result has to
        // equal isHost, true for the host and false for the guest.
        const bool hasIt = Describe(Own()).find(Format(" {0}", GetParam().pickupId)) != std::string::npos;
        EXPECT_EQ(hasIt, isHost) << Describe(Own());
    });
}

// The guest holds a gun for 31 * 60 = 1860 frames before the host claims the same one. At the same
// moment the host would win, as with what both grab at once; after so long the guest has to keep
// it.
TEST_F(SharedRunTest, NobodyTalksThePartnerOutOfWhatHeHasHeldForLong) {
    PlayTogether([](bool isHost) {
        constexpr int kGun = 540, kLongerThanALineIsSilent = 31 * 60;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        const auto makeGun = [] {
            GameObject* prefab = PickupObjectDatabase::GetById(kGun)->gameObject();
            auto* gun = GameObject::Instantiate(prefab)->GetComponent<PickupObject>();
            // Both peers make a gun with the same id, so the host's claim concerns the very gun
            // that the guest holds.
            gun->NetCustomObjectId = "Gun1";
            return gun;
        };
        if (!isHost) makeGun()->Pickup(Own());
        RunFrames(kLongerThanALineIsSilent);
        Meet();
        if (isHost) SharedPickups::TellTaken(makeGun());
        Meet();
        RunFrames(60);
        if (!isHost) EXPECT_EQ(Own()->CurrentGun()->PickupObjectId, kGun);
    });
}

// Who is dead when the guest leaves. With the host dead and the guest alive the host has to be
// revived, with both dead the run is over, and with the guest dead the host just plays on.
struct Farewell {
    const char* name;
    bool isHostDead, isGuestDead;
};
struct FarewellTest : SharedRunTest, testing::WithParamInterface<Farewell> {};
INSTANTIATE_TEST_SUITE_P(Of, FarewellTest,
                         testing::Values(Farewell{"TheLiving", true, false}, Farewell{"TheGhost", false, true},
                                         Farewell{"TheLastToDie", true, true}),
                         [](const auto& info) { return info.param.name; });

// The guest leaves for good, and the host must neither stay a ghost without a partner nor be
// stopped. The guest ends his process within the part; the host's later meeting passes because
// there are fewer than two left.
TEST_P(FarewellTest, LeavesNobodyInLimbo) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        if (isHost && GetParam().isHostDead) Die();
        if (GetParam().isHostDead) ASSERT_TRUE(Wait([&] { return (isHost ? Own() : Partner())->IsGhost; }));
        Meet();
        if (!isHost) {
            if (GetParam().isGuestDead) Die();
            RunFrames(120);
            const int before = Own()->reviveCount;
            // Held on to, since Own() no longer leads to him after he has left, and his count is
            // still to be read.
            const Ref<PlayerController> self = Own();
            GameManager::LeaveToModeSelect(true, true, false);
            EXPECT_EQ(self->reviveCount, before) << "Nobody has left him alone";
            EXPECT_TRUE(Wait([] { return Foyer::FoyerExist() && !Game().IsLoadingLevel(); }));
            End();
        }
        ASSERT_TRUE(Wait([] { return !Partner(); }));
        if (GetParam().isHostDead && GetParam().isGuestDead) {
            EXPECT_TRUE(Wait([] { return Game().IsGameOver; }));
        } else {
            EXPECT_TRUE(Wait([] { return !Own()->IsGhost && Own()->AcceptingAnyInput() && Own()->CurrentGun(); }));
            EXPECT_FALSE(Game().IsPaused() || Game().IsGameOver);
            EXPECT_GT(Own()->healthHaver()->GetCurrentHealth(), 0);
        }
    });
}

// Whoever loses the connection and comes back gets it from there.
TEST_F(SharedRunTest, TheHostKeepsTheGuestsPurseAndAmmunitionWithTheRun) {
    // The guest gets odd numbers of coins, keys and rounds, and the host waits until his save for
    // the run holds them for the second player.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        const float ownCoins = GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::TOTAL_MONEY_COLLECTED);
        // The host reads his own total first, and the guest gets his money after this meeting. So
        // a change of the total could come only from the guest's coins.
        Meet();
        if (isHost) {
            EXPECT_TRUE(Wait([] {
                // There may be no save yet, or none with a second player, so both are asked for
                // before the numbers. One gun with 11 rounds has to be among his.
                const MidGameSaveData* save = GameNetPortal::Instance()->NetProcessMgr->GetMidGameSaveData();
                const MidGamePlayerData* guest = save ? save->playerTwoData.Get() : nullptr;
                return guest && guest->CurrentCurrency == 30 && guest->CurrentKeys == 3 &&
                       std::ranges::count(guest->guns, 11, &MidGameGunData::CurrentAmmo) == 1;
            }));
            EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::TOTAL_MONEY_COLLECTED), ownCoins);
        } else {
            Own()->carriedConsumables.SetCurrency(30);
            Own()->carriedConsumables.SetDuzEvudirs(3);
            Own()->inventory->AddGunToInventory(OrvikResources::Load<Gun>("Guns/Accordion"), true)->ammo = 11;
            RunFrames(60);
            // The room is looked at by hand, as after a fight, without which the run's state might
            // not be sent in time.
            RoomHandler::CheckRoomClear();
        }
    });
}

// The host plays by special rules, which the guest must follow without his own account being
// changed. When he leaves, the rules must be gone for him.
TEST_F(SharedRunTest, TheHostsRulesEndForTheGuestWhenHeLeaves) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        ASSERT_TRUE(Wait(Partner));
        Meet();
        GameStatsManager* account = GameStatsManager::Instance();
        if (isHost) {
            account->rainbowRunToggled = account->isTurboMode = true;
            SetExoticPlayerFlag::TellRules();
        }
        GoDown(isHost);
        EXPECT_TRUE(HostsChoices::HasRainbowRun() && HostsChoices::HasTurboMode());
        // A snapshot of what belongs to the run. It has to hold the host's rules on the guest's
        // side as well, and putting it back must not write them into his account.
        RunStatic::Values ofRun = RunStatic::TakeAll();
        EXPECT_TRUE(ofRun["RainbowRun()"] && ofRun["TurboMode()"]) << "for whoever is left alone with the run";
        if (!isHost) RunStatic::RestoreAll(ofRun);  // as for whoever comes back
        // With isHost on the right side this says that the host's account has both and the guest's
        // has neither.
        EXPECT_TRUE(account->rainbowRunToggled == isHost && account->isTurboMode == isHost);
        Meet();
        // The host stays and waits in the last meeting until the guest is gone.
        if (isHost) return;
        GameManager::LeaveToModeSelect(true, true, false);
        EXPECT_TRUE(Wait([] { return Foyer::FoyerExist() && !Game().IsLoadingLevel(); }));
        EXPECT_FALSE(HostsChoices::HasRainbowRun() || HostsChoices::HasTurboMode());
        End();
    });
}

// The guest sells a thing in a pit that stands in both worlds. He has to be paid, the host must
// get nothing, and the thing must be gone on both sides.
TEST_F(SharedRunTest, ThePitPaysWhoeverSellsToIt) {
    PlayTogether([](bool isHost) {
        constexpr int kWare = 1105;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        RoomHandler* room = Own()->CurrentRoom();
        // The room is made a shop of this kind before the pit is set up in it, as the pit is
        // configured with the room.
        room->area->PrototypeRoomSpecialSubcategory = PrototypeDungeonRoomRoomSpecialSubCategory::WEIRD_SHOP;
        GameObject* pit = GameObject::Instantiate(OrvikResources::Load("Props/SellPit"), {6, 9, 9});
        pit->GetComponent<SellCellController>()->ConfigureOnPlacement(room);
        // Each remembers his own purse; the guest's has to grow and the host's to stay the same.
        const int coins = Own()->carriedConsumables.Currency();
        Meet();
        if (!isHost) {
            LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kWare)->gameObject(), Own());
            Own()->WarpToPoint({8, 10});  // on the grate
            RunFrames(60);
            Own()->DropPassiveItem(Own()->passiveItems.back());
            EXPECT_TRUE(Wait([&] { return Own()->carriedConsumables.Currency() > coins; }));
        }
        Meet();
        RunFrames(60);
        if (isHost) EXPECT_EQ(Own()->carriedConsumables.Currency(), coins);
        EXPECT_TRUE(std::ranges::none_of(FindAll<PassiveItem>(),
                                         [](const PassiveItem* item) { return item->PickupObjectId == kWare; }));
        Meet();
    });
}

// True lets the host press the button first, false the guest.
struct LastPageTest : SharedRunTest, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(ReadFirstByTheHost, LastPageTest, testing::Bool());

// It stays until both have read it.
TEST_P(LastPageTest, LeadsBothToANewRunWithNothingOfTheOldOne) {
    // A run is loaded with coins, keys, a curse and kills, ends with the death of both and is
    // followed by a second one with the heroes exchanged. Nothing of the first may be left then,
    // neither on one's own body nor on the copy of the partner.
    PlayTogether([](bool isHost) {
        const char *host = "PlayerRogue", *guest = "PlayerMarine";
        Choose(isHost ? host : guest);
        GoDown(isHost);
        // The partner is described and not oneself, because the heroes are exchanged later: the
        // host then plays the guest's hero, and his own description has to equal what he noted
        // here.
        const std::string fresh = Describe(Partner());
        Own()->carriedConsumables.SetCurrency(30);
        Own()->carriedConsumables.SetDuzEvudirs(7);
        Own()->ownerlessStatModifiers.push_back(
            StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, 4));
        Own()->stats->RecalculateStats(Own());
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::ENEMIES_KILLED, 5);
        // The partner's curse must have arrived before the deaths, or there would be nothing of
        // his to forget on this side.
        EXPECT_TRUE(Wait([] { return PlayerStats::GetSecondPlayerCurse() >= 4; }));
        Meet();

        // The guest falls first and the host last, so that the host's death ends the run.
        if (!isHost) Die();
        ASSERT_TRUE(Wait([&] { return (isHost ? Partner() : Own())->IsGhost; }));
        if (isHost) Die();
        ASSERT_TRUE(Wait([] { return Game().IsGameOver; }));
        ASSERT_TRUE(Wait([] { return !FindAll<DezavazovivDeathPageController>().empty(); }));
        EXPECT_EQ(DezavazovivDeathPageController::GetKilledBy().text, "Kin") << "Also where only his copy fell";
        EXPECT_EQ((isHost ? Own() : Partner())->spriteAnimator()->currentClip->name, "death_shot");
        RunFrames(120);
        // This is the one who reads longer. He waits until the other has pressed his button and
        // then past the countdown, and must still be on his page. With GetParam() true the host
        // presses first, so the guest waits here.
        if (isHost != GetParam()) {
            constexpr int kLongerThanTheCountdown = 400;
            ASSERT_TRUE(Wait([] { return PlayerStateNbe::isStartReturn; }));
            RunFrames(kLongerThanTheCountdown);
            EXPECT_TRUE(Game().IsGameOver && !Game().IsFoyer());
        }
        // There is a page on the left and one on the right; the left one's button is pressed.
        for (auto* page : FindAll<DezavazovivDeathPageController>())
            if (!page->isRightPage) page->mainMenuButton->DoClick();
        // The host stands still until the guest has taken his new hero in the hall. Otherwise the
        // choice would fall at a time when the host is there as well, and the late host would not
        // be tried.
        if (isHost) {  // is so slow that the guest has chosen before this peer leaves the page
            ASSERT_TRUE(Wait([] { return PlayerStateNbe::isStartReturn; }));
            RunFrames(10);
            StandStillUntil(Word::GoOn);
        }
        ASSERT_TRUE(Wait([] { return Game().IsFoyer() && !Game().IsLoadingLevel(); }));

        // The other way round.
        if (isHost) EXPECT_FALSE(ServerBaseNbe::Instance()->TakeCharacter(0, host)) << "The guest plays him now";
        Choose(isHost ? guest : host);
        if (!isHost) Say(Word::GoOn);
        GoDown(isHost);
        // Looks at both bodies in each world, so four are checked in all. The new run starts with
        // one key and no coins, not with the 7 and 30 of the old one.
        for (PlayerController* player : {Own(), Partner()}) {
            EXPECT_TRUE(player->healthHaver()->IsAlive() && !player->IsGhost);
            EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), player->healthHaver()->GetMaxHealth());
            EXPECT_EQ(player->DeathsThisRun, 0);
            EXPECT_EQ(player->carriedConsumables.DuzEvudirs(), 1);
            EXPECT_EQ(player->carriedConsumables.Currency(), 0);
        }
        ExpectSameOnBoth();
        EXPECT_EQ(Describe(Own()), fresh);
        EXPECT_EQ(PlayerStats::GetTotalCurse(), 0);
        EXPECT_EQ(GameStatsManager::Instance()->GetSessionStatValue(TrackedStats::ENEMIES_KILLED), 0);
        // A body left over from the first run would make it more than two.
        EXPECT_EQ(PlayerController::alivePlayerControllers.size(), 2u);
        EXPECT_FALSE(Game().IsGameOver || Game().IsPaused());
    });
}

struct BrokenChestTest : SharedRunTest, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(OpenedByTheHost, BrokenChestTest, testing::Bool());

TEST_P(BrokenChestTest, LeadsBothToTheFloorBelowIt) {
    // One of them opens a broken chest in his own world, and both have to arrive on a floor of
    // depth 2. Its rooms are compared by name and order, as it has to be the special floor, and
    // the same one for both.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        if (isHost == GetParam()) {
            auto* chest =
                GameObject::Instantiate(Resources::Load<GameObject>("Loot/Chests/Wood"))->GetComponent<Chest>();
            // It becomes a broken one before it is opened, since opening is what leads down.
            chest->BecomeGlitchChest();
            chest->Open(Own(), false);
        }
        const auto isBelow = [] {
            return Game().Dungeon() && !Game().IsLoadingLevel() && RunFloor::Current().Depth() == 2 && Partner();
        };
        ASSERT_TRUE(Wait(isBelow));
        Meet();
        const auto rooms = [] {
            std::string names;
            for (const Ref<RoomHandler>& room : Game().Dungeon()->data->rooms) names += room->GetRoomName() + " ";
            return names;
        };
        EXPECT_NE(rooms().find("DoubleZeziduravRoom01"), std::string::npos);
        ExpectToSee(rooms, rooms);
    });
}

TEST_F(SharedRunTest, AWrongButtonOfTheGuestLeadsBothToTheSecretFloor) {
    // The guest alone uses the button and the host has to come along, though it is the host who
    // otherwise leads from floor to floor.
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        if (!isHost) {
            auto* button = GameObject::Instantiate(Resources::Load<GameObject>("Items/WrongButton"))
                               ->GetComponent<TeleporterPrototypeItem>();
            // The other outcomes get chance 0 and the secret floor 1, so the draw can end in just
            // one way.
            button->ChanceToGoToNextFloor = button->ChanceToGoToEyeballRoom = button->ChanceToGoToSpecialRoom =
                button->ChanceToGoToBossFoyer = 0;
            button->ChanceToGoToSecretFloor = 1;
            float destroyTime = 0;
            button->Use(Own(), destroyTime);
        }
        ASSERT_TRUE(Wait([] {
            return Game().Dungeon() && !Game().IsLoadingLevel() && RunFloor::Current().Has(FloorTrait::Secret) &&
                   Partner();
        }));
    });
}

// Whose life it is about, and whether it ends as a ghost. The four cases are both owners with both
// endings.
struct Passages {
    const char* name;
    bool isHosts, isGhostInTheEnd;
};
struct PassagesTest : SharedRunTest, testing::WithParamInterface<Passages> {};
INSTANTIATE_TEST_SUITE_P(Of, PassagesTest,
                         testing::Values(Passages{"TheHostWhoLives", true, false},
                                         Passages{"TheGuestWhoLives", false, false},
                                         Passages{"TheHostWhoDiesAgain", true, true},
                                         Passages{"TheGuestWhoDiesAgain", false, true}),
                         [](const auto& info) { return info.param.name; });

// One dies, is revived and perhaps dies again while the other stands still. The other then gets
// the whole story at once, and his copy has to end in the last state and not in one from the
// middle.
TEST_P(PassagesTest, EndAlikeForBothWhenTheLineHasStalled) {
    PlayTogether([](bool isHost) {
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        RunFrames(10);  // until his last word is on its way
        if (isHost == GetParam().isHosts) {
            Die();
            ASSERT_TRUE(Wait([] { return Own()->IsGhost; }));
            Own()->ResurrectFromBossKill();
            ASSERT_TRUE(Wait([] { return !Own()->IsGhost && Own()->healthHaver()->IsAlive(); }));
            RunFrames(10);
            if (GetParam().isGhostInTheEnd)
                ASSERT_TRUE(Wait([] {  // he is safe for a moment
                    // A blow right after the revival may do nothing, so it is struck again in each
                    // round until he is a ghost.
                    if (Own()->healthHaver()->IsAlive()) Die();
                    return Own()->IsGhost;
                }));
            RunFrames(10);
            Say(Word::GoOn);
        } else {
            StandStillUntil(Word::GoOn);
        }
        Meet();
        RunFrames(90);
        EXPECT_EQ((isHost == GetParam().isHosts ? Own() : Partner())->IsGhost, GetParam().isGhostInTheEnd);
        ExpectSameOnBoth();
        EXPECT_FALSE(Game().IsPaused() || Game().IsGameOver);
    });
}

// True lets the host leave after both have been on the floor for long, false while the guest is
// still on his way to it.
struct TakeOverTest : SharedRunTest, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(OfAKnownFloor, TakeOverTest, testing::Bool());

// The host alone makes enemies, and may have gone before he has told of them.
TEST_P(TakeOverTest, LeavesAFloorWithEnemies) {
    // In the first case the guest knows the enemies and keeps the floor he stands on. In the
    // second he arrives where nobody has told him of any, so after taking over he has to make the
    // floor again, with the same seed and now with enemies.
    PlayTogether([](bool isHost) {
        constexpr int kUntilTheHostIsGone = 10, kUntilAllIsTold = 400;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        if (GetParam()) {
            GoDown(isHost, "tt_castle");
            RunFrames(kUntilAllIsTold);
            Meet();
        } else {
            ASSERT_TRUE(Wait(Partner));
            Meet();
            // GoDown is not used, because it would wait for the guest's arrival, and here the host
            // has to fall silent before that.
            if (isHost) Foyer::Instance()->OnDepartedFoyer();
            if (isHost) Game().LoadCustomLevel("tt_castle");
        }
        if (isHost) {
            RunFrames(kUntilTheHostIsGone);
            StandStillUntil(Word::GoOn);
            return;
        }
        const auto isThere = [] { return Game().Dungeon() && !Game().IsFoyer() && !Game().IsLoadingLevel(); };
        ASSERT_TRUE(Wait(isThere));
        // Kept to ask later whether it is still the same floor object: yes if it was known, no if
        // it had to be made anew. The seed must be unchanged in both cases.
        const Ref<Dungeon> floor = Game().Dungeon();
        const int seed = Game().CurrentRunSeed();
        EXPECT_EQ(AreEnemiesThere(), GetParam());
        GameNetPortal::Instance()->TakeOver(2);
        RunFrames(60);
        EXPECT_TRUE(Wait(isThere));
        EXPECT_EQ(Game().Dungeon() == floor, GetParam());
        EXPECT_EQ(Game().CurrentRunSeed(), seed) << "the same floor";
        EXPECT_TRUE(AreEnemiesThere());
        Say(Word::GoOn);
    });
}

struct PigTest : SharedRunTest, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(OfTheHost, PigTest, testing::Bool());

// The partner dies first, so the death of the pig's master would end the run. The pig revives him,
// and that has to hold on both sides: no end, no pause, and input again for both.
TEST_P(PigTest, SavesItsMasterForBoth) {
    PlayTogether([](bool isHost) {
        constexpr int kPig = 2121;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost);
        const bool isMaster = isHost == GetParam();
        if (isMaster) LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kPig)->gameObject(), Own());
        RunFrames(60);
        Meet();
        if (!isMaster) Die();
        ASSERT_TRUE(Wait([&] { return (isMaster ? Partner() : Own())->IsGhost; }));
        RunFrames(120);
        Meet();
        if (isMaster) Die();
        // Asks for dead and not for a ghost, because the pig raises him before he becomes one.
        // Both must have seen his death before they wait for his life, or they would take the life
        // before it for the rescue.
        ASSERT_TRUE(Wait([&] { return (isMaster ? Own() : Partner())->healthHaver()->IsDead(); }));
        Meet();
        EXPECT_TRUE(Wait([&] { return (isMaster ? Own() : Partner())->healthHaver()->IsAlive(); }));
        EXPECT_TRUE(Wait([] { return !Game().IsPaused(); }));
        RunFrames(300);
        EXPECT_FALSE(Game().IsGameOver);
        EXPECT_TRUE(Wait([] { return Own()->AcceptingAnyInput(); }));
        ExpectSameOnBoth();
    });
}

// Who owns the thing, whether he falls last, on which floor, and two variants: both fall at the
// same moment, or the guest leaves and comes back between the two deaths.
struct SpareSelf {
    const char *name, *floor;
    bool isHosts, isOwnerLast, areTogether = false, leavesMeanwhile = false;
};
struct SpareSelfTest : SameMomentTest, testing::WithParamInterface<SpareSelf> {};
INSTANTIATE_TEST_SUITE_P(Of, SpareSelfTest,
                         testing::Values(SpareSelf{"TheHostWhoFallsFirst", "tt5", true, false},
                                         SpareSelf{"TheGuestWhoFallsLast", "tt5", false, true},
                                         SpareSelf{"TheGuestOnTheFirstFloor", "tt_castle", false, false},
                                         SpareSelf{"TheGuestWhoComesBack", "tt_mines", false, false, false, true},
                                         SpareSelf{"TheHostWhoFallsWithTheGuest", "tt5", true, false, true},
                                         SpareSelf{"TheGuestWhoFallsWithTheHost", "tt5", false, false, true}),
                         [](const auto& info) { return info.param.name; });

TEST_P(SpareSelfTest, BeginsTheRunAnewForBothWhenBothHaveFallen) {
    // When both have fallen, the run has to start again from the first floor with both alive,
    // whichever of them owned the thing and in whatever order they fell.
    PlayTogether([](bool isHost) {
        constexpr int kSpareSelf = 1225;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, GetParam().floor);
        // The reference becomes empty when that floor is destroyed. On the first floor the depth
        // is 1 already, so this is what tells the new floor from the old one.
        const Ref<Dungeon> oldFloor = Game().Dungeon();
        // For the guest who falls last, the guest has true != true, so he isn't first, and the
        // host has false != true, so he is.
        const bool isOwner = isHost == GetParam().isHosts, isFirst = isOwner != GetParam().isOwnerLast;
        if (isOwner) LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kSpareSelf)->gameObject(), Own());
        RunFrames(60);
        Meet();
        if (GetParam().areTogether) {
            // Neither knows of the other's death when he dies, so each could take himself for the
            // one who is left.
            InTheSameMoment(isHost, &Die);
        } else {
            if (isFirst) Die();
            ASSERT_TRUE(Wait([&] { return (isFirst ? Own() : Partner())->IsGhost; }));
            RunFrames(120);
            Meet();
            if (GetParam().leavesMeanwhile) {
                if (isHost) {
                    ASSERT_TRUE(Wait([] { return !Partner(); }));
                } else {
                    ASSERT_TRUE(LeaveForMenu());
                    GoBackToRun();
                }
                // He has to come back as the ghost he was; alive again he would not count as
                // fallen, and the next death would not be the last one.
                ASSERT_TRUE(Wait([&] { return AreOnFloor() && (isHost ? Partner() : Own())->IsGhost; }));
                RunFrames(120);
                Meet();
            }
            if (!isFirst) Die();
        }
        ASSERT_TRUE(Wait([&] {
            return !oldFloor && Game().Dungeon() && !Game().IsLoadingLevel() && RunFloor::Current().Depth() == 1 &&
                   Partner();
        }));
        RunFrames(120);
        EXPECT_FALSE(Game().IsGameOver || Game().IsPaused());
        EXPECT_TRUE(Wait(AreAlive));
        EXPECT_TRUE(Wait([] { return Own()->AcceptingAnyInput() && Own()->CurrentGun(); }));
        ExpectSameOnBoth();
    });
}

// The two flags speak of the owner of the thing: he falls first, or he falls last.
struct Bonfire {
    const char* name;
    bool isHosts, isFirst, isLast;  // neither: both fall in the same moment
};
struct BonfireTest : SharedRunTest, testing::WithParamInterface<Bonfire> {
    // Null if there is no such fight. The search goes through the rooms in order, so both peers
    // get the same room as long as they know the same enemies.
    static RoomHandler* FirstFight() {
        const auto& rooms = Game().Dungeon()->data->rooms;
        auto found = std::ranges::find_if(rooms, [](const RoomHandler* room) {
            return room->IsStandardRoom() && room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
        });
        return found == rooms.end() ? nullptr : found->Get();
    }
    static bool HasEnemies(const RoomHandler* room) {
        return room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
    }
};
INSTANTIATE_TEST_SUITE_P(Of, BonfireTest,
                         testing::Values(Bonfire{"TheHostWhoFallsFirst", true, true, false},
                                         Bonfire{"TheHostWhoFallsLast", true, false, true},
                                         Bonfire{"TheHostWhoFallsWithTheGuest", true, false, false},
                                         Bonfire{"TheGuestWhoFallsFirst", false, true, false},
                                         Bonfire{"TheGuestWhoFallsLast", false, false, true}),
                         [](const auto& info) { return info.param.name; });

// A fight is won together, then both die. The owner has to wake at the entrance and the other one
// to follow as a ghost, and the won room must have its enemies again.
TEST_P(BonfireTest, LeadsBackToTheStartOfAFloorThatIsNewForBoth) {
    PlayTogether([](bool isHost) {
        constexpr int kBonfire = 1224;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        ExpectToSee(&Enemies, &Enemies);
        const bool isOwner = isHost == GetParam().isHosts;
        if (isOwner) LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(kBonfire)->gameObject(), Own());
        // Picked before the fight, as the room has no enemies after it and could not be found in
        // this way.
        const Ref<RoomHandler> room = FirstFight();
        ASSERT_TRUE(room);
        Meet();
        Own()->WarpToPoint(room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
        // Each waits for both players, so the copies have followed before the fight is ended.
        ASSERT_TRUE(Wait([&] { return Own()->CurrentRoom() == room && Partner()->CurrentRoom() == room; }));
        Meet();
        ASSERT_TRUE(Wait([&] {
            // The host strikes in each round, as one blow may miss those who come in later.
            if (isHost) Own()->DoDebugKill();
            return !HasEnemies(room);
        }));
        Meet();

        const PlayerController *owner = isOwner ? Own() : Partner(), *ghost = isOwner ? Partner() : Own();
        if (GetParam().isFirst || GetParam().isLast) {
            // The owner if he falls first, else the other one. Each peer compares this with his
            // own player, so one of them dies here and the other after the pause.
            const PlayerController* first = GetParam().isFirst ? owner : ghost;
            if (first == Own()) Die();
            ASSERT_TRUE(Wait([&] { return first->IsGhost; }));
            RunFrames(120);
            Meet();
            if (first != Own()) Die();
        } else {
            Die();
        }
        const RoomHandler* start = Game().Dungeon()->data->Entrance;
        EXPECT_TRUE(Wait([&] { return owner->CurrentRoom() == start && owner->healthHaver()->IsAlive(); }));
        EXPECT_TRUE(Wait([&] { return ghost->CurrentRoom() == start && ghost->IsGhost; }));
        // The enemies must be back in the very room that was won; a floor that had merely moved
        // the players would leave it empty.
        EXPECT_TRUE(Wait([&] { return HasEnemies(room); }));
        RunFrames(120);
        EXPECT_FALSE(owner->IsGhost || Game().IsGameOver || Game().IsPaused());
        EXPECT_TRUE(Wait([] { return Own()->AcceptingAnyInput(); }));
        ExpectToSee(&Enemies, &Enemies);
        ExpectSameOnBoth();

        auto* pile = FindFirst<PileOfDarkSoulsPickup>();
        // What the owner has lost lies in his world alone, so the other peer must find no pile.
        EXPECT_EQ(pile != nullptr, isOwner);
        if (pile) pile->Interact(Own());
        RunFrames(60);
        // Taking it up gives him back what the death had cost, so his maximum equals the partner's
        // again, on the copy as well.
        EXPECT_EQ(owner->healthHaver()->GetMaxHealth(), ghost->healthHaver()->GetMaxHealth());
        EXPECT_FALSE(owner->IsDarkSoulsHollow);
        ExpectSameOnBoth();
    });
}

TEST_F(SharedRunTest, WhoComesBackToAFightAndTakesOverMeetsNoWaveTwice) {
    // The last wave of a room has been called before the guest returns to it. He then takes over,
    // and he has to know that it is spent, or it would come again when he has won.
    PlayTogether([](bool isHost) {
        constexpr int kUntilAllIsTold = 400;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        Own()->healthHaver()->SetIsVulnerable(false, "test");
        ExpectToSee(&Enemies, &Enemies);
        const auto& rooms = Game().Dungeon()->data->rooms;
        const auto found = std::ranges::find_if(rooms, [](const RoomHandler* r) {
            // Exactly one wave left, so that after calling it there is none, which the sizes below
            // can check.
            return r->IsStandardRoom() && BonfireTest::HasEnemies(r) && r->remainingReinforcementLayers.size() == 1;
        });
        ASSERT_NE(found, rooms.end());
        Ref<RoomHandler> room = *found;
        const std::string guid = room->NetGuid;
        const Vector2 place = room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2();
        if (isHost) {
            Own()->WarpToPoint(place);
            ASSERT_TRUE(Wait([&] { return room->IsSealed(); }));
            // A moment for the fight to begin before the wave is called, and then another for it
            // to arrive, so that both belong to what the guest has to learn.
            RunFrames(60);
            room->TriggerNextReinforcementLayer();
            RunFrames(120);
        }
        Meet();
        if (!isHost) {
            Game().LoadCustomLevel("tt_castle");
            ASSERT_TRUE(Wait([] { return Game().IsLoadingLevel(); }));
            ASSERT_TRUE(Wait([] { return !Game().IsLoadingLevel() && Own() && Game().Dungeon(); }));
            // He has a new body after loading, and the protection given to the old one doesn't
            // count for it.
            Own()->healthHaver()->SetIsVulnerable(false, "test");
            room = GameManager::GetRoomForNetID(guid);
            ASSERT_TRUE(room);
            Own()->WarpToPoint(place);
        }
        RunFrames(kUntilAllIsTold);
        Meet();
        EXPECT_TRUE(BonfireTest::HasEnemies(room));
        // Asked on both sides before the host falls silent: the guest has to know it by then,
        // since nobody can tell him later.
        EXPECT_EQ(room->remainingReinforcementLayers.size(), 0u);
        if (isHost) return StandStillUntil(Word::GoOn);
        GameNetPortal::Instance()->TakeOver(2);
        RunFrames(10);
        for (const Ref<AIActor>& enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            enemy->healthHaver()->ApplyDamage(100000, {}, "test");
        // Long enough for a wave to appear if one were still in store.
        RunFrames(120);
        EXPECT_FALSE(BonfireTest::HasEnemies(room)) << "the wave has come once more";
        Say(Word::GoOn);
    });
}

TEST_F(SharedRunTest, WhatAGuestWinsWhileTheHostIsGoneIsWon) {
    // The host is silent, and the guest beats a room in which the host would have to end the
    // enemies. So they stay for now; after he has taken over, his blows have to count and the
    // doors to open.
    PlayTogether([](bool isHost) {
        constexpr int kUntilTheHostIsGone = 10, kUntilAllIsTold = 400;
        Choose(isHost ? "PlayerRogue" : "PlayerMarine");
        GoDown(isHost, "tt_castle");
        // The guest must know the enemies before the host falls silent, for he can't learn of them
        // afterwards.
        RunFrames(kUntilAllIsTold);
        Meet();
        RunFrames(kUntilTheHostIsGone);
        if (isHost) {
            StandStillUntil(Word::GoOn);
            return;
        }
        Own()->healthHaver()->SetIsVulnerable(false, "test");
        RoomHandler* room = BonfireTest::FirstFight();
        Own()->WarpToPoint(room->GetCenteredVisibleClearSpot(2, 2).ToCenterVector2());
        ASSERT_TRUE(Wait([&] { return Own()->CurrentRoom() == room; }));
        RunFrames(60);
        Own()->DoDebugKill();
        RunFrames(300);
        EXPECT_TRUE(BonfireTest::HasEnemies(room)) << "The host would end them";
        GameNetPortal::Instance()->TakeOver(2);
        EXPECT_TRUE(Wait([&] {
            // Repeated in each round, since new enemies may come as long as the room isn't won.
            if (BonfireTest::HasEnemies(room)) Own()->DoDebugKill();  // also those who come then
            return !BonfireTest::HasEnemies(room) && !room->IsSealed();
        }));
        // The host has stood still the whole time and needs the word to finish his own part.
        Say(Word::GoOn);
    });
}
