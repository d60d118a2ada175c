#pragma once
#include "dungeon/flow/RunPlan.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "run/GameStatsManager.h"
#include "run/RunStatic.h"

class MidGamePlayerData;
class MidGameSaveData;
class MidGameStaticShopData;
class PlayerController;
class RunData;
enum class TombrelFlags : int;

// How the players came to a floor, and what the run and the account knew then. What is on the floor depends on that and
// on its seed alone: whoever goes on with a run comes so again, finds the floor that he came to, and only then gets
// what has changed there since.
class FloorArrival : public Object {
public:
    Ref<MidGamePlayerData> playerOne, playerTwo;
    Ref<::RunData> run;
    Ref<MidGameStaticShopData> shops;
    RunStatic::Values statics;
    RunPlan plan;
    std::string flowPath;  // when another plan than the floor's own was laid out
    bool isFirstOfShortcut = false;
    HashSet<TombrelFlags> flags;  // what the account had achieved
    int runsWithoutPrisoner = -1;
    std::vector<float> magnificence;
    Dictionary<std::string, float> figures;
    // What the account had met by then, a line each: the run may go on with the statistics of another one.
    std::string thingsMet, roomsMet;
    bool knowsAllMet = false;
    // Older runs don't, but what it has met since: how often until then.
    Dictionary<std::string, EncounteredObjectData> thingsMetSince, roomsMetSince;

    // Null before they have come to any, and online.
    static FloorArrival* OfThisFloor();
    // How this peer's player came here, with what only his side of the floor depends on. Null alone.
    static FloorArrival* InSession();
    // It was laid out in a session, which may have ended since. The run that is kept on this device is another one.
    static bool IsOfSession();
    // What the keepers of shops know of this peer's player by now.
    static Ref<MidGameStaticShopData> AskKeepers();
    // There is no floor any more.
    static void Forget();
    // The next floor that is laid out is that of this run.
    static void ResumeFrom(const MidGameSaveData& save);
    // A floor is to be laid out. It is told the plan to which somebody has led, and tells which one it is to be.
    static std::string Begin(const std::string& flowPath);
    // They have been there before, and the account knows more since.
    bool IsResumed() const { return m_isResumed; }
    // While the floor is made: a figure of the account, as it was when this floor was made first.
    static float AsOnArrival(const std::string& name, float value);
    // Likewise what depends on heroes: whoever comes back to a session has none yet while his floor is made.
    static float AsHeroesCame(const std::string& name, float value);
    // What the players have brought so far decides how good chests are. For one or two.
    static std::vector<float> TakeMagnificence();
    static void RestoreMagnificence(const std::vector<float>& magnificence);

private:
    void Take(const std::string& injectedFlowPath);
    void Restore();
    void RestoreInSession();

    bool m_isResumed = false;
    bool m_isOfSession = false;
};

// Stands while a floor is made: the account is as it was when its players first came there. Of several at a time, the
// last one ends it.
class ArrivalMoment {
public:
    ArrivalMoment();
    ~ArrivalMoment();
    ArrivalMoment(const ArrivalMoment&) = delete;
    // Whether the account knows less than it does. It must not be saved so.
    static bool HidesSomething();

private:
    struct Account {
        HashSet<TombrelFlags> flags;
        int runsWithoutPrisoner;
        Dictionary<std::string, EncounteredObjectData> thingsMet, roomsMet;
    };
    static inline std::optional<Account> s_now;
    static inline int s_count = 0;
    friend class FloorArrival;
};
