#pragma once
#include <string>
#include <string_view>

// Without the white space around it.
std::string_view Trim(std::string_view text);
// What has been put in isn't searched again.
void ReplaceAll(std::string& text, std::string_view from, std::string_view to);
