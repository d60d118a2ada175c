/*
 * Checks how texts are read, chosen and completed. The first tests parse small tables in memory
 * through Read and pick variants by weight or in order; the others ask the static functions of
 * StringTableManager, which answer from the game's own texts. The current language is shared by
 * those functions, so a switch holds for the lookups after it.
 */
#include "text/StringTableManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/content/TextAsset.h"
#include "engine/math/Random.h"
#include "items/PickupObject.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "text/StringTable.h"

namespace {
// The last two arguments frame the report of a repeated key: "Twice: ", then "#B", then "!" give
// the message that the first test expects.
StringTable Read(std::string_view text) {
    StringTable table;
    table.Read(*TextAsset::FromBytes(text, "test.txt"), "Twice: ", "!");
    return table;
}
}  // namespace

TEST(StringTableManagerTest, ReadsVariantsWithTheirWeights) {
    // Announced before the text is read, because the error comes up during parsing.
    ExpectError("Twice: #B!");
    // "lost" comes before any key and is dropped. "3|often|cut off" has weight 3 and loses its
    // third part, while "seldom" has no number and counts once. The blank line under #B is an
    // empty variant; the second #B is reported and its "late" ignored.
    StringTable table = Read("lost\n// a remark\n#A\r\n3|often|cut off\r\nseldom\n#B\n\n#Empty\n#B\nlate\n#C\n|x");
    const StringCollection* variants = table.Find("#A");
    ASSERT_TRUE(variants);
    EXPECT_EQ(variants->GetCombinedString(), "often\nseldom\n");
    // There are only two variants, yet an index beyond them still gives one of them.
    EXPECT_EQ(variants->GetExactString(3), "seldom");
    int often = 0;
    for (int i = 0; i < 4000; ++i) often += variants->GetWeightedString() == "often";
    // Weights 3 and 1 give 3/4 of 4000, so 3000. The standard deviation is about 27, so a margin
    // of 150 practically never fails by chance.
    EXPECT_NEAR(often, 3000, 150);

    EXPECT_EQ(table.Find("#B")->GetCombinedString(), "\n");
    EXPECT_EQ(table.Find("#Empty")->GetWeightedString(), "");
    EXPECT_EQ(table.Find("#C")->GetWeightedString(), "x");
    EXPECT_FALSE(table.Find("lost"));
}

TEST(StringTableManagerTest, GoesThroughVariantsInTheirOrder) {
    // Five calls for each case. Three variants without repeating start over after "c!", and with
    // repeating they stay at "c!". A single variant is marked as last only the first time, and a
    // key without variants gives empty text, shown as a dash.
    const struct {
        const char* texts;
        bool repeatLast;
        const char* seen;  // with a mark after what was told to be the last
    } cases[] = {{"#K\na\nb\nc", false, "a b c! a b "},
                 {"#K\na\nb\nc", true, "a b c! c! c! "},
                 {"#K\na", false, "a! a a a a "},
                 {"#K", true, "- - - - - "}};
    for (const auto& c : cases) {
        StringTable table = Read(c.texts);
        // Starts at -1, before the first variant; each call moves it on, so the caller keeps the
        // place and not the table.
        int lastIndex = -1;
        std::string seen;
        for (int i = 0; i < 5; ++i) {
            bool isLast = false;
            std::string text = table.Find("#K")->GetWeightedStringSequential(lastIndex, isLast, c.repeatLast);
            seen += text.empty() ? "- " : text + (isLast ? "! " : " ");
        }
        EXPECT_EQ(seen, c.seen) << c.texts;
    }
}

TEST(StringTableManagerTest, FallsBackToEnglishAndSwitchesLanguages) {
    using enum StringTableManagerTombrelSupportedLanguages;
    EXPECT_EQ(StringTableManager::GetItemsString("#SHOOTSTYLE_BEAM"), "Beam");
    StringTableManager::SetCurrentLanguage(CHINESE);
    EXPECT_EQ(StringTableManager::GetItemsString("#SHOOTSTYLE_BEAM"), "光束");
    // The last argument asks for English while the language is still Chinese.
    EXPECT_EQ(StringTableManager::GetItemsString("#SHOOTSTYLE_BEAM", -1, true), "Beam");
    StringTableManager::SetCurrentLanguage(FRENCH);
    // French has no text for this key, so the English one is used.
    EXPECT_EQ(StringTableManager::GetItemsString("#SHOOTSTYLE_BEAM"), "Beam");
    // An unknown key gives a placeholder, a count of 0 or an empty text, depending on the
    // function.
    EXPECT_EQ(StringTableManager::GetString("#NOBODY"), "STRING_NOT_FOUND");
    EXPECT_EQ(StringTableManager::GetNumStrings("#NOBODY"), 0);
    EXPECT_EQ(StringTableManager::GetSynergyString("#NOBODY"), "");
}

TEST(StringTableManagerTest, ReplacesWordsThatBeginWithAPercentSign) {
    // A comma, a question mark or a Chinese character ends a word. Before the question mark a
    // space is put in; before the comma and the full stop none is. Percent signs without a known
    // word stay as they are.
    const struct {
        const char* text;
        const char* result;
    } cases[] = {
        {"A %KEY_SYMBOL, please", "A [sprite \"ui_key\"], please"},
        {"%KEY_SYMBOL? %KEY_SYMBOL.", "[sprite \"ui_key\"] ? [sprite \"ui_key\"]."},
        {"得到%CHAMBER3_MASTERY_TOKEN_SYMBOL了", "得到[sprite \"master_token_icon_003\"]了"},
        {"100% %of it %", "100% %of it %"},
    };
    for (const auto& c : cases) EXPECT_EQ(StringTableManager::PostprocessString(c.text), c.result);
}

TEST(StringTableManagerTest, KnowsAllHeroesAndTheGunsOnTheirCards) {
    for (int hero : EnumNamesOf<PlayableCharacters>().Values())
        EXPECT_NE(StringTableManager::GetPlayerName(PlayableCharacters(hero)), "STRING_NOT_FOUND") << hero;

    const struct {
        const char *hero, *card;
    } cases[] = {{"PlayerRogue", "PILOT"},         {"PlayerMarine", "SOLDIER"}, {"PlayerConvict", "CONVICT"},
                 {"PlayerGuide", "GUIDE"},         {"PlayerRobot", "ROBOT"},    {"PlayerBullet", "BULLET"},
                 {"PlayerCoopCultist", "CULTIST"}, {"PlayerZodov", "ZODOV"},    {"PlayerZoruvezade", "ZORUVEZADE"},
                 {"PlayerRodIza", "RODIZA"}};
    const std::string& cards = StringTableManager::GetBackupUIDataFile()->Text();
    for (const auto& c : cases) {
        // The first starting gun is the one that the card has to name.
        int gun = OrvikResources::Load(c.hero)->GetComponent<PlayerController>()->startingGunIds.front();
        const std::string name = PickupObjectDatabase::GetById(gun)->EncounterNameOrDisplayName();
        // The line breaks on both sides make it match a whole line, so a gun whose name merely
        // begins like the one on the card doesn't pass.
        EXPECT_NE(cards.find(Format("\n#CHAR_{}_GUN,Gun: {}\n", c.card, name)), std::string::npos)
            << c.hero << ": " << name;
    }
}
