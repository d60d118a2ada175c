#pragma once
#include "engine/Core.h"

class qvLanguageManager : public Component {};
