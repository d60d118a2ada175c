#include "net/MidGameDataNbe.h"

CLASS(MidGameDataNbe, NetworkBehaviour);

void MidGameDataNbe::RequestSaveMidGameDataClientRpc() { NotBuiltYet(); }
