#pragma once
#include "items/PickupObject.h"
#include "playtest/PlaytestProgram.h"
#include "playtest/PlaytestTrial.h"

class PlayerItem;

// Two who play online take turns. One tries an item or a gun, in a shop, in a fight or before a boss; the other looks
// on, with a chest, hearts and keys of his own beside him. He must keep all that he has, his picture and his freedom,
// and both must see the same come of it. Both programs go through one list, and wait for each other after each step.
class PlaytestDuet : public PlaytestProgram {
public:
    // One of so many parts, which can be played side by side. Seeds beyond them try the same part in other places.
    PlaytestDuet(int seed, int parts);

    bool Try(const PlaytestSight& sight, PlaytestPad& pad) override;
    void Note(const std::string& fault) override;
    std::string Summary() const override;

private:
    enum class Place { Shop, Fight, Boss };
    struct Turn {
        int id;  // of what is tried
        Place place;
        bool isHosts;
    };
    using Step = bool (PlaytestDuet::*)(const PlaytestSight& sight, PlaytestPad& pad);

    void CollectTurns();
    const Turn& Now() const { return m_turns[m_step / kSteps]; }
    bool IsActing() const;

    // One frame each. True when he has done it.
    bool GoThere(const PlaytestSight& sight, PlaytestPad& pad);
    bool LayDownAll(const PlaytestSight& sight, PlaytestPad& pad);
    bool TakeThings(const PlaytestSight& sight, PlaytestPad& pad);
    bool Act(const PlaytestSight& sight, PlaytestPad& pad);
    bool SettleDown(const PlaytestSight& sight, PlaytestPad& pad);
    bool Compare(const PlaytestSight& sight, PlaytestPad& pad);
    static constexpr size_t kSteps = 6;

    RoomHandler* FindRoom(const PlaytestSight& sight) const;
    void Watch(const PlaytestSight& sight);
    void SetOut(const PlaytestSight& sight) const;
    void HandleUsed(PlayerController*, PlayerItem*) { ++m_uses; }
    std::string Describe(const PlaytestSight& sight, const PlayerController& player) const;

    int m_seed, m_parts;
    std::vector<Turn> m_turns;
    size_t m_step = 0;
    int m_frame = 0;  // of this step
    bool m_isDone = false;
    Ref<DungeonData> m_floor;  // on which this turn began
    Ref<PlaytestTrial> m_trial = New<PlaytestTrial>();
    int m_uses = 0;  // of the item, as it is seen here
    bool m_hasFired = false;
    std::vector<std::string> m_goods;  // of whoever looks on
    std::string m_trouble;             // which has been noted in this turn
    int m_unused = 0;
};
