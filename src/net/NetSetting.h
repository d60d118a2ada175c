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

    // Of the functions in the cloud: the service at the relay that the command line names, or the configured one.
    // Without either there is no backend, and the game is played without one.
    std::string functionHost;
    static std::string FunctionHost();
    static bool HasBackend() { return !FunctionHost().empty(); }

    std::string wikiAddress;  // of the game's own pages; players have no buttons for them without it

    std::string relayApiHost;
    std::string relayApplicationId;
    std::string relayCredential;
};
