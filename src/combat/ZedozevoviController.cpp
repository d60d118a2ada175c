/*
 * Names the fields of ZedozevoviTier and ZedozevoviController to the RECORD and CLASS macros.
 */
#include "combat/ZedozevoviController.h"

RECORD(ZedozevoviTier, GunID, IdleVFX);
CLASS(ZedozevoviController, Component, tiers, idleVFX);

int ZedozevoviController::GetCurrentTier() { return NotBuiltYet(); }
int ZedozevoviController::GetCurrentLevel() { return NotBuiltYet(); }
