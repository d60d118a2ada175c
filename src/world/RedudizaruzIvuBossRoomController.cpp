#include "world/RedudizaruzIvuBossRoomController.h"

CLASS(RedudizaruzIvuBossRoomController, Component, grateAnimator);

void RedudizaruzIvuBossRoomController::OpenGrate() { NotBuiltYet(); }
void RedudizaruzIvuBossRoomController::EnablePitfalls(bool value) { NotBuiltYet(); }
void RedudizaruzIvuBossRoomController::PitfallIntoRazerUvevOdaRoomForNet() { NotBuiltYet(); }
