#include "engine/platform/Program.h"

#include "engine/scene/FrameLoop.h"

int Program::Run(int argumentCount, char** arguments) {
    Classes::Complete();
    FrameLoop::RunFrame();
    return 0;
}
