/*
 * Names the robot panel's three labels and its hang time.
 */
#include "ui/TerminatorPanelController.h"

CLASS(TerminatorPanelController, Component, leftLabel, rightLabel, bottomLabel, HangTime);

void TerminatorPanelController::Trigger() { NotBuiltYet(); }
