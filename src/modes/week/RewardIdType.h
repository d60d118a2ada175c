#pragma once
#include "engine/core/Enum.h"

// The rewards of the weekly challenge: nothing, diamonds, or fragments of a look, by its id.
ENUM(RewardIdType, Diamond = -2, None = -1, 飞行员皮肤1 = 0, 飞行员皮肤2 = 1, 飞行员皮肤3 = 2, 飞行员皮肤4 = 3,
     囚犯皮肤1 = 4, 囚犯皮肤2 = 5, 囚犯皮肤3 = 6, 囚犯皮肤4 = 7, 机器人皮肤1 = 8, 机器人皮肤2 = 9, 机器人皮肤3 = 10,
     机器人皮肤4 = 11, 士兵皮肤1 = 12, 士兵皮肤2 = 13, 士兵皮肤3 = 14, 士兵皮肤4 = 15, Guide皮肤1 = 16, Guide皮肤2 = 17,
     Guide皮肤3 = 18, Guide皮肤4 = 19, 子弹皮肤1 = 20, 子弹皮肤2 = 21, 子弹皮肤3 = 22, 子弹皮肤4 = 23, 枪手皮肤1 = 24,
     枪手皮肤2 = 25, 枪手皮肤3 = 26, 枪手皮肤4 = 27);
