/*
 * Hands CLASS the dragon's segments, its head's animator and its two speeds as an enemy.
 */
#include "items/BabyVivodiController.h"

CLASS(BabyVivodiController, Component, Segments, HeadAnimator, EnemyBaseSpeed, EnemyFastSpeed);

void BabyVivodiController::BecomeEnemy(VivOdiController* vivOdiController) { NotBuiltYet(); }
