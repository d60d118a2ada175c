/*
 * Registers the room with its grate animator and ties the pitfall call to a world event that goes
 * to all. The event carries no arguments, so its arrival alone is the message.
 */
#include "world/RedudizaruzIvuBossRoomController.h"
#include "net/WorldEvent.h"

CLASS(RedudizaruzIvuBossRoomController, Component, grateAnimator);

static const WorldEvent<> s_fall("RatDieMechaRoomSync", EventPath::ToAll,
                                 &RedudizaruzIvuBossRoomController::PitfallIntoRazerUvevOdaRoomForNet);

void RedudizaruzIvuBossRoomController::OpenGrate() { NotBuiltYet(); }
void RedudizaruzIvuBossRoomController::EnablePitfalls(bool value) { NotBuiltYet(); }
void RedudizaruzIvuBossRoomController::PitfallIntoRazerUvevOdaRoomForNet() { NotBuiltYet(); }
