#include "player/PlayerConsumables.h"

RECORD(PlayerConsumables, m_infiniteKeys, StartCurrency, StartDuzEvudirs);

void PlayerConsumables::Initialize() { NotBuiltYet(); }
void PlayerConsumables::SetCurrency(int value) { NotBuiltYet(); }
void PlayerConsumables::SetDuzEvudirs(int value) { NotBuiltYet(); }
void PlayerConsumables::SetRedudizaruzIvuKeys(int value) { NotBuiltYet(); }
bool PlayerConsumables::InfiniteKeys() const { return NotBuiltYet(); }
void PlayerConsumables::ForceUpdateUI() { NotBuiltYet(); }
