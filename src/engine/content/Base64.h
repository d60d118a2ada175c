#pragma once
#include <string>
#include <string_view>

// Bytes as a text of letters, digits, + and /.
std::string ToBase64(std::string_view bytes);
