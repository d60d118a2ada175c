#pragma once
#include "playtest/PlaytestPlight.h"
#include "playtest/PlaytestPoise.h"
#include "playtest/PlaytestProgram.h"
#include "playtest/PlaytestTrial.h"

class RoomHandler;

// Tries all that can be found: in a room full of enemies he is given one gun or item after the other, and then what
// makes each synergy. He fires, empties and throws the guns, uses the items, and drops what he wears. Then he has each
// item once more while something happens to him, and some pairs of them. Once all is taken away, he must soon be as
// before.
class PlaytestArsenal : public PlaytestProgram {
public:
    // One of so many parts, which can be played side by side. Seeds beyond them try the same part in other plights.
    PlaytestArsenal(int seed, int parts) : m_seed(seed), m_parts(parts) {}

    bool Try(const PlaytestSight& sight, PlaytestPad& pad) override;
    void Note(const std::string& fault) override;
    std::string Summary() const override;

private:
    struct Kit {
        std::vector<int> ids;            // what he has at the same time
        std::optional<int> plight = {};  // which comes over him meanwhile
    };

    void CollectKits();
    void AddPlights();
    void AddPairs();
    void TakeKit(PlayerController& hero);
    void PutAway(PlayerController& hero) const;
    void SetOut(const PlayerController& hero) const;
    bool IsAlone() const { return m_kits[m_kit - 1].ids.size() == 1; }
    // Without anything in his hands. False until he is as he was.
    bool HasRecovered(PlayerController& hero);
    void Suffer(const PlaytestSight& sight, PlaytestPad& pad);
    // False while he is on his way there.
    bool FindFight(const PlaytestSight& sight);
    void Handle(const PlaytestSight& sight, PlaytestPad& pad, PickupObject& thing);
    void PutDown();

    int m_seed, m_parts;
    std::vector<Kit> m_kits;
    std::vector<int> m_companions;
    size_t m_kit = 0;
    std::vector<Ref<PickupObject>> m_things;  // of the kit, the one in use last
    Ref<PlaytestTrial> m_trial = New<PlaytestTrial>();
    bool m_isTrying = false;
    int m_frame = 0;          // of a plight, or of its aftermath
    int m_secondChances = 8;  // for what needs some luck
    Ref<RoomHandler> m_room;
    std::vector<std::string> m_enemies;  // who lived there, and is sent in again
    Ref<DungeonData> m_floor;
    std::optional<PlaytestPlight> m_plight;
    PlaytestPoise m_poise;
    std::string m_missing;  // what was so before the last kit, too
    bool m_isEmptyHanded = false;
    int m_guns = 0, m_items = 0, m_synergies = 0, m_plights = 0;
};
