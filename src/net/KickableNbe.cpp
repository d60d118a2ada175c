#include "net/KickableNbe.h"

CLASS(KickableNbe, NetworkBehaviour);

bool KickableNbe::GetBlueDrumNbe(uint64_t netObjId, KickableNbe*& nbe) { return NotBuiltYet(); }
