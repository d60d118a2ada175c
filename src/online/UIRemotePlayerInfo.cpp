#include "online/UIRemotePlayerInfo.h"

CLASS(UIRemotePlayerInfo, Component);

void UIRemotePlayerInfo::UpdateShow(float maxHp, float hpCount, int armorCount, int blankCount) { NotBuiltYet(); }
