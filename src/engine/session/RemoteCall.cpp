/*
 * Keeps the program's remote calls in one map by number, so that a number from a message leads to
 * its call.
 */
#include "engine/session/RemoteCall.h"

// Made at the first use, so a Register that runs while other statics are set up finds the map
// ready.
static std::map<uint32_t, const RemoteCall*>& Known() {
    static std::map<uint32_t, const RemoteCall*> s_known;
    return s_known;
}

void RemoteCall::Register(RemoteCall* call) {
    // The first call with a number keeps it; a second one with the same number ends in Fatal.
    if (!Known().emplace(call->id, call).second) Fatal(Format("Two remote calls have the number {0}.", call->id));
}

const RemoteCall* RemoteCall::Find(uint32_t id) {
    auto found = Known().find(id);
    return found == Known().end() ? nullptr : found->second;
}

std::vector<const RemoteCall*> RemoteCall::All() {
    std::vector<const RemoteCall*> all;
    for (const auto& [id, call] : Known()) all.push_back(call);
    return all;
}
