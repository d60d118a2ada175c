/*
 * Lists CameraPos for CLASS; m_state, which IsCameraLocked() reads, is not listed and begins as
 * Intro.
 */
#include "bosses/ZezizIduvController.h"

CLASS(ZezizIduvController, OrvikBehaviour, CameraPos);

void ZezizIduvController::ModifyCamera(bool value) { NotBuiltYet(); }
void ZezizIduvController::WhenStarted() { NotBuiltYet(); }
void ZezizIduvController::EachFrame() { NotBuiltYet(); }
void ZezizIduvController::WhenDestroyed() { NotBuiltYet(); }
