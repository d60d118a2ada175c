/*
 * Puts a test into the weekly challenge in the order the steps need: the game entry first, then a
 * login, then the server config with frames to arrive, and the net mode last.
 */
#pragma once
#include "../../TestMain.h"
#include "app/GameEntry.h"
#include "app/ServerConfigComponent.h"
#include "engine/content/Resources.h"
#include "net/PlayerService.h"
#include "run/DataCenterComponent.h"

// Somebody is logged in, and chooses the weekly challenge.
inline void BeginWeek() {
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    RunFrames(5);
    PlayerService::Instnace()->UpdateSelfPlayerFromSDK("me", "Me", "");
    ServerConfigComponent* server = GameEntry::ServerConfig();
    server->StartRoutine(server, server->DownloadServerConfig());
    RunFrames(5);
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::WeekChallenge);
}
