#pragma once
#include <string>

#include "engine/net/Budget.h"

// Tells the service's owner, in its log, from where somebody tries names and passwords; neither stands there, since
// players mix them up. Whoever goes on for hours fills no disk.
class RefusedLogins {
public:
    void TellWrong(const std::string& address) { Tell(m_wrong, address, "wrong name or password"); }
    // None of his is even looked at for a while.
    void TellTooMany(const std::string& address) { Tell(m_tooMany, address, "too many"); }
    void ForgetTheQuiet();

private:
    using Lines = Budgets<std::string>;
    void Tell(Lines& lines, const std::string& address, const char* reason);

    static constexpr Allowance kLinesOfAll{1000, 1};
    Lines m_wrong{{10, 1.0 / 600}}, m_tooMany{{1, 1.0 / 600}};  // of an address
    Budget m_ofAll;
};
