#include "app/GameCommonService.h"

std::string GameCommonService::AddressOf(const std::string& funName) { return NotBuiltYet(); }
