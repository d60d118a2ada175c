#pragma once
#include "engine/scene/Task.h"

struct SDKGameSaveData;

// After a login: brings the saves of this device up to what the account has in the cloud. Where both have gone on, the
// player says which statistics hold, and the currency goes with them.
class LoginGameSaves {
public:
    // Ends in any case; a cloud that doesn't answer has nothing newer.
    static Task<> Settle();
    // Takes what the cloud has of single play, whichever is newer.
    static Task<> TakeAll();
    // Only the interrupted run, for whoever goes on with it at once: he doesn't wait long for the cloud.
    static Task<> SettleRunSoon();

private:
    struct Copy {
        std::string name;
        std::string versionKey;
        std::string localName;
        std::string address;
        std::string version;
    };
    struct RunInCloud {
        std::vector<SDKGameSaveData> all;  // also tell which runs have ended
        std::optional<Copy> newer;
        std::string content;
    };

    static Task<Copy> Find(std::string name, const char* versionKey, std::string localName);
    static Task<std::optional<Copy>> FindNewer(std::string name, const char* versionKey, std::string localName);
    template <class T>
    static Task<bool> Take(Copy copy);
    static void Accept(const Copy& copy);

    static Task<std::string> LatestStatistics();
    static Task<bool> TakeStatistics(Copy copy);
    static Task<bool> SettleStatistics(std::string name);
    static Task<bool> Ask(std::string question);
    static Task<> OfferDeviceSaves();
    static Task<RunInCloud> FindRun();
    static Task<> SettleRun(RunInCloud found);
    static Task<> SettleCurrency(std::string statisticsName);
    static Task<> TakeCurrency(Copy copy, std::string statisticsName);
    static Task<> TakeLargerCurrency(std::string statisticsName);
};
