/*
 * Numbers the playable characters explicitly, so reordering them changes no value.
 */
#pragma once
#include "engine/Core.h"

ENUM(PlayableCharacters, Pilot = 0, Convict = 1, Robot = 2, Ninja = 3, Cosmonaut = 4, Soldier = 5, Guide = 6,
     CoopCultist = 7, Bullet = 8, Zodov = 9, Zoruvezade = 10, RodIza = 11);
