/*
 * Starts the built game as a process of its own and judges it by its exit code, its log and the
 * pictures it leaves. RunGame puts the options into a shell command, waits for its end and returns
 * code and log together; the tests vary the options, the input script or the content folder. A
 * later run writes its log over the earlier one, so a Result carries the text itself.
 */
#include "engine/platform/Program.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/content/Files.h"

namespace {
using testing::ContainsRegex;
using testing::HasSubstr;

struct Result {
    int code;
    std::string log;
};

// A file that can't be opened gives an empty text rather than an error, so a missing picture shows
// up in the checks on its content.
std::string Read(const std::string& path) {
    std::stringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

// Runs the program itself, as a player or CI would.
Result RunGame(const std::string& options) {
    // The program is looked for one folder above the test's own: a test at build/tests/all finds
    // build/game.
    static const auto game = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "game";
    std::string log = Files::PersistentFolder() + "/log";
    std::filesystem::create_directories(Files::PersistentFolder());
    int status = std::system(Format("{0} {1} >{2} 2>&1", game.string(), options, log).c_str());
    // The status packs more than the exit code: on Linux, code 2 arrives as 512, and WEXITSTATUS
    // turns it back into 2.
    return {WEXITSTATUS(status), Read(log)};
}
}  // namespace

TEST(ProgramTest, OneSeedAndOneInputGiveOneRun) {
    // The first two runs are the same to the letter. The third has another seed and no input, so
    // it is told its number of frames, to log the same line as the others.
    const char* runs[] = {"--seed 7 --input tests/play/start.input", "--seed 7 --input tests/play/start.input",
                          "--seed 8 --frames 301"};
    std::string pictures[3], logs[3];
    for (int i = 0; i < 3; ++i) {
        std::string file = Format("{0}/{1}.png", Files::PersistentFolder(), i);
        Result result = RunGame(Format("--offscreen --scene touch {0} --picture {1}", runs[i], file));
        EXPECT_EQ(result.code, 0) << result.log;
        // What comes before this line is left out of the comparison. Without the line, find
        // returns npos and substr throws, which fails the test.
        logs[i] = result.log.substr(result.log.find("After 301 frames"));
        pictures[i] = Read(file);
    }
    EXPECT_THAT(logs[0], HasSubstr("fingerprint"));
    EXPECT_THAT(pictures[0], HasSubstr("PNG"));
    EXPECT_EQ(logs[0], logs[1]);
    EXPECT_TRUE(pictures[0] == pictures[1]);
    EXPECT_NE(logs[0], logs[2]);
    EXPECT_FALSE(pictures[0] == pictures[2]);
}

TEST(ProgramTest, GoesOnToTheSecondFloor) {
    Result result = RunGame("--no-draw --scene lift --seed 1 --input tests/play/lift.input");
    EXPECT_EQ(result.code, 0) << result.log;
    EXPECT_THAT(result.log, HasSubstr("Base_Tombrel"));
}

TEST(ProgramTest, FailsOnErrorsThatTheScriptDoesntExpect) {
    std::string script = Files::PersistentFolder() + "/script";
    struct {
        const char* expected;
        int code;
    } cases[] = {{"", 1}, {"expect-error There is no scene 'nowhere'\n", 0}, {"expect-error Something else\n", 1}};
    for (auto [expected, code] : cases) {
        // The script is written before RunGame makes the folder, and an ofstream makes none.
        std::filesystem::create_directories(Files::PersistentFolder());
        // The stream closes at the end of this statement, so the script is complete before the
        // game opens it.
        std::ofstream(script) << expected << "3 end";
        Result result = RunGame("--no-draw --scene nowhere --input " + script);
        EXPECT_EQ(result.code, code) << expected << result.log;
    }
}

// Installed content of which one file ends too early, or is missing.
TEST(ProgramTest, EndsWithoutItsContent) {
    namespace fs = std::filesystem;
    const fs::path whole = Files::ShippedFolder(), damaged = Files::PersistentFolder() + "/damaged";
    auto play = [&] { return RunGame("--no-draw --scene physics --frames 3 --content " + damaged.string()); };
    auto expectLack = [&](const fs::path& file) {
        const Result result = play();
        EXPECT_EQ(result.code, 1) << file;
        EXPECT_THAT(result.log, HasSubstr("missing or damaged:\n" + file.string() + "\n"));
    };
    // Makes just the parent, so that the first check meets a content folder that doesn't exist.
    fs::create_directories(damaged.parent_path());
    expectLack(damaged);
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(whole)) {
        const fs::path link = damaged / file.path().lexically_relative(whole);
        fs::create_directories(link.parent_path());
        if (file.is_regular_file()) fs::create_symlink(file.path(), link);
    }
    EXPECT_EQ(play().code, 0);
    for (const char* name :
         {"Assets/windows_base_001", "Assets/orvik_resources_001", "Fonts/NotoSansCJK-Regular.ttc", "ids.json"}) {
        fs::remove(damaged / name);
        expectLack(damaged / name);
        // A real copy is cut, not the link: resize_file follows links and would halve the shipped
        // file.
        fs::copy_file(whole / name, damaged / name);
        fs::resize_file(damaged / name, fs::file_size(whole / name) / 2);
        expectLack(damaged / name);
        fs::remove(damaged / name);
        fs::create_symlink(whole / name, damaged / name);
    }
}

TEST(ProgramTest, TellsWhatFramesSpendTheirTimeOn) {
    const Result result = RunGame("--no-draw --scene physics --frames 30 --times");
    EXPECT_EQ(result.code, 0) << result.log;
    EXPECT_THAT(result.log, HasSubstr("30 frames took "));
    EXPECT_THAT(result.log, ContainsRegex("ms  frame 1: .*loading physics [0-9.]+ ms"));
    EXPECT_THAT(result.log, ContainsRegex(" 60  callbacks of GameManager\n"));
}

TEST(ProgramTest, SaysWhatIsWrongWithItsOptions) {
    // A size of 0x5 is read as width 0 and height 5, so the message names '0'. Wrong options give
    // code 2, apart from the 1 of the failed runs above.
    struct {
        const char* options;
        const char* message;
    } cases[] = {
        {"--fly", "There is no option '--fly'"},
        {"--scene", "--scene needs NAME"},
        {"--frames 0", "--frames needs a whole number from 1 on, not '0'"},
        {"--seed 12x", "not '12x'"},
        {"--size 100", "--size needs WIDTHxHEIGHT, not '100'"},
        {"--size 0x5", "--size needs a whole number from 1 on, not '0'"},
        {"--input no/such.input", "no/such.input: can't be opened"},
        {"--no-draw --picture a.png", "doesn't go with --no-draw"},
    };
    for (auto [options, message] : cases) {
        Result result = RunGame(options);
        EXPECT_EQ(result.code, 2) << options;
        EXPECT_THAT(result.log, HasSubstr(message));
    }
    EXPECT_EQ(RunGame("--help").code, 0);
}
