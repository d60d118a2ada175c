/*
 * Names receivers only for events to the others or the owner; other paths, or a missing portal,
 * give a default value.
 */
#include "net/SharedEvent.h"

#include "net/ServerNetPortal.h"

ClientTargets TargetsOf(EventPath path, uint64_t ownerClientId) {
    const ServerNetPortal* portal = ServerNetPortal::Instance();
    if (!portal) return {};
    if (path == EventPath::ToOthers) return portal->GetOtherCrp(ownerClientId);
    if (path == EventPath::ToOwner) return portal->GetSelfCrp(ownerClientId);
    return {};
}
