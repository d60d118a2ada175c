#include "online/IMService.h"

void IMService::IMLogin() { NotBuiltYet(); }
