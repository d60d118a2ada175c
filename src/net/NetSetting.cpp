/*
 * Loads the net settings and chooses the server: ServerAddress::wanted if it isn't empty, else the
 * asset's functionHost. FunctionHost returns just the service part of that choice.
 */
#include "net/NetSetting.h"

#include "engine/session/ServerAddress.h"
#include "run/OrvikResources.h"

CLASS(NetSetting, Asset, devServer, devBaseURL, devEnvId, releaseBaseURL, releaseEnvId, functionHost, wikiAddress,
      relayApiHost, relayApplicationId, relayCredential);

NetSetting* NetSetting::Setting() { return OrvikResources::Load<NetSetting>("game_net_settings"); }

const std::string& NetSetting::Server() {
    return ServerAddress::wanted.empty() ? Setting()->functionHost : ServerAddress::wanted;
}

std::string NetSetting::FunctionHost() { return ServerAddress(Server()).service; }
