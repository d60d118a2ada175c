/*
 * Both methods pass straight on to NotBuiltYet and add no step of their own.
 */
#include "text/actions/PrepareTakeSherpaPickup.h"

CLASS(PrepareTakeSherpaPickup, ScriptAction, OnOutOfItems);

bool PrepareTakeSherpaPickup::IsOnSherpaMoneyStep() { return NotBuiltYet(); }
void PrepareTakeSherpaPickup::OnEnter() { NotBuiltYet(); }
