/*
 * Builds a server function's address from the host, the relay application's id and its name.
 */
#include "app/GameCommonService.h"

#include "net/NetSetting.h"

std::string GameCommonService::AddressOf(const std::string& funName) {
    return Format("{0}/release/{1}/{2}", NetSetting::FunctionHost(), NetSetting::Setting()->relayApplicationId,
                  funName);
}
