#pragma once
#include "engine/Core.h"

ENUM(RoomEventTriggerCondition, ON_ENTER = 0, ON_EXIT = 1, ON_ENEMIES_CLEARED = 2, ON_ENTER_WITH_ENEMIES = 3,
     ON_ONE_QUARTER_ENEMY_HP_DEPLETED = 8, ON_HALF_ENEMY_HP_DEPLETED = 12, ON_THREE_QUARTERS_ENEMY_HP_DEPLETED = 16,
     ON_NINETY_PERCENT_ENEMY_HP_DEPLETED = 20, TIMER = 30, SHRINE_WAVE_A = 40, SHRINE_WAVE_B = 41, SHRINE_WAVE_C = 42,
     NPC_TRIGGER_A = 60, NPC_TRIGGER_B = 61, NPC_TRIGGER_C = 62, ENEMY_BEHAVIOR = 80, SEQUENTIAL_WAVE_TRIGGER = 100);
ENUM(RoomEventTriggerAction, SEAL_ROOM = 0, UNSEAL_ROOM = 1, BECOME_TERRIFYING_AND_DARK = 2,
     END_TERRIFYING_AND_DARK = 3);

// What a room does when something happens in it.
struct RoomEventDefinition {
    RoomEventTriggerCondition condition{};
    RoomEventTriggerAction action{};

    // Whether one of them opens the room when its enemies are dead.
    static bool DoesUnsealOnClear(std::span<const RoomEventDefinition> events);
};
