#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

// Where the game's own backend and the relay's service are. Who runs the game online fills it in.
class NetSetting : public Asset {
public:
    static NetSetting* Setting();

    bool devServer = false;
    std::string devBaseURL, devEnvId;
    std::string releaseBaseURL, releaseEnvId;
    const std::string& BaseURL() const { return devServer ? devBaseURL : releaseBaseURL; }
    const std::string& EnvID() const { return devServer ? devEnvId : releaseEnvId; }

    // The server of the functions in the cloud and of the rooms, as ServerAddress reads it, unless the command line
    // names another one. Without either there is no backend, and the game is played without one.
    std::string functionHost;
    static const std::string& Server();
    static std::string FunctionHost();
    static bool HasBackend() { return !Server().empty(); }

    std::string wikiAddress;  // of the game's own pages; players have no buttons for them without it

    std::string relayApiHost;
    std::string relayApplicationId;
    std::string relayCredential;
};
