#include "SessionFixture.h"
#include "actors/HealthHaver.h"
#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "dungeon/Dungeon.h"
#include "engine/content/Files.h"
#include "engine/content/Pack.h"
#include "engine/content/Preferences.h"
#include "engine/net/NetworkManager.h"
#include "engine/net/SocketTransport.h"
#include "guikit/qvButton.h"
#include "items/PassiveItem.h"
#include "items/PlayerItem.h"
#include "net/ClientBaseNbe.h"
#include "net/ClientNetPortal.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "net/ServerBaseNbe.h"
#include "net/TransportPicker.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/Foyer.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "ui/DezavazovivDeathPageController.h"

namespace {

GameManager& Game() { return *GameManager::Instance(); }
PlayerController* Own() { return Game().PrimaryPlayer(); }
PlayerController* Partner() { return Game().SecondaryPlayer(); }

// How far the partner's part has come.
int s_step = 0;
const WorldEvent<int> s_stepDone("TestStepDone", EventPath::ToOthers, [](int step) { s_step = step; });

// What a player is and has, as his own peer says and as the other one sees it.
std::string s_told;
const WorldEvent<std::string> s_tellWhatIHave("TestWhatIHave", EventPath::ToOthers,
                                              [](const std::string& told) { s_told = told; });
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

// Two players in the hub, from which a small floor is a step away.
struct SharedRunTest : SessionFixture {
    SharedRunTest() { s_frameTime = std::chrono::milliseconds(16); }

    // Both play the same part, each in a process of his own.
    template <class Part>
    void PlayTogether(Part part) {
        const pid_t guest = fork();
        if (guest == 0) {
            Files::SetPersistentFolder(Files::PersistentFolder() + "/guest");
            EnterHub(false);
            part(false);
            Meet();
            RunFrames(10);  // until his last word is on its way
            _exit(HasFailure());
        }
        EnterHub(true);
        part(true);
        Meet();
        ExpectSuccess(guest);
    }

    void EnterHub(bool isHost) const {
        Pack::Make("meeting", {{"Meeting.scene.yaml", "- from: Session/Session\n- from: GameEntry"}});
        Pack::Make("dungeon_scene_001", {{"Floor.scene.yaml", "- {name: Loader, components: [DungeonAutoLoader]}"}});
        Pack::Make("dungeons/base_small", {{"Base_Small.template.yaml",
                                            "from: TestLevel/Level\n"
                                            "components: [HandMadeFloor: {tileIndices: {tilesetId: CASTLEVREL}}]"}});
        Foyer::DoIntroSequence = false;
        Foyer::SetDoMainMenu(false);
        Preferences::SetInt("Wir_Tut_2", 1);
        GameStatsManager::Load(1);
        Scenes::Load("Meeting");
        RunFrames(3);
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
        if (isHost) {
            GameNetPortal::Instance()->StartHost("127.0.0.1", port);
        } else {
            NetworkManager* manager = NetworkManager::Singleton();
            manager->Transport = manager->GetComponent<TransportPicker>()->IpHostTransport();
            As<SocketTransport>(manager->Transport)->SetConnectionData("127.0.0.1", static_cast<uint16_t>(port));
            ClientNetPortal::Instance()->StartClient();
        }
        ASSERT_TRUE(Wait(&GameNetPortal::IsMultiplayerMode));
        s_frameTime = std::chrono::milliseconds(1);  // several times as fast as the clock
        Game().LoadCustomLevel(GameManager::kHub);
    }
    static void Choose(const std::string& hero) {
        ASSERT_TRUE(Wait([] { return Foyer::FoyerExist() && Foyer::Instance()->IsWaitingSelect; }));
        ServerBaseNbe::Instance()->TryToUseCharacterServerRpc("", hero, Network::LocalClientId());
        GameEntry::DataCenter()->CachePlayerPrefab = hero;
        Game().AutoCreateLastPlayer();
        ASSERT_TRUE(Wait([] { return Own() && Own()->AcceptingAnyInput(); }));
    }
    static void GoDown(bool isHost) {
        ASSERT_TRUE(Wait(Partner));
        Meet();
        Ref<GameLevelDefinition> floor = New<GameLevelDefinition>();
        floor->dungeonSceneName = "small";
        floor->dungeonPrefabPath = "Base_Small";
        Game().customFloors.push_back(floor);
        if (isHost) {
            Foyer::Instance()->OnDepartedFoyer();
            Game().LoadCustomLevel("small");
        }
        ASSERT_TRUE(
            Wait([] { return Game().Dungeon() && !Game().IsFoyer() && !Game().IsLoadingLevel() && Partner(); }));
        Meet();
        RunFrames(60);
    }
    // Goes on when both have come so far, or one has left.
    static void Meet() {
        static int s_own = 0;
        s_stepDone.Tell(++s_own);
        EXPECT_TRUE(Wait([] { return s_step >= s_own || FindAll<ClientBaseNbe>().size() < 2; }));
    }
    static void ExpectSameOnBoth() {
        Meet();
        s_told.clear();
        Meet();
        s_tellWhatIHave.Tell(Describe(Own()));
        Wait([] { return !s_told.empty() && Describe(Partner()) == s_told; }, 400);
        EXPECT_EQ(Describe(Partner()), s_told);
        Meet();
    }
    static void Die() {
        Own()->healthHaver()->ApplyDamage(100, {1, 0}, "Kin", CoreDamageTypes::None, DamageCategory::Normal, true);
    }
    static bool AreAlive() {
        return !Own()->IsGhost && !Partner()->IsGhost && Own()->healthHaver()->IsAlive() &&
               Partner()->healthHaver()->IsAlive();
    }
};

}  // namespace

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
            if (ghost->healthHaver()->IsDead()) ghost->ResurrectFromBossKill();  // on both, as a boss's reward does
            EXPECT_TRUE(Wait(AreAlive));
            RunFrames(120);
            EXPECT_EQ(ghost->reviveCount, 1);
            ExpectSameOnBoth();
        }
    });
}

struct Farewell {
    const char* name;
    bool isHostDead, isGuestDead;
};
struct FarewellTest : SharedRunTest, testing::WithParamInterface<Farewell> {};
INSTANTIATE_TEST_SUITE_P(Of, FarewellTest,
                         testing::Values(Farewell{"TheLiving", true, false}, Farewell{"TheGhost", false, true},
                                         Farewell{"TheLastToDie", true, true}),
                         [](const auto& info) { return info.param.name; });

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
            GameNetPortal::Instance()->RequestDisconnect();
            RunFrames(10);
            _exit(HasFailure());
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

struct LastPageTest : SharedRunTest, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(ReadFirstByTheHost, LastPageTest, testing::Bool());

// Whoever has read it leads both back.
TEST_P(LastPageTest, LeadsBothToANewRunWithNothingOfTheOldOne) {
    PlayTogether([this](bool isHost) {
        const char *host = "PlayerRogue", *guest = "PlayerMarine";
        Choose(isHost ? host : guest);
        GoDown(isHost);
        const std::string fresh = Describe(Partner());
        Own()->carriedConsumables.SetCurrency(30);
        Own()->carriedConsumables.SetDuzEvudirs(7);
        Own()->ownerlessStatModifiers.push_back(
            StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, 4));
        Own()->stats->RecalculateStats(Own());
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::ENEMIES_KILLED, 5);
        EXPECT_TRUE(Wait([] { return PlayerStats::GetSecondPlayerCurse() >= 4; }));
        Meet();

        if (!isHost) Die();
        ASSERT_TRUE(Wait([&] { return (isHost ? Partner() : Own())->IsGhost; }));
        if (isHost) Die();
        ASSERT_TRUE(Wait([] { return Game().IsGameOver; }));
        if (isHost == GetParam()) {
            ASSERT_TRUE(Wait([] { return !FindAll<DezavazovivDeathPageController>().empty(); }));
            RunFrames(120);
            for (auto* page : FindAll<DezavazovivDeathPageController>())
                if (page->isRightPage) page->rightQuitBtn->DoClick();
        }
        char hasChosen = '!';
        if (isHost) {  // is so slow that the guest has chosen before this peer leaves the page
            ASSERT_TRUE(Wait([] { return PlayerStateNbe::isStartReturn; }));
            RunFrames(10);
            EXPECT_EQ(read(m_door[0], &hasChosen, 1), 1);
        }
        ASSERT_TRUE(Wait([] { return Game().IsFoyer() && !Game().IsLoadingLevel(); }));

        // The other way round.
        if (isHost) EXPECT_FALSE(ServerBaseNbe::Instance()->TakeCharacter(0, host)) << "The guest plays him now";
        Choose(isHost ? guest : host);
        if (!isHost) EXPECT_EQ(write(m_door[1], &hasChosen, 1), 1);
        GoDown(isHost);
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
        EXPECT_EQ(PlayerController::alivePlayerControllers.size(), 2u);
        EXPECT_FALSE(Game().IsGameOver || Game().IsPaused());
    });
}
