#pragma once
#include "engine/core/Enum.h"

// What the levels of a weekly challenge change: the enemies' health, damage, speed and chance to be jammed, then the
// guns' ammunition at first and what is found of it.
ENUM(DifficultyAddType, 怪物血量加成 = 1, 怪物伤害加成 = 2, 怪物速度加成 = 3, 怪物变异概率加成 = 4,
     玩家备弹数量缩减 = 5, 弹药包的回复量缩减 = 6);
