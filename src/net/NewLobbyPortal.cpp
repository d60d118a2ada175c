/*
 * Makes, finds and changes rooms through the relay transport, and keeps players of different
 * regions and versions apart by the rooms' namespaces. A request becomes a RelayRoom in NewRoom,
 * gets the namespace of its mode and goes to the transport, whose answer comes back through a
 * callback. Searches ask with the same namespace, so they and the creation of rooms must build it
 * alike, in NameSpaceOf. A room asked for by its id skips that filter, so QueryRoom compares the
 * version itself.
 */
#include "net/NewLobbyPortal.h"

#include "cloud/LobbyConst.h"
#include "engine/net/RelayProtocol.h"
#include "engine/session/NetworkManager.h"
#include "engine/session/RelayTransport.h"
#include "net/GameNetPortal.h"
#include "net/PeerVersion.h"
#include "net/RoomDataKey.h"
#include "net/RoomRequests.h"
#include "net/TcbMsg.h"
#include "net/TransportPicker.h"

CLASS(NewLobbyPortal, Component);

void NewLobbyPortal::WhenCreated() {
    if (s_instance) {
        // The first portal stays the registered one; a second one removes its whole game object,
        // not just this component.
        gameObject()->Destroy();
        return;
    }
    s_instance = this;
}

void NewLobbyPortal::WhenDestroyed() {
    // A second portal that WhenCreated has turned away comes here as well, and must not clear the
    // reference to the first.
    if (s_instance.Identity() == this) s_instance = nullptr;
}

// With mode M, region R, room version 3 and own number 77, the namespace is M_R_3_77 and this part
// is _3_77. The underscore in front matters to IsOfOwnVersion: without it, a room of M_R_13_77
// would also end the same way and count as one of this version.
static std::string VersionsInNameSpace() { return Format("_{0}_{1}", LobbyConst::NetRoomVersions, PeerVersion::Own()); }
static bool IsOfOwnVersion(const RelayRoom& room) { return room.Namespace.ends_with(VersionsInNameSpace()); }
static std::string WithoutVersions(std::string_view mode) { return Format("{0}_{1}", mode, GameNetPortal::Region()); }

std::string NewLobbyPortal::NameSpaceOf(std::string_view mode) { return WithoutVersions(mode) + VersionsInNameSpace(); }

RelayTransport* NewLobbyPortal::Lobby() const {
    // Looked up anew for each request, so nothing here holds on to a transport. The callers use
    // the result unchecked: the NetworkManager and its TransportPicker must be there before a
    // request is made.
    return As<RelayTransport>(NetworkManager::Singleton()->GetComponent<TransportPicker>()->VantorRelayTransport());
}

// --- New rooms ---

// The password is the join code alone: the properties are for everybody to read.
template <class Request>
static RelayRoom NewRoom(const Request& request, int maxPlayers, bool isPrivate) {
    // Works for both kinds of request since they name these fields alike. The limit of players and
    // the privacy differ between them, so the caller passes these in. The namespace stays unset
    // here, and the caller must fill it in before the room is sent.
    RelayRoom room;
    room.Name = request.RoomName;
    room.MaxPlayers = maxPlayers;
    room.Region = GameNetPortal::Region();
    room.Visibility = isPrivate ? LobbyRoomVisibility::Private : LobbyRoomVisibility::Public;
    room.JoinCode = request.Password;
    room.OwnerId = request.HostPlayerId;
    TextMap& properties = room.CustomProperties;
    properties[RoomDataKey::HostPlayerName] = request.HostPlayerName;
    properties[RoomDataKey::HostPlayerObjectId] = request.HostPlayerId;
    properties[RoomDataKey::InBattle] = "False";
    properties[RoomDataKey::Ping] = "0";
    properties[RoomDataKey::IsPrivate] = isPrivate ? "True" : "False";
    properties[RoomDataKey::MaxPlayers] = std::to_string(maxPlayers);
    properties[RoomDataKey::Desc] = request.Desc;
    return room;
}

void NewLobbyPortal::CreateStoryRoomRequest(const CreateStroyRoomReqData& request, CreatedCallback callback) {
    // A story room is private exactly when it has a password, while a week challenge room has a
    // flag of its own for it.
    RelayRoom room = NewRoom(request, request.MaxPlayer, !request.Password.empty());
    room.Namespace = NameSpaceOf(LobbyConst::NameSpaceStory);
    Log::Message("创建房间：visibility:{0}", ToText(room.Visibility));
    Log::Message("创建房间:Region={0}", room.Region);
    Lobby()->CreateRoom(room, [callback = std::move(callback)](const RoomAnswer& answer) {
        if (answer.Code != 0) Log::Message("创建房间失败:{0}", answer.Code);
        // The pointer leads to the transport's answer and is only good during the callback;
        // whoever needs the room later must copy it.
        callback(answer.Code == 0, answer.Code == 0 ? &answer : nullptr);
    });
}

void NewLobbyPortal::CreateWeekRoomRequest(const CreateWeekChallengeRoomReqData& request, CreatedCallback callback) {
    RelayRoom room = NewRoom(request, request.MaxPlayers, request.IsPrivate);
    room.Namespace = NameSpaceOf(LobbyConst::NameSpaceWeekChallenge);
    // Set after NewRoom, as only week challenge rooms have a lowest level.
    room.CustomProperties[RoomDataKey::RankLv] = std::to_string(request.MinLevel);
    Lobby()->CreateRoom(room, [callback = std::move(callback)](const RoomAnswer& answer) {
        callback(answer.Code == 0, answer.Code == 0 ? &answer : nullptr);
    });
}

// --- Searches ---

void NewLobbyPortal::QueryStoryRoomList(const std::string& queryName, int start, int count, RoomsCallback callback) {
    QueryRoomList(NameSpaceOf(LobbyConst::NameSpaceStory), queryName, start, count, std::move(callback));
}

void NewLobbyPortal::QueryWeekChallengeRoomList(const std::string& queryName, int start, int count,
                                                RoomsCallback callback) {
    QueryRoomList(NameSpaceOf(LobbyConst::NameSpaceWeekChallenge), queryName, start, count, std::move(callback));
}

void NewLobbyPortal::QueryRoomList(const std::string& nameSpace, const std::string& queryName, int start, int count,
                                   RoomsCallback callback) {
    // The last value is what sets this search apart from QueryAvailableRoomList, which passes true
    // to get only rooms that can be joined at once.
    Lobby()->QueryRooms({nameSpace, queryName, start, count, false}, std::move(callback));
}

// Those that wait come first.
void NewLobbyPortal::QueryStoryRoomOfOtherVersion(const std::string& queryName, std::function<void(bool)> callback) {
    // The namespace stops at the underscore before the version numbers, M_R_ in the example above,
    // which is the beginning that all versions share. One room is enough because of the order: if
    // the first isn't Ready, none is waiting. With own number 77, a Ready room of M_R_3_80 gives
    // true and one of M_R_3_77 false.
    QueryRoomList(
        WithoutVersions(LobbyConst::NameSpaceStory) + '_', queryName, 0, 1,
        [callback = std::move(callback)](const std::vector<RelayRoom>& rooms) {
            callback(!rooms.empty() && rooms[0].Status == LobbyRoomStatus::Ready && !IsOfOwnVersion(rooms[0]));
        });
}

void NewLobbyPortal::QuickQueryStoryRoomList(const std::string& queryName, int start, int count,
                                             RoomsCallback callback) {
    QueryAvailableRoomList(NameSpaceOf(LobbyConst::NameSpaceStory), queryName, start, count, std::move(callback));
}

void NewLobbyPortal::QueryAvailableRoomList(const std::string& nameSpace, const std::string& queryName, int start,
                                            int count, RoomsCallback callback) {
    Lobby()->QueryRooms({nameSpace, queryName, start, count, true}, std::move(callback));
}

void NewLobbyPortal::QueryRoom(const std::string& roomId, RoomCallback callback) {
    Log::Message("[QueryRoom] => roomId={0}", roomId);
    Lobby()->QueryRoom(roomId, [callback = std::move(callback)](const RoomAnswer& answer) {
        // The room is looked at only when the relay found one. One of another version is replaced
        // by a fresh answer with just the code for not found, so its data doesn't reach the
        // caller; other failures pass through with their own code.
        const bool isOthers = answer.Code == kRelaySuccess && !IsOfOwnVersion(answer.Room);
        callback(isOthers ? RoomAnswer{.Code = kRelayRoomNotFound} : answer);
    });
}

bool NewLobbyPortal::IsSilent() const { return Lobby()->IsRelaySilent(); }

// --- Changes ---

void NewLobbyPortal::ChangeRoomStatus(const std::string& roomId, LobbyRoomStatus status, RoomCallback callback) {
    Lobby()->ChangeRoomStatus(roomId, status, std::move(callback));
}

void NewLobbyPortal::UpdateRoomInfo(const RelayRoom& room, RoomCallback callback) {
    // Passes the room on as it stands: unlike at creation, neither namespace nor region is filled
    // in here, so the caller brings a complete one.
    Lobby()->ChangeRoomAccess(room, std::move(callback));
}
