#pragma once
#include "core/IntVector2.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "player/PlayableCharacters.h"
#include "run/FloorTrait.h"
#include "run/GameLevelDefinition.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"

// All that is said of one floor, but what it is made of: an asset in its pack, `Floor`. The game's settings list those
// of a run in their order, and beside them those that are only reached by a way of their own.
//
// Ask a floor for its depth or for a trait, never which one it is.
class RunFloor : public GameLevelDefinition {
public:
    using Tileset = GlobalDungeonDataValidTilesets;

    Tileset tileset{};                       // its name in saves and conditions
    Tileset leadsTo{};                       // of a side floor: the one of the run that follows
    std::vector<PlayableCharacters> pastOf;  // the heroes whose stories end here
    FloorTrait traits{};
    std::string ambience;  // what one hears beside the music; that of its tileset unless given

    // Its bosses' tables of rooms, by their names; loaded when one is chosen.
    std::vector<std::string> bosses;
    std::string rareBoss;            // another such table, now and then, but only once in a run
    std::string bossRushFlow;        // its plan where bosses follow each other; empty when it is left out
    std::string onlineBossRushFlow;  // for two peers, if they need another one

    // What the account counts, and remembers.
    std::vector<TrackedStats> countsReached, countsCleared;
    TombrelFlags unhurtFlag{};                     // its boss never hit anybody
    TombrelFlags adventurerFlag{};                 // the lost adventurer was helped here
    TombrelFlags shortcutBegun{}, shortcutDone{};  // the work on the shortcut that leads here

    // Chances from 0 to 1.
    float strangerChance = 0.04f;  // to meet the mysterious stranger
    float merchantChance = 0;      // that the merchant of beetles is in the hub after it; 0 changes nothing
    float bonusEnemyChance = 0;    // its weight among the floors of a run when further enemies are placed

    float pitLightRange = 0;  // how much farther lights in pits reach; 0 is none there

    // The least and the most in a fight of the challenge mode, and of the harder one.
    IntVector2 challenges{1, 1}, megaChallenges{1, 1};

    // Items, by their ids.
    int seal = -1;                // for whose players its boss never hit
    int lodgerForm = 0;           // the gun that the lodger becomes here
    float secondsOfPlatinum = 0;  // for which bullets of platinum that are found here have been fired

    // One without any features when there is none.
    static const RunFloor& Of(Tileset tileset);
    static const RunFloor& Current();
    // The floor that is made, else the one that is played.
    static const RunFloor& Made();
    // Counted from 1.
    static const RunFloor& At(int depth);
    static const RunFloor& Last();
    static const RunFloor& With(FloorTrait trait);
    // Null when there is none.
    static const RunFloor* FindPast(PlayableCharacters hero);
    static const RunFloor* FindByScene(const std::string& scene);
    // Side floors stand before those that they lead to; no pasts.
    static std::vector<const RunFloor*> All();

    bool Has(FloorTrait trait) const { return (traits & trait) != FloorTrait(); }
    // Its place in the run's order, from 1; 0 when it isn't one of those, but a side floor or a past.
    int Depth() const;
    bool IsFirst() const { return Depth() == 1; }
    bool IsSideFloor() const { return leadsTo != Tileset(); }
    // After the last one the run begins again.
    const RunFloor& Next() const;
    // The secret one on the way to the next; null when there is none.
    const RunFloor* SecretBelow() const;
    // Somebody works on the shortcut that leads here.
    bool IsShortcutInWork() const;
    // Where a run goes on that was saved here. Beside the order it is the floor that follows, and for a past the last.
    int LevelIndex() const;
};
