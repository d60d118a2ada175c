/*
 * Gives a place, a part of the floor or a long piece of work its own random numbers, derived from
 * the run's seed, the level's name and a text. A ChanceOfPlace takes down both sequences before
 * its constructor reseeds them, and its destructor puts them back. WithChanceOf makes that
 * exchange around each step of a routine, and StartWithChance does it for components that start on
 * a new floor.
 */
#include "dungeon/ChanceOfPlace.h"

#include "core/OrvikRandom.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/scene/StartOf.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"

Chances Chances::Now() { return {Random::Save(), OrvikRandom::GeneratorRandom()}; }

void Chances::Use() const {
    Random::Restore(m_common);
    OrvikRandom::GeneratorRandom() = m_run;
}

// The hub isn't one, and is another one each time.
static bool IsFloor() { return GameManager::HasInstance() && !GameManager::Instance()->IsFoyer(); }
static bool IsFloorOfOnePlayer() { return !GameNetPortal::IsMultiplayerMode() && IsFloor(); }

static int SeedOf(std::string_view part) {
    // FNV-1a over the level's name and then the part, with the run's seed mixed into the start
    // value. Unsigned, so that the multiplication wraps round.
    uint32_t bits = 2166136261u ^ static_cast<uint32_t>(GameManager::Instance()->CurrentRunSeed());
    for (std::string_view text : {std::string_view(GameManager::CurrentLevelName), part})
        for (unsigned char character : text) bits = (bits ^ character) * 16777619u;
    return static_cast<int>(bits);
}

ChanceOfPlace::ChanceOfPlace(IntVector2 cell) {
    // In a session only the common sequence is reseeded: seed 100 and cell (2, 3) give 100 + 15838
    // + 314187 = 330125.
    if (GameNetPortal::IsMultiplayerMode())
        Random::Seed(GameManager::Instance()->CurrentRunSeed() + cell.x * 7919 + cell.y * 104729);
    else if (IsFloorOfOnePlayer())
        Chances(SeedOf(Format("{0}, {1}", cell.x, cell.y))).Use();
}

ChanceOfPlace::ChanceOfPlace(std::string_view part, ChanceOnline online) {
    if (IsFloorOfOnePlayer() || (online == ChanceOnline::Shared && IsFloor())) Chances(SeedOf(part)).Use();
}

Routine WithChanceOf(std::string part, Routine work) {
    if (!IsFloorOfOnePlayer()) {
        co_await std::move(work);
        co_return;
    }
    Chances own(SeedOf(part));
    while (true) {
        const Chances others = Chances::Now();
        own.Use();
        // After the last step the others' state isn't put back, so later draws go on from the
        // work's numbers.
        if (!work.Step()) co_return;
        own = Chances::Now();
        // Must come before the wait, or whoever draws in between would use up the work's numbers.
        others.Use();
        co_await work.Waiting();
    }
}

// What stands on a new floor may draw when it starts.
static void StartWithChance(Component& component) {
    const bool isOfNewFloor =
        IsFloorOfOnePlayer() && (Dungeon::IsGenerating || GameManager::Instance()->IsLoadingLevel());
    if (!isOfNewFloor) return component.WhenStarted();
    const IntVector2 cell = IntXY(component.transform()->Position(), VectorConversions::Round);
    // Has to live until WhenStarted() returns. Components of one class in the same cell get the
    // same text, and so the same numbers.
    const ChanceOfPlace chance(Format("{0} at {1}, {2}", component.GetClass().name, cell.x, cell.y));
    component.WhenStarted();
}
// The bool only carries the assignment, which thus happens while statics are initialised.
[[maybe_unused]] static const bool s_isHooked = (StartOf = StartWithChance, true);
