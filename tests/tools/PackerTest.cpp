/*
 * Runs the packer program on small content folders and checks the packs, the list of ids and the
 * complaints it writes. The tests write content through Files into the persistent folder, call
 * RunPacker and open the results with the engine's own reading code. A run is judged by its log:
 * an empty one means success, and RunPacker checks that the exit status agrees. Content and output
 * stay between the runs of a test, which the checks for untouched and removed packs rely on.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/content/Files.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteCollectionData.h"

namespace {
using testing::HasSubstr;

// What the packer says about the content in the persistent folder; empty when all is well.
std::string RunPacker() {
    // Found from the running test program, whatever the working directory: build/tests/x leads to
    // build/tools/packer. It is worked out once, on the first call.
    static const auto packer =
        std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "tools/packer";
    // Content, output and log all lie in this folder, so Files can read the log back by its bare
    // name.
    const std::string& folder = Files::PersistentFolder();
    int status =
        std::system(Format("{0} {1}/content {1}/out/Assets dungeons >{1}/log 2>&1", packer.string(), folder).c_str());
    std::string log;
    Files::Read("log", log);
    // A failing status without a message, or a message with a good status, is itself a failure.
    EXPECT_EQ(status != 0, !log.empty()) << log;
    return log;
}

std::vector<std::string> EntriesOf(const std::string& pack) {
    auto file = PackFile::Open(Files::PersistentFolder() + "/out/Assets/" + pack);
    std::vector<std::string> names;
    // The names keep the pack's order, so comparing the lists checks the order as well.
    for (const PackEntry& entry : file->Entries()) names.push_back(entry.name + "." + entry.ending);
    return names;
}
}  // namespace

TEST(PackerTest, FollowsTheContent) {
    Files::Write("content/things/Folder/A.template.yaml", "components: [Gun: {PickupObjectId: 7}]");
    Files::Write("content/things/B.linear.png", "B");
    // Neither packed nor complained about.
    Files::Write("content/things/notes.md", "");
    Files::Write("content/dungeons/base/Hall.scene.yaml", "[]");
    EXPECT_EQ(RunPacker(), "");
    EXPECT_EQ(EntriesOf("things"), (std::vector<std::string>{"B.linear.png", "Folder/A.template.yaml"}));
    EXPECT_EQ(EntriesOf("dungeons/base"), std::vector<std::string>{"Hall.scene.yaml"});
    std::string ids;
    Files::Read("out/ids.json", ids);
    // Parsing and writing it again removes differences in spacing. An id leads to the pack, a
    // colon and the path without its ending, so 7 gives "things:Folder/A". A folder inside
    // "dungeons" becomes a pack of its own, while Folder in "things" is only part of a name.
    EXPECT_EQ(
        ToJson(ParseJson(ids)),
        R"({"PickupObjectId":[[7,"things:Folder/A"]],)"
        R"("pack":[["dungeons/base","dungeons/base"],["encounter_icons_001","encounter_icons_001"],["things","things"]],)"
        R"("scene":[["Hall","dungeons/base:Hall"]]})");

    auto pack = Files::PersistentFolder() + "/out/Assets/things";
    // A run without changes must leave the pack alone, and the time of writing would betray a
    // rewrite.
    auto time = std::filesystem::last_write_time(pack);
    EXPECT_EQ(RunPacker(), "");
    EXPECT_EQ(std::filesystem::last_write_time(pack), time);

    Files::Write("content/things/B.linear.png", "new B");
    // A pack whose content is gone must vanish from the output too.
    std::filesystem::remove_all(Files::PersistentFolder() + "/content/dungeons");
    EXPECT_EQ(RunPacker(), "");
    // Entry 0 is B.linear.png by the order checked above.
    EXPECT_EQ(PackFile::Open(pack)->Entries()[0].bytes, "new B");
    EXPECT_FALSE(Files::Exists("out/Assets/dungeons/base"));
}

// Two frames of 8 by 4 pixels: a red one at the left, and two green ones above each other.
TEST(PackerTest, MakesCollectionsOfPictures) {
    // The right frame begins at x = 8, so the green pixels at x = 12 have x = 4 within it. Rows
    // are counted from below.
    Ref<Texture> strip = New<Texture>(16, 4);
    strip->SetPixel(1, 0, {255, 0, 0});
    strip->SetPixel(12, 2, {0, 255, 0});
    strip->SetPixel(12, 3, {0, 255, 0});
    Files::Write("content/things/Balls/Ball.sprites/roll.png", strip->ToPng());
    Files::Write("content/dungeons/Shared.yaml", R"(
frame: [8, 4]
origin: [0, 0]
material: {shader: Engine/Sprite}
sprites: {others: {names: [one]}}
)");
    // The path after "from" starts at this file's own folder. What is written here goes before the
    // shared file, so the origin is [4, 1], while the frame size and the material are inherited.
    Files::Write("content/things/Balls/Ball.sprites/sprites.yaml", R"(from: ../../../dungeons/Shared.yaml
origin: [4, 1]
masks: true
sprites: {roll_002: {attachPoints: {Hand: [6, 3, 45]}}}
clips:
  r*: {fps: 8}
  back: {strip: roll, order: [1, 0, 1], frames: {1-2: {invulnerableFrame: true}}}
)");
    EXPECT_EQ(RunPacker(), "");
    // Packs are opened from this folder, which the whole program shares, so the old one is kept
    // and put back after the last load.
    std::string shipped = Files::ShippedFolder();
    Files::SetShippedFolder(Files::PersistentFolder() + "/out");
    Pack* pack = Pack::Open("things");
    auto* collection = pack->Load<spkSpriteCollectionData>("Balls/Ball");
    ASSERT_TRUE(collection);
    const spkSpriteDefinition* green = collection->GetSpriteDefinition("roll_002");
    ASSERT_TRUE(green);
    // Measured from the origin (4, 1), the green pixels reach from (0, 1) to (1, 3): centre (0.5,
    // 2), size (1, 2), at sixteen pixels to a unit.
    EXPECT_EQ(green->GetBounds(), Bounds(Vector3(0.5f, 2) / 16, Vector3(1, 2) / 16));
    // The whole frame reaches from (-4, -1) to (4, 3), which puts its centre at (0, 1).
    EXPECT_EQ(green->GetUntrimmedBounds(), Bounds(Vector3(0, 1) / 16, Vector3(8, 4) / 16));
    EXPECT_EQ(green->position2, Vector3(0, 3) / 16);
    Texture* texture = collection->inst()->spriteDefinitions[0].materialInst->MainTexture();
    // Reads the pixel that lies x and y pixels away from a texture coordinate.
    auto at = [&](Vector2 uv, int x, int y) {
        return texture->Pixel(static_cast<int>(uv.x * texture->Width()) + x,
                              static_cast<int>(uv.y * texture->Height()) + y);
    };
    // uvs[0] is the lower left corner of the trimmed picture and uvs[3] the upper right. The
    // second green pixel lies one above the first; just below them and just past the far corner
    // the texture must be empty, or neighbours would bleed in.
    EXPECT_EQ(at(green->uvs[0], 0, 1), Color32(0, 255, 0));
    EXPECT_EQ(at(green->uvs[0], 0, -1), Color32());
    EXPECT_EQ(at(green->uvs[3], 0, 0), Color32());
    EXPECT_EQ(at(collection->spriteDefinitions[0].uvs[0], 0, 0), Color32(255, 0, 0));
    const BagelCollider& mask = collection->GetBagelColliders(1)->at(0);
    // The mask counts its rows from the top, so the picture's rows 3 and 2 are 0 and 1 here.
    EXPECT_TRUE(mask.Get(4, 1) && mask.Get(4, 0) && !mask.Get(3, 0) && !mask.Get(4, 2));
    const auto* points = collection->GetAttachPoints(1);
    ASSERT_TRUE(points);
    // The point is moved by the origin as well: (6, 3) less (4, 1) is (2, 2). The angle stays as
    // written.
    EXPECT_EQ(points->at(0), (spkSpriteDefinition::AttachPoint{"Hand", Vector3(2, 2) / 16, 45}));

    auto* clips = pack->Load<spkSpriteAnimation>("Balls/Ball");
    ASSERT_TRUE(clips);
    // The pattern "r*" reached the strip "roll", which names the clip.
    EXPECT_EQ(clips->GetClipByName("roll")->fps, 8);
    const spkSpriteAnimationClip* back = clips->GetClipByName("back");
    ASSERT_EQ(back->frames.size(), 3);
    // The order [1, 0, 1] puts the first picture in the middle.
    EXPECT_EQ(back->frames[1].spriteId, 0);
    EXPECT_EQ(back->frames[1].spriteCollection, collection);
    // The range 1-2 counts places in the clip, both ends included, and not pictures.
    EXPECT_TRUE(!back->frames[0].invulnerableFrame && back->frames[2].invulnerableFrame);
    Files::SetShippedFolder(shipped);

    // Ball has no frame size of its own and takes this one. Sixteen pixels can't be divided into
    // frames of five.
    Files::Write("content/dungeons/Shared.yaml", "frame: [5, 4]");
    EXPECT_THAT(RunPacker(), HasSubstr("/roll.png: 16 by 4 pixels are no row of frames of 5 by 4"));
    Files::Write("content/things/Balls/Ball.sprites/sprites.yaml", "frame: [8, 4]\nclips: {rool: {fps: 8}}");
    EXPECT_THAT(RunPacker(), HasSubstr("/Ball.sprites/sprites.yaml:2: there is no picture 'rool'"));
    Files::Write("content/things/Balls/Ball.sprites/sprites.yaml", "frame: [6, 4]");
    EXPECT_THAT(RunPacker(), HasSubstr("/roll.png: 16 by 4 pixels are no row of frames of 6 by 4"));
}

// Each case adds one file to a sound set, looks for the complaint, and takes the file away again.
// The complaints name the file or both owners of an id, and the line where there is one. Ids are
// inherited: Other, made from First, has the 7 without writing it, and so collides.
TEST(PackerTest, RefusesFaultsAndDoubles) {
    struct {
        const char* file;
        const char* text;
        const char* fault;
    } cases[] = {
        {"a/Bad.template.yaml", "name: x\n  layer: [", "/content/a/Bad.template.yaml:2: "},
        {"a/Bad.template.yaml", "name: x\nname: y", "/content/a/Bad.template.yaml:2: 'name' stands here twice"},
        {"a/Bad.yaml", "", "/content/a/Bad.yaml: a .yaml file is a .template.yaml"},
        {"a/Bad", "", "/content/a/Bad: the name doesn't say what it is"},
        {"b/Other.template.yaml", "components: [Gun: {PickupObjectId: 7}]",
         "a:First and b:Other both have the PickupObjectId 7"},
        {"b/Other.template.yaml", "from: a:First", "a:First and b:Other both have the PickupObjectId 7"},
        {"b/Other.asset.yaml", "type: PrototypeDungeonRoom\nGUID: r1", "a:Room and b:Other both have the GUID r1"},
        {"a/Second.template.yaml", "from: First\ncomponents: [Gun: {PickupObjectId: 8}]", ""},
        {"b/Enemy.template.yaml", "components: [AIActor: {EnemyGuid: abc}]",
         "a:Enemy and b:Enemy both have the EnemyGuid abc"},
        {"b/Hall.scene.yaml", "[]", "a:Hall and b:Hall both have the scene Hall"},
        {"a/first.template.yaml", "", "differ in capitals only"},
        {"b/Heir.template.yaml", "children: [{from: 'a:Twin'}]", "b:Heir: 'a:Twin' may be a:Left/Twin or a:Right/Twin"},
        {"a/Play.scene.yaml", "[{from: Twin}]", "a:Play: 'Twin' may be a:Left/Twin or a:Right/Twin"},
        {"a/Heir.template.yaml", "from: Left/Twin", ""},
    };
    Files::Write("content/a/First.template.yaml", "components: [Gun: {PickupObjectId: 7}]");
    // Enemy below has the same PickupObjectId of -1, yet the set passes: -1 doesn't count as an
    // id.
    Files::Write("content/a/None.template.yaml", "components: [Gun: {PickupObjectId: -1, EnemyGuid: ''}]");
    Files::Write("content/a/Enemy.template.yaml", "components: [AIActor: {PickupObjectId: -1, EnemyGuid: abc}]");
    Files::Write("content/a/Hall.scene.yaml", "[]");
    // Two templates of one name in one pack, so that the bare name Twin fits both. The complaint
    // then lists the two longer names that would decide it.
    Files::Write("content/a/Left/Twin.template.yaml", "");
    Files::Write("content/a/Right/Twin.template.yaml", "");
    Files::Write("content/a/Room.asset.yaml", "type: PrototypeDungeonRoom\nGUID: r1");
    for (auto [file, text, fault] : cases) {
        std::string path = std::string("content/") + file;
        Files::Write(path, text);
        EXPECT_THAT(RunPacker(), HasSubstr(fault)) << text;
        Files::Delete(path);
        // Shows that the set is sound without the case's file, so the complaint came from that
        // file and the next case starts afresh.
        EXPECT_EQ(RunPacker(), "") << file;
    }
}
