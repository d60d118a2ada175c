#include "online/SaveNeedlessHandler.h"

void SaveNeedlessHandler::DeleteNeedlessSaves(std::function<void()> callback) { NotBuiltYet(); }
