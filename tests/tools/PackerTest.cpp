#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/content/Files.h"
#include "engine/content/PackFile.h"

namespace {
using testing::HasSubstr;

// What the packer says about the content in the persistent folder; empty when all is well.
std::string RunPacker() {
    static const auto packer =
        std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "tools/packer";
    const std::string& folder = Files::PersistentFolder();
    int status =
        std::system(Format("{0} {1}/content {1}/out/Assets dungeons >{1}/log 2>&1", packer.string(), folder).c_str());
    std::string log;
    Files::Read("log", log);
    EXPECT_EQ(status != 0, !log.empty()) << log;
    return log;
}

std::vector<std::string> EntriesOf(const std::string& pack) {
    auto file = PackFile::Open(Files::PersistentFolder() + "/out/Assets/" + pack);
    std::vector<std::string> names;
    for (const PackEntry& entry : file->Entries()) names.push_back(entry.name + "." + entry.ending);
    return names;
}
}  // namespace

TEST(PackerTest, FollowsTheContent) {
    Files::Write("content/things/Folder/A.template.yaml", "components: [Gun: {PickupObjectId: 7}]");
    Files::Write("content/things/B.linear.png", "B");
    Files::Write("content/things/notes.md", "");
    Files::Write("content/dungeons/base/Hall.scene.yaml", "[]");
    EXPECT_EQ(RunPacker(), "");
    EXPECT_EQ(EntriesOf("things"), (std::vector<std::string>{"B.linear.png", "Folder/A.template.yaml"}));
    EXPECT_EQ(EntriesOf("dungeons/base"), std::vector<std::string>{"Hall.scene.yaml"});
    std::string ids;
    Files::Read("out/ids.json", ids);
    EXPECT_EQ(ToJson(ParseJson(ids)),
              R"({"PickupObjectId":[[7,"things:Folder/A"]],"scene":[["Hall","dungeons/base:Hall"]]})");

    auto pack = Files::PersistentFolder() + "/out/Assets/things";
    auto time = std::filesystem::last_write_time(pack);
    EXPECT_EQ(RunPacker(), "");
    EXPECT_EQ(std::filesystem::last_write_time(pack), time);

    Files::Write("content/things/B.linear.png", "new B");
    std::filesystem::remove_all(Files::PersistentFolder() + "/content/dungeons");
    EXPECT_EQ(RunPacker(), "");
    EXPECT_EQ(PackFile::Open(pack)->Entries()[0].bytes, "new B");
    EXPECT_FALSE(Files::Exists("out/Assets/dungeons/base"));
}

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
        {"a/Second.template.yaml", "from: First\ncomponents: [Gun: {PickupObjectId: 8}]", ""},
        {"b/Enemy.template.yaml", "components: [AIActor: {EnemyGuid: abc}]",
         "a:Enemy and b:Enemy both have the EnemyGuid abc"},
        {"b/Hall.scene.yaml", "[]", "a:Hall and b:Hall both have the scene Hall"},
        {"a/first.template.yaml", "", "differ in capitals only"},
    };
    Files::Write("content/a/First.template.yaml", "components: [Gun: {PickupObjectId: 7}]");
    Files::Write("content/a/None.template.yaml", "components: [Gun: {PickupObjectId: -1, EnemyGuid: ''}]");
    Files::Write("content/a/Enemy.template.yaml", "components: [AIActor: {PickupObjectId: -1, EnemyGuid: abc}]");
    Files::Write("content/a/Hall.scene.yaml", "[]");
    for (auto [file, text, fault] : cases) {
        std::string path = std::string("content/") + file;
        Files::Write(path, text);
        EXPECT_THAT(RunPacker(), HasSubstr(fault)) << text;
        Files::Delete(path);
        EXPECT_EQ(RunPacker(), "") << file;
    }
}
