/*
 * Finds floors and their place in the run, from two lists of the game manager: the run's order,
 * where the index is the depth, and the floors beside it. Searches by tileset, trait, hero or
 * scene go through Find(). Those that return a reference fall back on one shared floor without
 * features, those that return a pointer on null. For side floors, Next() and LevelIndex() follow
 * leadsTo instead of the depth.
 */
#include "run/RunFloor.h"

#include "dungeon/Dungeon.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

CLASS(RunFloor, GameLevelDefinition, tileset, leadsTo, pastOf, traits, ambience, bosses, rareBoss, bossRushFlow,
      onlineBossRushFlow, countsReached, countsCleared, unhurtFlag, adventurerFlag, shortcutBegun, shortcutDone,
      strangerChance, merchantChance, pitLightRange, bonusEnemyChance, challenges, megaChallenges, seal, lodgerForm,
      secondsOfPlatinum);

using Levels = std::vector<Ref<GameLevelDefinition>>;

static const Levels& Order() { return GameManager::Instance()->dungeonFloors; }
static const Levels& Others() { return GameManager::Instance()->customFloors; }

// --- Which floor ---

static const RunFloor& None() {
    // Its tileset is the default one, by which Next() notices that nothing follows. The static Ref
    // keeps it alive, so references to it stay valid.
    static const Ref<RunFloor> s_none = New<RunFloor>();
    return *s_none;
}

// The run's order is searched before the floors beside it, and the first match wins. Entries that
// are no RunFloor are passed over.
template <class Test>
static const RunFloor* Find(Test test) {
    for (const Levels* levels : {&Order(), &Others()})
        for (const Ref<GameLevelDefinition>& level : *levels)
            if (const auto* floor = As<RunFloor>(level); floor && test(*floor)) return floor;
    return nullptr;
}

const RunFloor& RunFloor::Of(Tileset tileset) {
    const RunFloor* found = Find([tileset](const RunFloor& floor) { return floor.tileset == tileset; });
    return found ? *found : None();
}

static const RunFloor& RecordOf(const Dungeon* dungeon) {
    return dungeon ? RunFloor::Of(dungeon->tileIndices.tilesetId) : None();
}

const RunFloor& RunFloor::Current() { return RecordOf(GameManager::Instance()->Dungeon()); }
const RunFloor& RunFloor::Made() { return RecordOf(GameManager::Instance()->BestGenerationDungeonPrefab()); }

const RunFloor& RunFloor::At(int depth) {
    // Entry 0 isn't a floor of the run: with 7 entries, depths 1 to 6 can be found, while 0, 7 and
    // negative ones give the floor without features.
    const auto* floor = depth > 0 && depth < std::ssize(Order()) ? As<RunFloor>(Order()[depth]) : nullptr;
    return floor ? *floor : None();
}

const RunFloor& RunFloor::Last() { return At(static_cast<int>(std::ssize(Order())) - 1); }

const RunFloor& RunFloor::With(FloorTrait trait) {
    const RunFloor* found = Find([trait](const RunFloor& floor) { return floor.Has(trait); });
    return found ? *found : None();
}

const RunFloor* RunFloor::FindPast(PlayableCharacters hero) {
    return Find([hero](const RunFloor& floor) { return std::ranges::find(floor.pastOf, hero) != floor.pastOf.end(); });
}

const RunFloor* RunFloor::FindByScene(const std::string& scene) {
    return Find([&scene](const RunFloor& floor) { return floor.dungeonSceneName == scene; });
}

std::vector<const RunFloor*> RunFloor::All() {
    std::vector<const RunFloor*> floors;
    for (int depth = 1; depth < std::ssize(Order()); ++depth) {
        const RunFloor& floor = At(depth);
        for (const Ref<GameLevelDefinition>& other : Others())
            if (const auto* side = As<RunFloor>(other); side && side->IsSideFloor() && side->leadsTo == floor.tileset)
                floors.push_back(side);
        floors.push_back(&floor);
    }
    return floors;
}

// --- Its place ---

int RunFloor::Depth() const {
    for (int depth = 1; depth < std::ssize(Order()); ++depth)
        if (Order()[depth] == this) return depth;
    return 0;
}

const RunFloor& RunFloor::Next() const {
    if (IsSideFloor()) return Of(leadsTo);
    const int depth = Depth();
    // With 7 entries, the last floor asks for At(7), gets the default tileset and so goes on with
    // At(1). A past outside the order has depth 0 and goes there too.
    const RunFloor& next = At(depth + 1);
    return depth > 0 && next.tileset != Tileset() ? next : At(1);
}

const RunFloor* RunFloor::SecretBelow() const {
    const Tileset next = Next().tileset;
    return Find([next](const RunFloor& floor) { return floor.Has(FloorTrait::Secret) && floor.leadsTo == next; });
}

bool RunFloor::IsShortcutInWork() const {
    const GameStatsManager& stats = *GameStatsManager::Instance();
    // A floor without a flag for the beginning has no shortcut to work on, so the statistics
    // aren't asked.
    return shortcutBegun != TombrelFlags::NONE && stats.GetFlag(TombrelFlags::SHERPA_READY_FOR_UNLOCKS) &&
           stats.GetFlag(shortcutBegun) && !stats.GetFlag(shortcutDone);
}

int RunFloor::LevelIndex() const {
    if (IsSideFloor()) return Of(leadsTo).Depth();
    if (const int depth = Depth(); depth > 0) return depth;
    // With 7 entries a past gives 6; another floor outside the order, as the one without features,
    // gives 1.
    return pastOf.empty() ? 1 : static_cast<int>(std::ssize(Order())) - 1;
}
