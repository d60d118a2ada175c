#pragma once
#include "engine/input/AutoPlayer.h"
#include "engine/math/Random.h"
#include "playtest/PlaytestArk.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestEnding.h"
#include "playtest/PlaytestEstate.h"
#include "playtest/PlaytestFate.h"
#include "playtest/PlaytestFighter.h"
#include "playtest/PlaytestLedger.h"
#include "playtest/PlaytestOrder.h"
#include "playtest/PlaytestWatch.h"
#include "playtest/PlaytestWay.h"

class PlayerItem;
class PlaytestChaos;
class PlaytestDeserter;
class PlaytestExplorer;
class PlaytestMenus;
class PlaytestPad;
class PlaytestPlug;
class PlaytestProgram;
class PlaytestRange;
class PlaytestSecond;
class PlaytestSideWays;
class PlaytestStroll;
class PlaytestTitle;
class PlaytestWindows;

// Plays whole runs by itself, with what a pad can do, and says how they went. tools/playtest starts it.
class Playtester : public AutoPlayer {
public:
    Playtester();
    ~Playtester() override;

    void Begin(const std::string& order, int seed) override;
    void NoteError(const std::string& text) override;
    bool Advance() override;
    void Rest() override;

private:
    bool LookAndPress();
    bool IsLeaving(const PlaytestSight& sight);
    // False once he has.
    bool Leave(const PlaytestSight& sight);
    bool IsInChaos() const;
    void Play(const PlaytestSight& sight);
    bool GetsNowhere() const;
    void BeLost(const PlaytestSight& sight);
    void Wander(const PlaytestSight& sight);
    void TryArsenal(const PlaytestSight& sight);
    void TryRange(const PlaytestSight& sight);
    bool PlaysScene(const PlaytestSight& sight);
    void TryWindows(const PlaytestSight& sight);
    // False while none is open.
    bool LooksAtWindow(const PlaytestSight& sight);
    void EndWindows(const PlaytestSight& sight);
    void Stroll(const PlaytestSight& sight);
    void ArriveOnFloor(const PlaytestSight& sight);
    void Equip(PlayerController& hero) const;
    void HoldGun(PlayerController& hero) const;
    void HandleItemUsed(PlayerController* hero, PlayerItem* item);
    void KeepAlive(PlayerController& hero) const;
    void KeepAllAlive(const PlaytestSight& sight) const;
    bool BeginsAgain() const;
    void CloseRun();
    // Who leads the way: the host, or the one who lives. False for him.
    bool FollowPartner(const PlaytestSight& sight);
    void LeaveHub(const PlaytestSight& sight);
    void InviteSecond(const PlaytestSight& sight);
    void WatchScene();
    bool IsReporting();
    bool IsRunOver(const PlaytestSight& sight);
    void End(const std::string& how);
    void Fail(const std::string& what, const PlaytestSight& sight);

    PlaytestOrder m_order;
    PlaytestClock m_clock;
    std::unique_ptr<PlaytestPad> m_pad;
    std::unique_ptr<PlaytestMenus> m_menus;
    std::unique_ptr<PlaytestPlug> m_plug;
    std::unique_ptr<PlaytestExplorer> m_explorer;
    std::unique_ptr<PlaytestSideWays> m_sideWays;  // only when asked for
    std::unique_ptr<PlaytestStroll> m_stroll;
    std::unique_ptr<PlaytestChaos> m_chaos;
    std::unique_ptr<PlaytestTitle> m_title;        // with them
    std::unique_ptr<PlaytestWindows> m_windows;    // only when asked for
    std::unique_ptr<PlaytestFate> m_fate;          // of the doomed
    std::unique_ptr<PlaytestDeserter> m_deserter;  // only when asked for
    Ref<PlaytestProgram> m_arsenal;                // only when asked for
    Ref<PlaytestRange> m_range;                    // likewise
    Ref<PlaytestSecond> m_second;                  // likewise
    PlaytestWay m_way;
    PlaytestFighter m_fighter;
    PlaytestEnding m_ending;
    PlaytestArk m_ark;
    PlaytestWatch m_watch;
    PlaytestLedger m_ledger;
    PlaytestEstate m_estate;
    Ref<DungeonData> m_floor;
    Ref<DungeonData> m_challengedFloor;
    std::string m_error;
    int m_progress = 0;
    int m_framesLost = 0;  // without a way
    bool m_isGuest = false;
    bool m_hasEnded = false;
    int m_framesReporting = 0;  // after the end
    int m_framesInScenes = 0;   // of this floor
    int m_run = 1;
    bool m_isRunClosed = false;
    int m_floorsBefore = 0;  // in other runs
};
