#pragma once
#include <set>

#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestDuel.h"
#include "playtest/PlaytestSight.h"
#include "playtest/PlaytestTally.h"

// Watches a playtest: counts what was done, and finds what must not happen.
class PlaytestWatch {
public:
    bool isTimed = true;

    // After each frame. What is wrong by now; empty while all is well.
    std::string Check(const PlaytestSight& sight);
    void BeginFloor(const PlaytestSight& sight);
    void NoteProgress();
    int FramesWithoutProgress() const { return PlaytestClock::Now() - m_lastProgress; }
    void NoteItem(int id) { m_items.insert(id); }

    int Floors() const { return static_cast<int>(m_rooms.size()); }
    // In one line.
    std::string Summary() const;
    void CloseFloor();
    // By whom the hero was hurt last, and where.
    const std::string& LastHit() const { return m_lastHit; }
    // Floor, room and place.
    static std::string Place(const PlaytestSight& sight);

private:
    struct RoomCount {
        int cleared = 0, all = 0;
    };

    void CountThings(const PlaytestSight& sight);
    void NoteHits(const PlaytestSight& sight);
    void NoteBoss(const PlaytestSight& sight);
    void LookForProgress(const PlaytestSight& sight);
    std::string CheckFrameTime(const PlaytestSight& sight);
    static std::string CheckCrowd();
    static std::string CheckMemory();
    std::string CheckPartner(const PlaytestSight& sight);
    std::string CheckSounds() const;
    std::string CheckView(const PlaytestSight& sight);
    std::string CheckDoorways(const PlaytestSight& sight);

    std::vector<RoomCount> m_rooms;  // for each floor
    PlaytestTally m_tally;
    Ref<PlaytestDuel> m_duel;  // with a boss
    std::set<int> m_guns, m_items;
    int m_bosses = 0;         // beaten
    std::string m_boss;       // whom he fights
    float m_bossStart = 0;    // by the clock that some items stop
    int m_lastProgress = 0;   // the frame
    int m_lastAgreement = 0;  // likewise, on whether the partner lives
    int m_lastSeen = 0;       // likewise, in which the picture had him, or he couldn't move
    int m_lastInside = 0;     // likewise, in which nobody stood in a doorway of a boss's shut room
    float m_leastHealth = 0;
    float m_health = 0;  // of enemies and targets, in the last frame
    float m_heroHealth = 0;
    std::string m_lastHit;
    int m_fightStart = 0;
    std::vector<AIActor*> m_enemies;  // some may be gone
    std::string m_lastPlace;
    double m_frameStart = 0;
    double m_processorTime = 0;  // when last asked
    double m_lastAsked = 0;      // by the clock of m_frameStart
    int m_framesInGame = 0;
    double m_floorStart = 0;  // by the clock of sounds
    double m_loadTime = 0;    // seconds
};
