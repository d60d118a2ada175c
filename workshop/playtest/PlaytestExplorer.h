#pragma once
#include <set>

#include "engine/math/Random.h"
#include "playtest/PlaytestExits.h"
#include "playtest/PlaytestPlates.h"
#include "playtest/PlaytestPortals.h"
#include "playtest/PlaytestSight.h"
#include "playtest/PlaytestWrecker.h"

class PlaytestPad;
class PlaytestSideWays;
class PlaytestWay;
struct IPlayerInteractable;

// Decides what the hero does in peace: uses what stands in the room, enters all rooms that he can reach, the boss's
// last, and leaves by the exit. Who hurries goes on as soon as the way to the exit is free.
class PlaytestExplorer {
public:
    PlaytestExplorer(int seed, bool isHurried, bool isCareful)
        : m_random(seed), m_isHurried(isHurried), m_isCareful(isCareful) {}

    const PlaytestSideWays* sideWays = nullptr;  // for which he keeps some things
    bool sparesAll = false;                      // he wants nothing but to fight

    void BeginFloor();
    // One frame. False when nothing in the room is worth it.
    bool UseThings(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    bool IsOnErrand() const { return m_errand.has_value(); }  // on the way to one of them
    // One frame. False when nothing is left to do but to leave, and there is no exit.
    bool Explore(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    // One frame on the way off the floor. False when there is none.
    bool Leave(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    // One frame on the way back from a wing that only portals and doors in walls join to the rest of the floor. False
    // for who isn't in one.
    bool LeaveWing(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    bool IsAtExit(Vector2 place, const PlaytestWay& way);
    // No room is left to go to but the one with the exit.
    bool IsLeaving() const;
    // He has done all there was to do, and stands before the exit.
    bool HasFinished() const { return m_isLeaving && m_isAtExit; }
    // Grows with each thing that was used, and while he comes nearer to where he goes.
    int Progress() const { return m_progress; }
    // In words.
    std::string Doing() const;
    // The rooms that he hasn't entered, and doors that are shut, for the log.
    std::string Missed(const PlaytestSight& sight, const PlaytestWay& way) const;

private:
    // Something to be used, and from where.
    struct Errand {
        InterfaceRef<IPlayerInteractable> thing;
        Vector2 place;
        int frames = 0;
    };

    bool IsWorthwhile(const PlaytestSight& sight, IPlayerInteractable& thing);
    void WalkToGoal(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 goal);
    bool FindHeart(const PlaytestSight& sight, const PlaytestWay& way);
    bool FindRevival(const PlaytestSight& sight, const PlaytestWay& way);
    bool FindErrand(const PlaytestSight& sight, const PlaytestWay& way);
    bool EnterPortal(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, bool isShutUp);
    bool Climb(const PlaytestSight& sight, const PlaytestWay& way);
    bool TryRoom(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    void DoErrand(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);

    bool HelpPartner(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    static bool IsShutIn(const PlaytestSight& sight);
    static bool IsShutOut(const PlaytestSight& sight);
    void GiveUpRoom();
    bool LoseWay();
    bool Decide(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    static void Wait(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    RoomHandler* ChooseRoom(const PlaytestSight& sight, const PlaytestWay& way);
    std::optional<Vector2> PlaceIn(const RoomHandler& room, const PlaytestWay& way) const;
    static bool LeadsDown(const PlaytestSight& sight);
    std::optional<PlaytestExit> FindPit(const PlaytestSight& sight, const RoomHandler& room,
                                        const PlaytestWay& way) const;
    std::optional<PlaytestExit> FindWayDown(const PlaytestSight& sight, const PlaytestWay& way) const;
    static void WaitOverPit(const PlaytestSight& sight, PlaytestPad& pad);
    void GoInto(const PlaytestExit& exit, const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    bool Fall(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    bool FollowMaze(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    bool PassAgain(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) const;

    PlaytestExits m_exits;
    PlaytestPlates m_plates;
    PlaytestPortals m_portals;
    PlaytestWrecker m_wrecker;
    RandomGenerator m_random;
    bool m_isHurried;
    bool m_isCareful;  // touches nothing that may hurt
    bool m_isLeaving = false;
    bool m_isAtExit = false;
    std::optional<Errand> m_errand;
    std::vector<InterfaceRef<IPlayerInteractable>> m_done;
    std::vector<InterfaceRef<IPlayerInteractable>> m_tried;  // once for each time
    std::set<int> m_taken;                                   // guns and active items
    Ref<RoomHandler> m_goalRoom;
    const RoomHandler* m_mazeRoom = nullptr;  // the one that he is to leave
    Vector2 m_goal;
    int m_goalFrames = 0;
    int m_leastLength = 0;  // of the way to the goal so far
    int m_progress = 0;
    int m_framesLost = 0;     // while he sees no way out
    int m_framesInDoubt = 0;  // without a room to go to
    int m_framesInCart = 0;
    std::vector<Ref<RoomHandler>> m_given;  // rooms that he couldn't enter after all
    std::vector<Ref<RoomHandler>> m_lost;   // once for each time that no way led there any more
};
