#include "net/TableNbe.h"

CLASS(TableNbe, NetworkBehaviour);

bool TableNbe::GetTableNbe(uint64_t netObjId, TableNbe*& nbe) { return NotBuiltYet(); }
void TableNbe::BreakTableServerRpc(Vector2 sourceDirection) { NotBuiltYet(); }
