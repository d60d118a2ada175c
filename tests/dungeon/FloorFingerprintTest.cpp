/*
 * Lays out whole floors in the running game, writes down what stands on them, and compares a hash
 * of that text with the one stored for the same floor and seed. FindFloors chooses the floors, Lay
 * loads one and returns its survey, and FindKnown looks up the stored hash. Lay leaves the floor
 * in the GameManager, where the test then also checks that hallways can be walked through, so it
 * has to run first.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <iostream>
#include <sstream>

#include "../TestMain.h"
#include "CastleFloor.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "playtest/PlaytestSurvey.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"

// What stands on a floor depends on its seed alone: each has a fingerprint for each seed, in fingerprints/FLOOR.txt.
// Who changes a floor on purpose writes its fingerprints anew, with tools/fingerprints, which also compares 200 of
// each.
namespace {
struct Floor {
    std::string name;
    int seed = 0;
};
// GoogleTest prints parameters with this operator, so a failure names its floor and seed.
std::ostream& operator<<(std::ostream& stream, const Floor& floor) {
    return stream << floor.name << " with seed " << floor.seed;
}

constexpr const char* kFloors[] = {"tt_castle",         "tt_sewer",     "tt5",         "tt_cathedral", "tt_mines",
                                   "ss_redudizaruzivu", "tt_catacombs", "tt_zivirovi", "tt_forge",     "tt_bullethell"};

// The tool asks for others: "tt5 1 200".
std::vector<Floor> FindFloors() {
    std::vector<Floor> floors;
    // Without the variable, ten floors with seeds 1 and 2 make 20 tests. With "tt5 1 200" there
    // are 200, both ends included, and with a name alone both bounds stay 0, which leaves seed 0.
    if (const char* asked = std::getenv("FINGERPRINTS")) {
        std::istringstream words(asked);
        std::string name;
        int first = 0, last = 0;
        words >> name >> first >> last;
        for (int seed = first; seed <= last; ++seed) floors.push_back({name, seed});
    } else {
        for (const char* name : kFloors)
            for (int seed = 1; seed <= 2; ++seed) floors.push_back({name, seed});
    }
    return floors;
}

std::string FindKnown(const Floor& floor) {
    std::ifstream file("tests/dungeon/fingerprints/" + floor.name + ".txt");
    std::string print;
    // The file holds pairs of seed and hash, and reading stops at its end or at the first pair
    // that can't be read. A missing file or seed gives "none", which equals no number, so the test
    // fails instead of passing unnoticed.
    for (int seed = 0; file >> seed >> print;)
        if (seed == floor.seed) return print;
    return "none";
}

std::string Lay(const Floor& floor) {
    GameObject::Instantiate(OrvikResources::Load("GameEntry"));
    GameManager::EnsureExistence();
    GameStatsManager::Load(1);
    // The seed has to be set before the level is loaded, as the floor is made from it, and the
    // data may be read only once WaitForFloor is through.
    GameManager::Instance()->SetCurrentRunSeed(floor.seed);
    GameManager::Instance()->LoadCustomLevel(floor.name);
    WaitForFloor();
    std::string text;
    for (const std::string& line : PlaytestSurvey::OfNewFloor(*GameManager::Instance()->Dungeon()->data))
        text += line + "\n";
    return text;
}
}  // namespace

// From one side of a hallway to the other.
static void ExpectOpenHallways(const DungeonData& floor) {
    for (const RoomHandler* hallway : floor.rooms) {
        if (hallway->area->proceduralCells.empty()) continue;
        HashSet<IntVector2> seen;
        std::vector<IntVector2> open;
        const auto visit = [&](IntVector2 cell) {
            // Walls are turned away before they get into seen, so whatever is in seen can be
            // walked on. Add is true only for a new cell, so each is visited once and the search
            // ends.
            if (floor.GetCellTypeSafe(cell) != CellType::WALL && seen.Add(cell)) open.push_back(cell);
        };
        // Just the first cell that isn't wall starts the search: once open holds it, the others
        // are skipped. Starting from all of them would hide a hallway that is blocked halfway.
        for (IntVector2 cell : hallway->area->proceduralCells)
            if (open.empty()) visit(hallway->area->basePosition + cell);
        while (!open.empty()) {
            const IntVector2 cell = open.back();
            open.pop_back();
            for (IntVector2 step : IntVector2::Cardinals()) visit(cell + step);
        }
        for (const RoomHandler* room : hallway->connectedRooms)
            EXPECT_TRUE(std::ranges::any_of(room->roomCells, [&](IntVector2 cell) { return seen.Contains(cell); }))
                << "No way leads from a hallway to " << room->GetRoomName();
    }
}

class FloorFingerprintTest : public testing::TestWithParam<Floor> {};

TEST_P(FloorFingerprintTest, IsTheSameForTheSameSeed) {
    const std::string text = Lay(GetParam());
    ExpectOpenHallways(*GameManager::Instance()->Dungeon()->data);
    const std::string print = std::to_string(HashOf(text));
    std::cout << "Fingerprint: " << GetParam().name << " " << GetParam().seed << " " << print << "\n";
    if (std::getenv("FINGERPRINTS_SHOWN")) std::cout << text;
    EXPECT_EQ(print, FindKnown(GetParam()))
        << "tools/fingerprints --show " << GetParam().name << " " << GetParam().seed;
}

// The floors are gathered as the tests are registered, so FINGERPRINTS has to be set before the
// program starts.
INSTANTIATE_TEST_SUITE_P(Floors, FloorFingerprintTest, testing::ValuesIn(FindFloors()));
