#include "net/NetSetting.h"

#include "engine/session/RelayTransport.h"
#include "run/OrvikResources.h"

CLASS(NetSetting, Asset, devServer, devBaseURL, devEnvId, releaseBaseURL, releaseEnvId, functionHost, wikiAddress,
      relayApiHost, relayApplicationId, relayCredential);

NetSetting* NetSetting::Setting() { return OrvikResources::Load<NetSetting>("game_net_settings"); }

std::string NetSetting::FunctionHost() {
    const std::string& relay = RelayTransport::WantedAddress;
    if (relay.empty()) return Setting()->functionHost;
    if (relay.starts_with("https://")) return relay;
    const bool hasPort = relay.find(':') != std::string::npos;
    return "http://" + (hasPort ? relay : Format("{0}:{1}", relay, kUsualRelayPort));
}
