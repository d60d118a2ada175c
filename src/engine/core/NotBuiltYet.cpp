/*
 * Warns once for each function name: insert succeeds only for a name that isn't in the set yet.
 */
#include "engine/core/NotBuiltYet.h"

#include <set>
#include <string>

#include "engine/core/Log.h"

NotBuiltYet::NotBuiltYet(std::source_location where) {
    static std::set<std::string> s_said;
    if (s_said.insert(where.function_name()).second) Log::Warning("Not built yet: {0}", where.function_name());
}
