#pragma once
#include "net/EventBase.h"

enum class ConnectResult : int;

// The events of the bus, by their ids: rooms, friends and players; connections; language; the game's windows; levels.

class JoinRoomSuccessEvent : public EventOf<10001> {};
class JoinRoomFailureEvent : public EventOf<10002> {
public:
    explicit JoinRoomFailureEvent(std::string reason) : Reason(std::move(reason)) {}
    const std::string Reason;
};
class CreateRoomSuccessEvent : public EventOf<10003> {};
class FriendAddAcceptedEvent : public EventOf<10006> {
public:
    FriendAddAcceptedEvent(std::string senderObjectId, std::string acceptedObjectId)
        : SenderObjectId(std::move(senderObjectId)), AcceptedObjectId(std::move(acceptedObjectId)) {}
    const std::string SenderObjectId;
    const std::string AcceptedObjectId;
};
class TeamPlayersDetailUpdateEvent : public EventOf<10010> {};
class PlayersDetailUpdateEvent : public EventOf<10011> {};  // the own player's
class EnterSingleModeEvent : public EventOf<10012> {};

class ClientConnectFinishedEvent : public EventOf<11001> {
public:
    explicit ClientConnectFinishedEvent(::ConnectResult result) : ConnectResult(result) {}
    const ::ConnectResult ConnectResult;
};
class ClientDisconnectEvent : public EventOf<11002> {};

class LocalizationChangeEvent : public EventOf<12001> {};

class FriendListChangeEvent : public EventOf<20002> {};
// The host's answer to a player who wants to be that character.
class TryToUseCharacterNpcResponseEvent : public EventOf<20003> {
public:
    TryToUseCharacterNpcResponseEvent(std::string characterPrefabPath, bool isCanUse)
        : CharacterPrefabPath(std::move(characterPrefabPath)), IsCanUse(isCanUse) {}
    const std::string CharacterPrefabPath;
    const bool IsCanUse;
};

class LoadNextLevelEvent : public EventOf<30001> {};     // when loading begins
class BeforeHideUiRootEvent : public EventOf<30002> {};  // before all windows are hidden
