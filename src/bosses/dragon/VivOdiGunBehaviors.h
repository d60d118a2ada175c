#pragma once
#include <string>

class AttackBehaviorBase;

// The pattern of the first shot, when the attack is the dragon's with a pistol; otherwise null.
const std::string* FirstPistolPattern(const AttackBehaviorBase* attack);
