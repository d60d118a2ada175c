/*
 * Follows the options from memory to file and back. The fixture signs an account in, since saving
 * is refused without one, and LoadAgain drops the options in memory so that the next call to
 * Options reads the files. The tests cover a full round trip, damaged files that give way to
 * another slot, and values brought back within their bounds.
 */
#include "run/GameOptions.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/content/TwinFile.h"
#include "net/BOPlayerDetailData.h"
#include "net/PlayerService.h"
#include "run/GameManager.h"
#include "run/LoweredShaderQuality.h"
#include "run/SaveManager.h"
#include "view/Pixelator.h"

using Quality = GameOptions::GenericHighMedLowOption;

namespace {
class GameOptionsTest : public testing::Test {
protected:
    GameOptionsTest() {
        PlayerService::Instnace()->IsLogined = true;
        PlayerService::m_SelfDetailData = New<BOPlayerDetailData>();
        PlayerService::m_SelfDetailData->ObjectId = "somebody";
    }
    // Account and options are static, so they would pass into the next test if they were left as
    // they are.
    ~GameOptionsTest() override {
        PlayerService::Instnace()->IsLogined = false;
        PlayerService::m_SelfDetailData = nullptr;
        GameManager::SetOptions(nullptr);
    }

    // As after a restart.
    static GameOptions* LoadAgain() {
        // Without this, Options would hand back the object in memory. The flag is cleared as well,
        // so that a later true comes from this load.
        GameManager::SetOptions(nullptr);
        GameOptions::RequiresLanguageReinitialization = false;
        return GameManager::Options();
    }
    static std::string FileOf(const char* slot) {
        return SaveManager::GetPersonalSavePath() + "/Slot" + slot + "_20240524.options";
    }
};
}  // namespace

TEST_F(GameOptionsTest, OutlastARestart) {
    GameOptions* options = GameManager::Options();
    EXPECT_TRUE(GameOptions::RequiresLanguageReinitialization);  // there was no file
    options->SetGameFPS(30);
    options->SetCameraScale(3);
    options->m_currentLanguage = GameOptions::TombrelSupportedLanguages::GERMAN;
    // Quotes and a line break have to be escaped in the file, or this text would break it.
    options->playerOneBindingDataVTap3 = "\"W\"\n";
    // Copied before the shader quality is lowered. Comparing against it later shows that the file
    // got the player's own choice and not the lowered one.
    Ref<GameOptions> chosen = GameOptions::CloneOptions(options);
    LoweredShaderQuality::Begin();  // and the program ends in the scene
    ASSERT_TRUE(GameOptions::Save());
    LoweredShaderQuality::End();

    // Both are moved away from the chosen values, so loading must apply the options and not just
    // read them. Camera step 3 becomes a scale of 1.2.
    Time::SetTargetFrameRate(60);
    Pixelator::cameraScale = 1;
    options = LoadAgain();
    EXPECT_TRUE(GameOptions::CompareSettings(chosen, options));
    EXPECT_FALSE(GameOptions::RequiresLanguageReinitialization);
    EXPECT_EQ(Time::TargetFrameRate(), 30);
    EXPECT_EQ(Pixelator::cameraScale, 1.2f);

    const Ref<BOPlayerDetailData> somebody = PlayerService::m_SelfDetailData;
    PlayerService::m_SelfDetailData = nullptr;
    PlayerService::Instnace()->IsLogined = false;
    // The 60 stays in memory: with no account Save gives false, and the file still says 30.
    options->SetGameFPS(60);
    EXPECT_FALSE(GameOptions::Save());
    PlayerService::m_SelfDetailData = somebody;
    EXPECT_EQ(LoadAgain()->gameFps, 30);
}

TEST_F(GameOptionsTest, DamagedOnesGiveWayToOthersAndTouchNoSave) {
    GameManager::Options()->gameFps = 30;
    ASSERT_TRUE(GameOptions::Save());
    ASSERT_TRUE(Files::Copy(FileOf("A"), FileOf("C")));
    // A save in the same folder, which must come through the handling of damaged options unchanged
    // to the letter.
    std::string saveFile = SaveManager::GetPersonalSavePath() + "/SlotA_20240524.save";
    ASSERT_TRUE(Files::Write(saveFile, "version: 0\n{}"));
    // Nothing at all, text cut off within a name, and a word where a number belongs.
    for (const char* text : {"", "version: 0\n{\"gameFps\": 30, \"m_mus", "version: 0\n{\"gameFps\": \"fast\"}"}) {
        // Deleted through TwinFile first, so that no second copy of slot A can stand in for the
        // damaged text.
        ASSERT_TRUE(TwinFile::Delete(FileOf("A")));
        ASSERT_TRUE(Files::Write(FileOf("A"), text));
        EXPECT_EQ(LoadAgain()->gameFps, 30) << text;  // of slot C
    }
    // Now no slot can be read. The options are those of a new object, and the language is to be
    // set up again, as when there was no file.
    ASSERT_TRUE(TwinFile::Delete(FileOf("C")));
    ASSERT_TRUE(Files::Write(FileOf("C"), "?"));
    EXPECT_TRUE(GameOptions::CompareSettings(LoadAgain(), New<GameOptions>()));
    EXPECT_TRUE(GameOptions::RequiresLanguageReinitialization);
    std::string save;
    ASSERT_TRUE(Files::Read(saveFile, save));
    EXPECT_EQ(save, "version: 0\n{}");
}

TEST_F(GameOptionsTest, StayWithinTheirBounds) {
    // Out of range values are moved to the nearest bound: 7 to 3, 2 to 1.25 and 0.5 to 0.9. The
    // unknown name is passed over and does not spoil the rest.
    ASSERT_TRUE(Files::Write(FileOf("A"),
                             "version: 0\n{\"cameraScale\": 7, \"controllerAimAssistMultiplier\": 2,"
                             "\"DisplaySafeArea\": 0.5, \"somethingNew\": true}"));
    GameOptions* options = LoadAgain();
    EXPECT_EQ(options->cameraScale, 3);
    EXPECT_EQ(options->controllerAimAssistMultiplier, 1.25f);
    EXPECT_EQ(options->DisplaySafeArea, 0.9f);

    // Lighting does not keep every level: VERY_LOW is stored as LOW and MEDIUM as HIGH.
    options->SetLightingQuality(Quality::VERY_LOW);
    EXPECT_EQ(options->m_lightingQuality, Quality::LOW);
    options->SetLightingQuality(Quality::MEDIUM);
    EXPECT_EQ(options->m_lightingQuality, Quality::HIGH);
    options->SetRealtimeReflections(true);
    EXPECT_FALSE(options->m_realtimeReflections);
}
