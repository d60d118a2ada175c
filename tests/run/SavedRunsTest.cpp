/*
 * Lets the built game go on from each stored save and compares what it reports with the list kept
 * beside that save. The folder names become the test parameters, so a new folder is a new test
 * without any code. Each test copies the data, runs the game as a separate process with its output
 * in a log, and counts the things named there against things.txt.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>

#include "engine/content/Files.h"

// Runs that earlier programs have saved go on: tests/saves has one of each floor, alone and for two on one device, with
// what its heroes had and what stood on the floor.
namespace {
// The path is relative, so the tests have to be started from the folder that holds tests.
const std::filesystem::path kSaves = "tests/saves";

std::vector<std::string> FindSaves() {
    std::vector<std::string> names;
    // With the error code, a missing folder gives an empty list instead of an exception while the
    // tests are being registered.
    std::error_code isElsewhere;
    for (const auto& entry : std::filesystem::directory_iterator(kSaves, isElsewhere))
        if (entry.is_directory()) names.push_back(entry.path().filename());
    std::ranges::sort(names);
    return names;
}

using Things = std::map<std::string, int>;

// Equal lines are counted, so two of the same thing differ from one.
Things ReadThings(const std::filesystem::path& file) {
    Things things;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) ++things[line];
    return things;
}

// The heroes and their floor, as the game's log tells them once they are back.
Things FindThings(const std::string& log) {
    // "Playtest: has: a | b | a" gives a twice and b once. Without the first text the result is
    // empty, which the test reports together with the whole log.
    constexpr std::string_view kBegin = "Playtest: has: ", kBetween = " | ";
    Things things;
    const size_t begin = log.find(kBegin);
    if (begin == std::string::npos) return things;
    std::string_view text = std::string_view(log).substr(begin + kBegin.size());
    text = text.substr(0, text.find('\n'));
    while (true) {
        const size_t end = text.find(kBetween);
        ++things[std::string(text.substr(0, end))];
        if (end == std::string_view::npos) return things;
        text.remove_prefix(end + kBetween.size());
    }
}

// Had a twice and has a once gives a single line "gone: a"; the line doesn't tell how many are
// missing.
std::string Difference(const Things& had, const Things& has) {
    std::string text;
    const auto add = [&text](const char* what, const Things& more, const Things& less) {
        for (const auto& [thing, count] : more)
            if (const auto other = less.find(thing); other == less.end() || other->second < count)
                text += std::string(what) + thing + "\n";
    };
    add("gone: ", had, has);
    add("new:  ", has, had);
    return text;
}
}  // namespace

class SavedRunsTest : public testing::TestWithParam<std::string> {};

TEST_P(SavedRunsTest, GoOnAsTheyWereLeft) {
    const std::filesystem::path save = kSaves / GetParam(), folder = Files::PersistentFolder(), data = folder / "data";
    std::filesystem::create_directories(folder);
    std::filesystem::copy(save / "data", data, std::filesystem::copy_options::recursive);
    // The game lies one folder above the test program: for build/tests/all it is build/game.
    const std::string game = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "game";
    const bool isForTwo = GetParam().ends_with("-two");
    const std::string command =
        Format("exec {0} --no-draw --seed 3 --data {1} --playtest 'untimed continued killed{2}' >{3} 2>&1", game,
               data.string(), isForTwo ? " couch=pads" : "", (folder / "log").string());
    std::system(command.c_str());
    std::string log;
    Files::Read("log", log);
    const Things has = FindThings(log);
    ASSERT_FALSE(has.empty()) << log;
    EXPECT_EQ(Difference(ReadThings(save / "things.txt"), has), "");
}

INSTANTIATE_TEST_SUITE_P(Saves, SavedRunsTest, testing::ValuesIn(FindSaves()), [](const auto& info) {
    // GoogleTest takes only letters, digits and underscores in the name of a test.
    std::string name = info.param;
    std::ranges::replace(name, '-', '_');
    return name;
});
