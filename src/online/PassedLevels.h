#pragma once
#include "core/SingletonBase.h"
#include "engine/scene/Task.h"

// A level of the weekly challenge that was passed.
struct PassedLevel {
    int week = 0;  // whose ranking it belongs to
    int level = 0;
    float seconds = 0;
    std::string partner;  // his object id; empty alone
    bool operator==(const PassedLevel&) const = default;
};

// What has been passed and isn't in the ranking yet. It is kept, also when the program ends, until the online service
// has taken it or the week is over.
class PassedLevels : public SingletonBase<PassedLevels> {
public:
    void Add(int level, float seconds, const std::string& partner);
    // Also after each login; nobody waits for it.
    Task<> Send();

private:
    static std::vector<PassedLevel> Load();
    static void Save(const std::vector<PassedLevel>& levels);

    bool m_isSending = false;
};
