/*
 * Brings two processes through connection, hub and choice of hero onto a common floor and keeps
 * them in step there. PlayTogether splits off the guest and runs the same part in both; EnterHub
 * connects them before the hub is loaded, and the part goes on from there with Choose and GoDown.
 * The two sides share nothing but the network: s_step holds the partner's last number, and a
 * counter in Meet the meetings on this side. Both must therefore call Meet equally often and in
 * the same order, or one of them waits until Wait gives up.
 */
#pragma once
#include "SessionFixture.h"
#include "app/GameEntry.h"
#include "dungeon/Dungeon.h"
#include "engine/content/Pack.h"
#include "engine/content/Preferences.h"
#include "engine/platform/SystemInfo.h"
#include "engine/session/NetworkManager.h"
#include "engine/session/SocketTransport.h"
#include "net/ClientBaseNbe.h"
#include "net/ClientNetPortal.h"
#include "net/GameNetPortal.h"
#include "net/ServerBaseNbe.h"
#include "net/TransportPicker.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

inline GameManager& Game() { return *GameManager::Instance(); }
inline PlayerController* Own() { return Game().PrimaryPlayer(); }
inline PlayerController* Partner() { return Game().SecondaryPlayer(); }

// How far the partner's part has come.
inline int s_step = 0;
inline const WorldEvent<int> s_stepDone("TestStepDone", EventPath::ToOthers, [](int step) { s_step = step; });

// Two players in the hub, from which the floors are a step away, also a small one without enemies.
struct SharedRunFixture : SessionFixture {
    // Both play the same part, each in a process of his own.
    template <class Part>
    void PlayTogether(Part part) {
        const pid_t guest = StartDevice();
        if (guest == 0) {
            TakeSeat(2);
            EnterHub(false);
            part(false);
            Meet();
            RunFrames(10);  // until his last word is on its way
            End();
        }
        TakeSeat(1);
        EnterHub(true);
        part(true);
        Meet();
        ExpectSuccess(guest);
    }

    // Virtual, so that a derived fixture can bring the two together by another transport; EnterHub
    // waits for the result whichever way was taken.
    virtual void Connect(bool isHost) const {
        if (isHost) return GameNetPortal::Instance()->StartHost("127.0.0.1", kPort);
        NetworkManager* manager = NetworkManager::Singleton();
        manager->Transport = manager->GetComponent<TransportPicker>()->IpHostTransport();
        As<SocketTransport>(manager->Transport)->SetConnectionData("127.0.0.1", kPort);
        ClientNetPortal::Instance()->StartClient();
    }
    void EnterHub(bool isHost) const {
        SystemInfo::isUnattended = true;
        Pack::Make("meeting", {{"Meeting.scene.yaml", "- from: Session/Session\n- from: GameEntry"}});
        Foyer::DoIntroSequence = false;
        Foyer::SetDoMainMenu(false);
        for (const char* lesson : {"Wir_Tut_2", "Wir_Tut_6", "Wir_Tut_WP", "Wir_Tut_Keys"})
            Preferences::SetInt(lesson, 1);
        GameStatsManager::Load(1);
        Scenes::Load("Meeting");
        RunFrames(3);
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
        Connect(isHost);
        ASSERT_TRUE(Wait(&GameNetPortal::IsMultiplayerMode));
        // The host counts himself, so 2 means that the guest is in, and the hub is loaded after
        // that.
        if (isHost) ASSERT_TRUE(Wait([] { return NetworkManager::Singleton()->ConnectedClientIds().size() == 2; }));
        Game().LoadCustomLevel(GameManager::kHub);
    }
    static void Choose(const std::string& hero) {
        ASSERT_TRUE(Wait([] { return Foyer::FoyerExist() && Foyer::Instance()->IsWaitingSelect; }));
        ServerBaseNbe::Instance()->TryToUseCharacterServerRpc("", hero, Network::LocalClientId());
        GameEntry::DataCenter()->CachePlayerPrefab = hero;
        Game().AutoCreateLastPlayer();
        ASSERT_TRUE(Wait([] { return Own() && Own()->AcceptingAnyInput(); }));
    }
    static constexpr const char* kSmall = "small";
    static void AddSmallFloor() {
        Pack::Make("dungeon_scene_001", {{"Floor.scene.yaml", "- {name: Loader, components: [DungeonAutoLoader]}"}});
        Pack::Make("dungeons/base_small", {{"Base_Small.template.yaml",
                                            "from: TestLevel/Level\n"
                                            "components: [HandMadeFloor: {tileIndices: {tilesetId: CASTLEVREL}}]"}});
        Ref<GameLevelDefinition> floor = New<GameLevelDefinition>();
        floor->dungeonSceneName = kSmall;
        floor->dungeonPrefabPath = "Base_Small";
        Game().customFloors.push_back(floor);
    }
    // The host alone loads the floor and the guest is taken along, so both wait for the same
    // arrival and meet again before the part goes on.
    static void GoDown(bool isHost, const std::string& floor = kSmall) {
        ASSERT_TRUE(Wait(Partner));
        if (floor == kSmall) AddSmallFloor();  // the partner's, too, before the host leads there
        Meet();
        if (isHost) {
            Foyer::Instance()->OnDepartedFoyer();
            Game().LoadCustomLevel(floor);
        }
        ASSERT_TRUE(
            Wait([] { return Game().Dungeon() && !Game().IsFoyer() && !Game().IsLoadingLevel() && Partner(); }));
        Meet();
        RunFrames(60);
    }
    // Goes on when both have come so far, or one has left.
    static void Meet() {
        // The third meeting tells 3 and waits until the partner has told 3 or more. The guest
        // starts as a copy of the host's process and so with the same counts, also when earlier
        // tests have met in it.
        static int s_own = 0;
        s_stepDone.Tell(++s_own);
        // With fewer than two clients left the partner tells nothing more, so the wait has to end
        // without him.
        EXPECT_TRUE(Wait([] { return s_step >= s_own || FindAll<ClientBaseNbe>().size() < 2; }));
    }
};
