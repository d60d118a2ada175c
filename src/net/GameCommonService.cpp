/*
 * Works out, from a cloud function's name alone, its address, how long to wait for it and whether
 * it may be called while the service is away.
 */
#include "net/GameCommonService.h"

#include "engine/scene/WorldStatic.h"
#include "net/NetSetting.h"

WORLD_STATIC(GameCommonService::IsAway);

std::string GameCommonService::AddressOf(const std::string& funName) {
    return Format("{0}/release/{1}/{2}", NetSetting::FunctionHost(), NetSetting::Setting()->relayApplicationId,
                  funName);
}

bool GameCommonService::IsLogin(const std::string& funName) {
    // These four still go out while IsAway is set, so a login can find the service back.
    return funName == "Resume" || funName == "Login" || funName == "Register" || funName == "GuestLogin";
}

// Who listens hears nothing for 25 seconds when there is nothing to tell.
int GameCommonService::PatienceFor(const std::string& funName) { return funName == "Listen" ? 40 : 10; }
