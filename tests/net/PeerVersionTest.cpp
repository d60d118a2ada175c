/*
 * Checks the descriptions by which peers find out whether they fit together. One half describes
 * message types and expects a different text for each different layout, whatever values they hold.
 * The other builds small packs in memory, changes one file at a time and compares the descriptions
 * before and after. Changes to rooms, enemies and the like must show; those to pictures, sounds,
 * texts and screens must not.
 */
#include "net/PeerVersion.h"

#include <gtest/gtest.h>

#include "engine/Core.h"
#include "engine/content/PackWriter.h"

namespace Yesterday {
// The struct has the same name in all three namespaces, so its name alone can't tell them apart.
// The second adds a field, the third renames the only one.
struct Told {
    int health = 0;
};
RECORD(Told, health);
}  // namespace Yesterday

namespace Today {
struct Told {
    int health = 0;
    float speed = 0;
};
RECORD(Told, health, speed);
}  // namespace Today

namespace Renamed {
struct Told {
    int armour = 0;
};
RECORD(Told, armour);
}  // namespace Renamed

TEST(PeerVersionTest, ChangesWithWhatIsTold) {
    // The argument serves to name the type; its value is dropped.
    const auto of = []<class T>(T) { return PeerVersion::Describe(FieldTypeOf<T>); };
    const std::vector<std::string> all = {of(Yesterday::Told()),
                                          of(Today::Told()),
                                          of(Renamed::Told()),
                                          of(std::vector<Yesterday::Told>()),
                                          of(std::vector<Today::Told>()),
                                          of(Dictionary<int, Yesterday::Told>()),
                                          of(Dictionary<int, Today::Told>()),
                                          of(std::string()),
                                          of(0),
                                          of(0.0f),
                                          of(0.0),
                                          of(false)};
    // A set drops duplicates, so equal sizes mean that no two descriptions are alike. The lists
    // and dictionaries show that a change inside an element reaches the outer type.
    EXPECT_EQ(std::set(all.begin(), all.end()).size(), all.size());
    // Same type, other values: the description must stay the same, or peers would differ by what
    // they happen to send.
    EXPECT_EQ(of(Today::Told()), of(Today::Told{.health = 1, .speed = 2}));
}

// Files of a pack that are changed, and whether that counts.
TEST(PeerVersionTest, CountsWhatFloorsAndFightsAreMadeFrom) {
    // The table serves twice: each row is a change to test, and the rows with the same pack name
    // are the files which that pack is filled with.
    struct Case {
        std::string pack, file;
        bool counts;
    };
    const Case cases[] = {{"dungeons/base_castle", "Rooms/Bailey.asset.yaml", true},
                          {"dungeons/base_castle", "Tiles.asset.yaml", true},
                          {"dungeons/base_castle", "Tiles.material.asset.yaml", false},
                          {"dungeons/base_castle", "Tiles.png", false},
                          {"flows_base_001", "Mines.asset.yaml", true},
                          {"foyer_001", "tt_foyer.scene.yaml", true},
                          {"orvik_resources_001", "Enemies/Kin.template.yaml", true},
                          {"orvik_resources_001", "Projectiles/New/Arrow.template.yaml", true},
                          {"orvik_resources_001", "WeekChallenge.txt", true},
                          // Who runs a service names it there.
                          {"orvik_resources_001", "game_net_settings.asset.yaml", false},
                          {"orvik_resources_001", "strings/english_items/ui.txt", false},
                          {"orvik_resources_001", "HUD/GameUIRoot.template.yaml", false},
                          {"orvik_resources_001", "Orvik/Fog.shader", false},
                          // All that is made of a folder of sprites.
                          {"orvik_resources_001", "Enemies/Blot.png", false},
                          {"orvik_resources_001", "Enemies/Blot.material.asset.yaml", false},
                          {"orvik_resources_001", "Enemies/Blot.asset.yaml", false},
                          {"orvik_resources_001", "Enemies/Blot.clips.asset.yaml", true},
                          {"SFX.bnk", "Events/Guns.asset.yaml", false},
                          {"SFX.bnk", "hit.ogg", false},
                          {"windows_base_001", "Main.template.yaml", false}};
    // Builds the pack of the changed file with all its rows. That file gets the given text and the
    // others "a: 1", so two results for one row can differ through that file alone.
    const auto describe = [&](const Case& changed, const char* text) {
        PackWriter writer;
        for (const Case& each : cases)
            if (each.pack == changed.pack)
                writer.Add(PackWriter::Describe(each.file), each.file == changed.file ? text : "a: 1", each.file);
        // The pack's name goes in too, as it bears on what counts: a file ending in .asset.yaml
        // counts in the flows but not in the sounds.
        return PeerVersion::Describe(changed.pack, PackFile(writer.Write()).Entries());
    };
    // The same file once with 1 and once with 2: the two descriptions may differ just where the
    // row says that it counts.
    for (const Case& each : cases)
        EXPECT_EQ(describe(each, "a: 1") != describe(each, "a: 2"), each.counts) << each.pack << each.file;
    // Remarks and empty lines in a file that does count change nothing, so the content is compared
    // and not the bytes.
    EXPECT_EQ(describe(cases[0], "a: 1"), describe(cases[0], "# A comment.\n\na: 1"));
}
