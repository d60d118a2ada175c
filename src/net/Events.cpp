/*
 * Registers the classes of the bus events with the engine, each with EventBase as its parent; the
 * EventOf template that stands between them in C++ is left out.
 */
#include "net/Events.h"

CLASS(EventBase, Object);
CLASS(JoinRoomSuccessEvent, EventBase);
CLASS(JoinRoomFailureEvent, EventBase);
CLASS(CreateRoomSuccessEvent, EventBase);
CLASS(FriendAddAcceptedEvent, EventBase);
CLASS(TeamPlayersDetailUpdateEvent, EventBase);
CLASS(PlayersDetailUpdateEvent, EventBase);
CLASS(EnterSingleModeEvent, EventBase);
CLASS(ClientConnectFinishedEvent, EventBase);
CLASS(ClientDisconnectEvent, EventBase);
CLASS(LocalizationChangeEvent, EventBase);
CLASS(FriendListChangeEvent, EventBase);
CLASS(TryToUseCharacterNpcResponseEvent, EventBase);
CLASS(LoadNextLevelEvent, EventBase);
CLASS(BeforeHideUiRootEvent, EventBase);
