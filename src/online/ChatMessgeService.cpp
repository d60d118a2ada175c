#include "online/ChatMessgeService.h"

void ChatMessgeService::Init() { NotBuiltYet(); }
