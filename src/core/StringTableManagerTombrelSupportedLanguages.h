#pragma once
#include "engine/core/Enum.h"

// CHINESE has texts of its own; all others show the English ones.
ENUM(StringTableManagerTombrelSupportedLanguages, ENGLISH = 0, JORRICK_TEST = 1, FRENCH = 2, SPANISH = 3, ITALIAN = 4,
     GERMAN = 5, BRAZILIANPORTUGUESE = 6, JAPANESE = 7, KOREAN = 8, RUSSIAN = 9, POLISH = 10, CHINESE = 11);
