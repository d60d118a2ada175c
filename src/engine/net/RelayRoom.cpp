/*
 * Names the fields of the types that the relay's messages carry, and beside them bounds for their
 * texts and lists.
 */
#include "engine/net/RelayRoom.h"

#include "engine/core/Limits.h"
#include "engine/net/RelayProtocol.h"

static constexpr size_t kId = 128, kName = 200, kRoomName = 800, kCode = 200;  // bytes
static constexpr size_t kTexts = 32, kRoomBytes = 8192, kPlayerBytes = 1024;

RECORD(RelayPlayer, ID, Name, TransportId, Properties);
LIMITS(RelayPlayer, AT_MOST(ID, kId), AT_MOST(Name, kName), TEXTS(Properties, kTexts, kPlayerBytes));
RECORD(RelayRoom, Id, Namespace, Name, OwnerId, Region, MaxPlayers, Status, Visibility, JoinCode, CustomProperties,
       MasterTransportId, Players);
// MaxPlayers has no bound here; RelayServer clamps it to between 1 and kMostRelayPlayers.
LIMITS(RelayRoom, AT_MOST(Id, kId), AT_MOST(Namespace, kId), AT_MOST(Name, kRoomName), AT_MOST(OwnerId, kId),
       AT_MOST(Region, kId), AT_MOST(JoinCode, kCode), TEXTS(CustomProperties, kTexts, kRoomBytes),
       AT_MOST(Players, kMostRelayPlayers));
RECORD(RoomQuery, Namespace, Name, Start, Count, IsJoinable);
// Start and Count are bounded only when RelayServer::ListRooms uses them.
LIMITS(RoomQuery, AT_MOST(Namespace, kId), AT_MOST(Name, kName));

RECORD(RelayAccess, RoomId, Visibility, JoinCode, MaxPlayers);
LIMITS(RelayAccess, AT_MOST(RoomId, kId), AT_MOST(JoinCode, kCode));
RECORD(RelayEntry, RoomId, JoinCode, Player, Secret);
LIMITS(RelayEntry, AT_MOST(RoomId, kId), AT_MOST(JoinCode, kCode), AT_MOST(Secret, kId));
RECORD(RelayPlace, Room, TransportId, Secret);
LIMITS(RelayPlace, AT_MOST(Secret, kId));
RECORD(RelayRoomTexts, Texts);
// The same bounds as for CustomProperties in RelayRoom, since SetProperties moves these texts
// there as they are. RelayPlayerTexts matches the Properties of a player likewise.
LIMITS(RelayRoomTexts, TEXTS(Texts, kTexts, kRoomBytes));
RECORD(RelayPlayerTexts, Texts);
LIMITS(RelayPlayerTexts, TEXTS(Texts, kTexts, kPlayerBytes));
RECORD(RelayKick, TransportId, Reason);
LIMITS(RelayKick, AT_MOST(Reason, kName));
