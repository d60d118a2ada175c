#include "app/GameCommonService.h"

#include "net/NetSetting.h"

std::string GameCommonService::AddressOf(const std::string& funName) {
    const NetSetting& setting = *NetSetting::Setting();
    return Format("{0}/release/{1}/{2}", setting.functionHost, setting.relayApplicationId, funName);
}
