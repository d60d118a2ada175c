/*
 * Registers BalloonAttachmentDoer as a Component; AttachTarget is not among listed fields.
 */
#include "world/BalloonAttachmentDoer.h"

CLASS(BalloonAttachmentDoer, Component);

void BalloonAttachmentDoer::Initialize(GameActor* target) { NotBuiltYet(); }
