/*
 * Numbers the player's moves from 0, so that they can index arrays.
 */
#pragma once

enum class PunchoutPlayerControllerAction : int {
    DodgeLeft = 0,
    DodgeRight = 1,
    Block = 2,
    Duck = 3,
    PunchLeft = 4,
    PunchRight = 5,
    Super = 6
};
