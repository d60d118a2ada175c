#include "net/MineCartNbe.h"

CLASS(MineCartNbe, NetworkBehaviour);

bool MineCartNbe::TryGetMineCartNbe(uint64_t netObjId, MineCartNbe*& nbe) { return NotBuiltYet(); }
void MineCartNbe::SetRider(int whoInMineCart) { NotBuiltYet(); }
void MineCartNbe::RemoveRider() { NotBuiltYet(); }
void MineCartNbe::SendPlayerInteractMinecartServerRpc() { NotBuiltYet(); }
void MineCartNbe::SendMineCartAniSync(const std::string& animationName, float clipFpsFraction) { NotBuiltYet(); }
