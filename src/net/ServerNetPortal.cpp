#include "net/ServerNetPortal.h"

CLASS(ServerNetPortal, Component);

ClientTargets ServerNetPortal::GetOtherCrp(uint64_t clientId) const { return NotBuiltYet(); }
ClientTargets ServerNetPortal::GetSelfCrp(uint64_t clientId) const { return NotBuiltYet(); }
