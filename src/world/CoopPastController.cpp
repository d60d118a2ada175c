#include "net/WorldEvent.h"
#include "world/CoopPastController.h"

CLASS(CoopPastController, Component);

static const WorldEvent<> s_talkCompleted("CoopPastTalkCompleted", EventPath::ToOthers,
                                          &CoopPastController::TalkCompletedSync);
static const WorldEvent<> s_outroCompleted("CoopPastOutroCompleted", EventPath::ToOthers,
                                           &CoopPastController::OutroCompletedSync);
