/*
 * Measures item, enemy and synergy texts in English and Chinese against the width of the places
 * where they are shown. ReadTable turns a string table into lists of lines by key, and one label
 * in the default font then serves as the ruler for each text at the scale of its place. A text
 * that is too long fails with its language and key in the message.
 */
#include <gtest/gtest.h>

#include <map>

#include "../TestMain.h"
#include "engine/content/TextAsset.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "run/OrvikResources.h"
#include "text/StringTableManager.h"
#include "ui/GameUIRoot.h"

namespace {
using Texts = std::map<std::string, std::vector<std::string>>;

// A line with '#' starts a key, and the lines after it belong to that key until the next one.
// Comments and empty lines are dropped. A key without lines still gets an empty list, so callers
// must check before taking lines[0]; a repeated key adds to its first list.
Texts ReadTable(const std::string& name) {
    Texts texts;
    std::string key, line;
    std::istringstream file(OrvikResources::Load<TextAsset>("strings/" + name)->Text());
    while (std::getline(file, line)) {
        if (line.starts_with('#'))
            texts[key = line];
        else if (!line.starts_with("//") && !line.empty())
            texts[key].push_back(line);
    }
    return texts;
}
}  // namespace

TEST(TextWidthTest, EveryTextHasRoomWherePlayersReadIt) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(2);
    auto* label = GameUIRoot::Instance()->Manager()->AddControl<qvLabel>();
    label->SetFont(GameUIRoot::Instance()->Manager()->DefaultFont());
    const struct {
        const char *table, *ending;
        float room, scale;  // the least at which it may be written
    } places[] = {
        {"items", "_ENCNAME", 567, 3},      {"enemies", "_ENCNAME", 567, 3},       // banner and book
        {"items", "_SHORTDESC", 400, 1.6f}, {"enemies", "_SHORTDESC", 400, 1.6f},  // on a tape in the book
        {"enemies", "_QUOTE", 677, 3},                                             // on the boss's card
    };
    for (const std::string language : {"english", "chinese"}) {
        StringTableManager::SetCurrentLanguage(language == "chinese"
                                                   ? StringTableManagerTombrelSupportedLanguages::CHINESE
                                                   : StringTableManagerTombrelSupportedLanguages::ENGLISH);
        const auto widthOf = [&](const std::string& text, float scale) {
            label->SetTextScale(scale);
            label->SetText(text);
            return label->GetAutosizeWidth();
        };
        // Only the first line of an entry is measured, and only for keys with the ending of that
        // place.
        for (const auto& place : places)
            for (const auto& [key, lines] : ReadTable(language + "_items/" + place.table))
                if (key.ends_with(place.ending) && !lines.empty())
                    EXPECT_LE(widthOf(lines[0], place.scale), place.room) << language << " " << key << ": " << lines[0];

        // A synergy must have exactly two lines: its name, measured at scale 3, and its effect, at
        // the smaller scale 2, both within 567.
        for (const auto& [key, lines] : ReadTable(language + "_items/synergies")) {
            ASSERT_EQ(lines.size(), 2u) << language << " " << key << " needs its name and what it does";
            EXPECT_LE(widthOf(lines[0], 3), 567) << language << " " << key;
            EXPECT_LE(widthOf(lines[1], 2), 567) << language << " " << key << ": " << lines[1];
        }
    }
    StringTableManager::SetCurrentLanguage(StringTableManagerTombrelSupportedLanguages::ENGLISH);
}
