/*
 * Ties two events without arguments to CoopPastController, so that a peer's end of talk or outro
 * sets the matching flag on the others.
 */
#include "world/CoopPastController.h"
#include "net/WorldEvent.h"

CLASS(CoopPastController, Component);

static const WorldEvent<> s_talkCompleted("CoopPastTalkCompleted", EventPath::ToOthers,
                                          &CoopPastController::TalkCompletedSync);
static const WorldEvent<> s_outroCompleted("CoopPastOutroCompleted", EventPath::ToOthers,
                                           &CoopPastController::OutroCompletedSync);
