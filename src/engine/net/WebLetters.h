#pragma once
#include "engine/net/Step.h"

// What a program asks a web server in the same step, and what that one answers.
struct WebQuestion {
    std::string path;
    std::string token;
    std::string body;
};

namespace WebLetters {
StepLetter Write(const WebQuestion& question, uint32_t from, int to);
WebQuestion Read(const StepLetter& letter);
StepLetter Answer(int from, uint32_t to, int status, const std::string& body);
}  // namespace WebLetters
