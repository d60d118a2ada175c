/*
 * Declares the events of the application to the engine, with EventBase as their common base. An
 * event class that is added needs its own line here. The one constructor is defined here, where
 * PlayerController is a complete type.
 */
#include "app/Events.h"

#include "player/PlayerController.h"

CLASS(EventBase, Object);
CLASS(JoinRoomSuccessEvent, EventBase);
CLASS(JoinRoomFailureEvent, EventBase);
CLASS(CreateRoomSuccessEvent, EventBase);
CLASS(PlayerOnlineEvent, EventBase);
CLASS(PlayerOfflineEvent, EventBase);
CLASS(FriendAddAcceptedEvent, EventBase);
CLASS(TeamPlayersDetailUpdateEvent, EventBase);
CLASS(PlayersDetailUpdateEvent, EventBase);
CLASS(EnterSingleModeEvent, EventBase);
CLASS(ClientConnectFinishedEvent, EventBase);
CLASS(ClientDisconnectEvent, EventBase);
CLASS(LocalizationChangeEvent, EventBase);
CLASS(UIRefreshPlayerActiveItemsEvent, EventBase);
CLASS(FriendListChangeEvent, EventBase);
CLASS(TryToUseCharacterNpcResponseEvent, EventBase);
CLASS(TryToJoinRoomEvent, EventBase);
CLASS(LoadNextLevelEvent, EventBase);
CLASS(BeforeHideUiRootEvent, EventBase);

// The field has the same name as its class and hides it, hence the :: before the type.
UIRefreshPlayerActiveItemsEvent::UIRefreshPlayerActiveItemsEvent(::PlayerController* player)
    : PlayerController(player) {}
