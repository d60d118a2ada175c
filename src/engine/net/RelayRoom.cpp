#include "engine/net/RelayRoom.h"

#include "engine/core/Class.h"

RECORD(RelayPlayer, ID, Name, TransportId, Properties);
RECORD(RelayRoom, Id, Namespace, Name, OwnerId, Region, MaxPlayers, Status, Visibility, JoinCode, CustomProperties,
       MasterTransportId, Players);
RECORD(RoomQuery, Namespace, Name, Start, Count, IsJoinable);
