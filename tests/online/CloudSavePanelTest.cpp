/*
 * Sends a local save to the cloud through the panel, overwrites it with a poorer one and fetches
 * the first back. A fake SDK keeps the uploaded files in memory and gives each a loopback server,
 * so the panel downloads over a real connection. The fixture builds the game's UI, puts the fake
 * in place and presses the buttons, running frames until the waiting window is gone.
 */
#include "online/CloudSavePanel.h"

#include <gtest/gtest.h>

#include "../LoopbackServer.h"
#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIConfirmWindow.h"
#include "engine/content/Files.h"
#include "engine/content/Resources.h"
#include "engine/platform/SystemInfo.h"
#include "engine/session/ServerAddress.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "net/PlayerService.h"
#include "online/CloudSaveDataShow.h"
#include "online/SDKBase.h"
#include "online/SDKEntry.h"
#include "player/PlayableCharacters.h"
#include "run/GameManager.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/SaveManager.h"
#include "run/TrackedStats.h"

namespace {
// Keeps files, and serves each at its own address.
class Cloud : public SDKBase {
public:
    // The entry owns its server, so the address in the data is good as long as the entry stays in
    // the list.
    struct File {
        SDKGameSaveData data;
        std::unique_ptr<LoopbackServer> server;
    };
    std::vector<File> files;

    // Reads the file at once, so later changes to the local one don't reach the uploaded copy. The
    // time counts 1, 2, 3 with the uploads, which makes a later file newer without a clock.
    Task<> CreateGameSave(std::string name, std::string summary, std::string localFilePath) override {
        std::string text;
        EXPECT_TRUE(Files::Read(localFilePath, text));
        auto server = std::make_unique<LoopbackServer>(Answer("200 OK", text));
        files.push_back({{{name, summary, server->Address(), ++m_time}}, std::move(server)});
        // Makes this a coroutine; without it the function would have to build and return a Task
        // itself.
        co_return;
    }
    // The first match is the oldest file of that name, as uploads are appended.
    Task<std::optional<SDKGameSaveData>> GetGameSaveData(std::string name) override {
        for (const File& file : files)
            if (file.data.GameSave.Name == name) co_return file.data;
        co_return std::nullopt;
    }
    Task<std::vector<SDKGameSaveData>> GetGameSaveDataForAll() override {
        std::vector<SDKGameSaveData> all;
        for (const File& file : files) all.push_back(file.data);
        co_return all;
    }
    // Goes by address and not by name, since each file has a server of its own. Erasing the entry
    // ends that server, too.
    Task<> DeleteGameSave(SDKGameSaveData gameSaveData) override {
        std::erase_if(files, [&](const File& file) {
            return file.data.GameSave.FileAddress == gameSaveData.GameSave.FileAddress;
        });
        co_return;
    }

private:
    int64_t m_time = 0;
};

struct CloudSavePanelTest : testing::Test {
    Ref<Cloud> cloud = New<Cloud>();
    Ref<CloudSavePanel> panel;

    CloudSavePanelTest() {
        SystemInfo::isPaced = true;  // may reach the network
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("HUD/GameUIRoot"));
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
        SDKEntry::SetSDK(cloud);
        // Points the game's own service at a port of this machine where normally nothing listens,
        // so the test needs no real one.
        ServerAddress::wanted = "127.0.0.1:1";
        PlayerService::Instnace()->UpdateSelfPlayerFromSDK("me", "Me", "");
        SaveManager::Init();
    }
    ~CloudSavePanelTest() override {
        // These settings are static and outlive the fixture, so they are put back for the tests
        // that follow.
        ServerAddress::wanted = "";
        SDKEntry::SetSDK(nullptr);
        SystemInfo::isPaced = false;
        PlayerService::m_SelfDetailData = nullptr;
    }

    void Wait() const {
        // Gives the waiting window time to open; otherwise the loop could end before the work has
        // begun. It gives up after 3000 rounds, at least three seconds, and leaves it to the
        // caller's checks to fail.
        RunFrames(2);
        for (int i = 0; i < 3000 && GameEntry::UI()->IsUIWindowOpened(UIWindowId::Waiting); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            RunFrames();
        }
    }
    void Open() {
        GameEntry::UI()->OpenWindow(UIWindowId::CloudSavePanel);
        panel = As<CloudSavePanel>(GameEntry::UI()->GetUIWindow(UIWindowId::CloudSavePanel));
        Wait();
    }
    void PressAndAgree(Button* button) const {
        button->Click();
        RunFrames(2);
        ASSERT_TRUE(GameEntry::UI()->IsUIWindowOpened(UIWindowId::CommonConfirm));
        As<UICommonConfirmWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::CommonConfirm))->m_BtnConfirm->Click();
        Wait();
    }
    static void Save(int credits, float seconds) {
        // A reference into the map, so that statistics created on the next line are stored there
        // and not in a copy.
        Ref<GameStats>& stats = GameStatsManager::Instance()->m_characterStats[PlayableCharacters::Pilot];
        if (!stats) stats = New<GameStats>();
        stats->SetStat(TrackedStats::META_CURRENCY, static_cast<float>(credits));
        stats->SetStat(TrackedStats::TIME_PLAYED, seconds);
        ASSERT_TRUE(GameStatsManager::Save());
    }
};
}  // namespace

TEST_F(CloudSavePanelTest, ASaveGoesToTheCloudAndComesBack) {
    Open();
    EXPECT_FALSE(panel->upBtn->interactable);
    EXPECT_FALSE(panel->downBtn->interactable);
    EXPECT_TRUE(panel->leftDataShow->tips->gameObject()->IsActive());
    panel->Close();

    // The statistics must be loaded before Save can fill them, and they make the left side show
    // something.
    GameStatsManager::Load(1);
    Save(40, 150);
    Open();
    EXPECT_EQ(panel->leftDataShow->currencyNum->text, "40");
    // 150 seconds are two and a half minutes, of which the whole ones are shown; 59.9 seconds
    // below give 0, so nothing is rounded up.
    EXPECT_EQ(panel->leftDataShow->gameTimeNum->text, "2 min");
    PressAndAgree(panel->upBtn);
    EXPECT_EQ(cloud->files.size(), 3u) << "statistics, what is shown of them, and the currency";
    EXPECT_EQ(panel->rightDataShow->currencyNum->text, "40");
    panel->Close();

    // Overwrites the local save first, so that the 40 seen after the download can only come from
    // the cloud.
    Save(7, 59.9f);
    Open();
    EXPECT_EQ(panel->leftDataShow->gameTimeNum->text, "0 min");
    PressAndAgree(panel->downBtn);
    EXPECT_EQ(panel->leftDataShow->currencyNum->text, "40");
    EXPECT_EQ(panel->leftDataShow->gameTimeNum->text, "2 min");
    // The download must have reached the statistics in memory as well; if they still held 7, this
    // would write it over the fetched file.
    GameStatsManager::Save();
    EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::META_CURRENCY), 40);
}
