#pragma once
#include <string>
#include <string_view>

#include "engine/net/Step.h"

struct StepWelcome {
    uint32_t frame = 0;
    uint32_t number = 0;  // of this program among all that have ever come
    int secrets = 0;      // the seed for them
};

// How programs in step and their keeper talk: by whole messages, one after the other.
namespace StepWire {
int OpenMeeting(const std::string& file);
int FindMeeting(const std::string& file);

bool Write(int socket, std::string_view message);
// Nothing when the other end has gone.
std::optional<std::string> Read(int socket);

std::string Pack(const std::vector<StepLetter>& letters);
std::vector<StepLetter> Unpack(std::string_view message);
}  // namespace StepWire
