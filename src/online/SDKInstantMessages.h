#pragma once
#include <string>
#include <vector>

#include "engine/core/Object.h"

// A player's own connection to the service of instant messages.
struct SDKImClient : Object {
    std::string ClientId;
};

struct SDKImConversation : Object {
    std::string Name;
    std::vector<std::string> Members;  // their client ids
};

struct SDKImMessage {
    std::string Text;
    std::string From;      // the sender's id, as the service says
    std::string FromName;  // and his name
};
