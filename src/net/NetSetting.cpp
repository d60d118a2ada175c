#include "net/NetSetting.h"

#include "run/OrvikResources.h"

CLASS(NetSetting, Asset, devServer, devBaseURL, devEnvId, releaseBaseURL, releaseEnvId, functionHost, relayApiHost,
      relayApplicationId, relayCredential);

NetSetting* NetSetting::Setting() { return OrvikResources::Load<NetSetting>("game_net_settings"); }
