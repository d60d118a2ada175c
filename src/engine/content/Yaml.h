#pragma once
#include "engine/core/Value.h"

// Reads the notation of content files. A fault throws DataError.
Value ParseYaml(std::string_view text, std::string_view fileName);
