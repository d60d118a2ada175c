/*
 * Logs refused logins, limited by a budget for each address and one for all together.
 */
#include "service/RefusedLogins.h"

#include "engine/core/Log.h"
#include "service/ServiceFunction.h"

void RefusedLogins::Tell(Lines& lines, const std::string& address, const char* reason) {
    constexpr size_t kLongest = 50;
    // A proxy may pass on what callers write themselves.
    const bool isPlain = ServiceTools::IsPlain(address, kLongest);
    // The address's own budget goes first: once it is spent, that address takes nothing from the
    // common one.
    if (lines.Take(address) && m_ofAll.Take(kLinesOfAll))
        Log::Message("Log-in refused for {0}: {1}", isPlain ? address : "?", reason);
}

void RefusedLogins::ForgetTheQuiet() {
    m_wrong.ForgetTheQuiet();
    m_tooMany.ForgetTheQuiet();
}
