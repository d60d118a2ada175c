/*
 * Sits between the lobby portal, which knows all listed rooms, and the relay, which holds the one
 * this peer is in. A new room goes from the text check through the portal to Host; an existing one
 * goes from a portal query through PlaceIn to Join, and HandleJoined follows once the relay
 * reports back. Changes are written into the relay's own room object first and sent out from
 * there. m_password is the last password known here, and decides when the locally stored room must
 * be written again. Room lists become cells for the UI, and hosts still without a character are
 * remembered aside.
 */
#include "online/RoomService.h"

#include <strings.h>

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "core/Listen.h"
#include "core/SettingComponent.h"
#include "engine/net/RelayProtocol.h"
#include "net/ConnectResult.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/NewLobbyPortal.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "net/RoomDataKey.h"
#include "net/RoomRequests.h"
#include "online/TeamService.h"
#include "online/TextCheckService.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/SettingDataKey.h"

// These handlers are driven by the relay; the last two are also called directly from this class
// after a change made here.
LISTEN(RelayService::OnJoined, [] { RoomService::Instnace()->HandleJoined(); });
LISTEN(RelayService::OnRoomChanged, [](const RelayRoom& room) { RoomService::Instnace()->HandleChanged(room); });
LISTEN(RelayService::OnStateChanged, [] { RoomService::Instnace()->TryChangeRoomStatus(); });

// A missing key and an empty value look the same to callers, so "not set yet" can be tested with
// empty().
static std::string PropertyOf(const RelayRoom& room, const char* key) {
    const std::string* value = room.CustomProperties.Find(key);
    return value ? *value : "";
}
// "True" and "TRUE" count as well; an empty text or "1" is false.
static bool IsTrue(const std::string& text) { return strcasecmp(text.c_str(), "true") == 0; }
static bool IsInBattle(const RelayRoom& room) { return IsTrue(PropertyOf(room, RoomDataKey::InBattle)); }
// A room in battle that carries no IsRunOver property counts as still going on.
static bool IsRunGoingOn(const RelayRoom& room) {
    return IsInBattle(room) && !IsTrue(PropertyOf(room, RoomDataKey::IsRunOver));
}
// A missing property or one that doesn't begin with a number gives 0.
static int NumberOf(const RelayRoom& room, const char* key) { return std::atoi(PropertyOf(room, key).c_str()); }

// --- The current room ---

RelayRoom* RoomService::GetCurrentRoom() const { return RelayService::Instnace()->GetCurrentRelayRoom(); }
std::string RoomService::GetCurrentRoomID() const { return GetCurrentRoom() ? GetCurrentRoom()->Id : ""; }

std::string RoomService::GetCurrentRoomInfoByKey(const char* key) const {
    return GetCurrentRoom() ? PropertyOf(*GetCurrentRoom(), key) : "";
}
std::string RoomService::GetCurrentRoomHostPlayerSelectRole() const {
    return GetCurrentRoomInfoByKey(RoomDataKey::HostPlayerRole);
}
bool RoomService::GetCurrentRoomInBattle() const { return GetCurrentRoom() && IsInBattle(*GetCurrentRoom()); }
std::string RoomService::GetCurrentRoomPassword() const { return GetCurrentRoom() ? GetCurrentRoom()->JoinCode : ""; }

std::vector<std::string> RoomService::GetCurrentRoomPlayerIdList() const {
    std::vector<std::string> ids;
    if (!GetCurrentRoom()) return ids;
    // Players without an ObjectId are left out, so the list can be shorter than the number of
    // players.
    for (const auto& [transportId, player] : GetCurrentRoom()->Players)
        if (const std::string* id = player.Properties.Find(PlayerDataKey::ObjectId)) ids.push_back(*id);
    return ids;
}

// --- Making and changing rooms ---

// Nobody comes back to a level of the week. Whoever was invited has chosen no mode, but is led back all the same.
void RoomService::SaveRoomToLocal(const std::string& roomId, const std::string& password) {
    SettingComponent* settings = GameEntry::Setting();
    // Without a data center the mode is the enum's zero value.
    const NetGameModeEnum mode = GameEntry::DataCenter() ? GameEntry::DataCenter()->NetGameMode() : NetGameModeEnum{};
    if (!settings || mode == NetGameModeEnum::WeekChallenge) return;
    // DoubleStory is written whatever mode was read above, so that id, password and mode together
    // always lead back to a story room.
    settings->SetInt(SettingDataKey::LastGameMode, static_cast<int>(NetGameModeEnum::DoubleStory));
    settings->SetString(PlayerService::KeyOf(SettingDataKey::LastLobbyId), roomId);
    settings->SetString(PlayerService::KeyOf(SettingDataKey::LastLobbyPassword), password);
    settings->Save();
}

// The answer is read only when isCreated is true, so a failure may pass null. The relay must have
// the room's data before it starts as host. The callback tells whether the room was created, not
// whether hosting has succeeded.
void RoomService::Host(bool isCreated, const RoomAnswer* answer, const Callback& callback) {
    if (isCreated) {
        RelayService::Instnace()->SetRoomData(*answer);
        RelayService::Instnace()->StartHost();
    }
    if (callback) callback(isCreated);
}

// reqData is taken by value because it must outlive the wait for the text check. The task doesn't
// wait for the portal's answer; only the callback tells the result.
Task<> RoomService::CreateStoryRoom(CreateStroyRoomReqData reqData, Callback callback) {
    // The checked text replaces the typed one before anything is sent.
    reqData.Desc = co_await TextCheckService::Instnace()->TextCheckQuery(reqData.Desc, TextCheckSceneType::Info);
    NewLobbyPortal::Instance()->CreateStoryRoomRequest(
        reqData, [this, password = reqData.Password, callback](bool isCreated, const RoomAnswer* answer) {
            if (isCreated) {
                Log::Message("[创建房间响应] 房间id={0}", answer->Room.Id);
                // m_password is set before Host starts the relay, so a HandleChanged with the same
                // JoinCode finds nothing new and doesn't save again.
                SaveRoomToLocal(answer->Room.Id, m_password = password);
            }
            Host(isCreated, answer, callback);
        });
}

// Like CreateStoryRoom, but nothing is stored for a later return, as SaveRoomToLocal leaves out
// the weekly mode too.
Task<> RoomService::CreateWeekChallengeRoom(CreateWeekChallengeRoomReqData reqData, Callback callback) {
    reqData.Desc = co_await TextCheckService::Instnace()->TextCheckQuery(reqData.Desc, TextCheckSceneType::Info);
    NewLobbyPortal::Instance()->CreateWeekRoomRequest(
        reqData, [this, callback](bool isCreated, const RoomAnswer* answer) { Host(isCreated, answer, callback); });
}

// Changes only the relay's room object in this process; the callers must still send it to the
// lobby and to the other peers. An empty password opens the room: IsPrivate "false" and Public.
// With "abc" it becomes "true" and Private, with "abc" as JoinCode.
bool RoomService::ChangeCurrentRoom(const std::string& desc, const std::string& password) {
    RelayRoom* room = GetCurrentRoom();
    if (!room) return false;
    room->CustomProperties[RoomDataKey::Desc] = desc;
    // The property and Visibility have to agree: QueryRoom reads the one to ask for a password,
    // Fill reads the other to show the lock.
    room->CustomProperties[RoomDataKey::IsPrivate] = password.empty() ? "false" : "true";
    room->Visibility = password.empty() ? LobbyRoomVisibility::Public : LobbyRoomVisibility::Private;
    room->JoinCode = password;
    // Lets m_password and the stored room follow at once, without waiting for the relay to report
    // the change.
    HandleChanged(*room);
    return true;
}

// Sends the room as it stands now, so all changes must be made before the call.
void RoomService::UpdateRoomInfo() {
    const RelayRoom* room = GetCurrentRoom();
    if (!room) return;
    NewLobbyPortal::Instance()->UpdateRoomInfo(*room, [](const RoomAnswer& answer) {
        if (answer.Code == 0) Log::Message("修改房间信息roomId={0}成功！", answer.Room.Id);
    });
}

Task<> RoomService::UpdateStoryRoom(CreateStroyRoomReqData reqData, Callback callback) {
    reqData.Desc = co_await TextCheckService::Instnace()->TextCheckQuery(reqData.Desc, TextCheckSceneType::Info);
    // The room is looked up only after the text check, since it may have gone in the meantime.
    if (!ChangeCurrentRoom(reqData.Desc, reqData.Password)) {
        if (callback) callback(false);
        co_return;
    }
    UpdateRoomInfo();
    RelayService::Instnace()->SyncUpdateCurrentRoomInfo();
    TryChangeRoomStatus();
    // True means that the change was made here and handed on, not that the lobby has confirmed it.
    if (callback) callback(true);
}

Task<> RoomService::UpdateWeekChallengeRoom(CreateWeekChallengeRoomReqData reqData, Callback callback) {
    reqData.Desc = co_await TextCheckService::Instnace()->TextCheckQuery(reqData.Desc, TextCheckSceneType::Info);
    if (!ChangeCurrentRoom(reqData.Desc, reqData.Password)) {
        if (callback) callback(false);
        co_return;
    }
    // A request for 0 players becomes 1, one for 5 becomes 2. Nothing is awaited since
    // ChangeCurrentRoom found the room, so it is taken to be still there.
    GetCurrentRoom()->MaxPlayers = std::clamp(reqData.MaxPlayers, 1, 2);
    TextMap& properties = GetCurrentRoom()->CustomProperties;
    // Takes the clamped value, not the requested one: 5 is published as "2". Both properties must
    // be set before the two calls below send the room.
    properties[RoomDataKey::MaxPlayers] = std::to_string(GetCurrentRoom()->MaxPlayers);
    properties[RoomDataKey::RankLv] = std::to_string(reqData.MinLevel);
    RelayService::Instnace()->SyncUpdateCurrentRoomInfo();
    UpdateRoomInfo();
    if (callback) callback(true);
}

// --- Coming and going ---

static ConnectResult PlaceIn(const RoomAnswer& answer) {
    const RelayRoom& room = answer.Room;
    // Only an answer with Code 0 has its room looked at. A missing room keeps its own result, and
    // other codes count as a network error.
    if (answer.Code != 0)
        return answer.Code == kRelayRoomNotFound ? ConnectResult::RoomNotFound : ConnectResult::NetError;
    // A room whose host has no character yet is reported as not found, in line with the lists,
    // which leave it out.
    if (PropertyOf(room, RoomDataKey::HostPlayerRole).empty() || room.Players.IsEmpty())
        return ConnectResult::RoomNotFound;
    // With MaxPlayers 2, one player gives Success and two give RoomFull.
    return room.Players.Count() >= room.MaxPlayers ? ConnectResult::RoomFull : ConnectResult::Success;
}

// The relay checks the password itself: nobody else knows it.
void RoomService::JoinRoom(const std::string& roomId, const std::string& password, std::function<void()> onComplete,
                           bool isReconnection) {
    // Comes before the query, whose answer may already start the client.
    if (isReconnection) RelayService::Instnace()->RecallPlace();
    NewLobbyPortal::Instance()->QueryRoom(roomId, [this, password, onComplete](const RoomAnswer& answer) {
        const ConnectResult place = PlaceIn(answer);
        // Only these two end the attempt here. A room with 2 of 2 players gives RoomFull and still
        // goes on to Join.
        if (place == ConnectResult::NetError || place == ConnectResult::RoomNotFound)
            FailToJoin(place);
        else
            Join(answer, password);  // whoever comes back has his place in a full one
        // Runs when the join has been refused or begun; the relay's consent comes separately,
        // through HandleJoined.
        if (onComplete) onComplete();
    });
}

// The password is kept because HandleJoined gets no arguments and takes it from m_password. The
// relay needs the room's data before the client starts.
void RoomService::Join(const RoomAnswer& answer, const std::string& password) {
    m_password = password;
    RelayService::Instnace()->SetRoomData(answer, password);
    RelayService::Instnace()->StartClient();
}

// The room is stored here and not in Join, so that an attempt alone doesn't replace the last room
// that let the player in.
void RoomService::HandleJoined() {
    SaveRoomToLocal(GetCurrentRoomID(), m_password);
    TeamService::Instnace()->BroadcastSystemMessageToTeam(PlayerService::SelfPlayerNickName() +
                                                          UIExtension::TextOf("#T_BROADCASTSYSTEM_TIPS_3"));
}

void RoomService::HandleChanged(const RelayRoom& room) {
    // exchange stores the new password and hands back the old one for the comparison. From "a" to
    // "b" the room is saved with "b"; a second call with "b" saves nothing.
    if (std::exchange(m_password, room.JoinCode) != room.JoinCode) SaveRoomToLocal(room.Id, room.JoinCode);
}

void RoomService::FailToJoin(ConnectResult result) {
    Log::Message("加入房间时失败..:{0}", ToText(result));
    // Only a missing room has its own text; other results share the general one.
    const char* reason = result == ConnectResult::RoomNotFound ? "#T_NEW_FLY_TIPS_26" : "#T_NEW_FLY_TIPS_23";
    EventComponent* events = GameEntry::Event();
    // Without the event component no one hears of the failure by event, but JoinRoom still calls
    // onComplete.
    if (!events) return;
    events->Fire(this, New<JoinRoomFailureEvent>(UIExtension::TextOf(reason)));
    events->Fire(this, New<ClientConnectFinishedEvent>(result));
}

void RoomService::KickedPlayerInRoom(uint32_t transportId) { RelayService::Instnace()->KickedPlayer(transportId, ""); }

void RoomService::TryChangeRoomStatus() {
    RelayRoom* room = GetCurrentRoom();
    if (!room) return;
    // Ready needs all of it: a single player, no battle, a chosen host character and a level that
    // isn't loading. A second player or a load in progress turns it to Running. HasInstance must
    // be asked before Instance is used.
    const bool isWaiting = room->Players.Count() == 1 && !GetCurrentRoomInBattle() &&
                           !GetCurrentRoomHostPlayerSelectRole().empty() && GameManager::HasInstance() &&
                           !GameManager::Instance()->IsLoadingLevel();
    const LobbyRoomStatus status = isWaiting ? LobbyRoomStatus::Ready : LobbyRoomStatus::Running;
    if (room->Status == status) return;
    // Set before the request goes out, so further calls while the answer is pending see no
    // difference and send nothing.
    room->Status = status;
    Log::Message("发送修改房间状态请求 =>> roomId={0} status={1}", room->Id, ToText(status));
    NewLobbyPortal::Instance()->ChangeRoomStatus(room->Id, status, [status](const RoomAnswer& answer) {
        if (answer.Code == 0) Log::Message("修改房间roomId={0}成功！状态={1} ", answer.Room.Id, ToText(status));
    });
}

// --- Other rooms ---

static void FillPartner(UIStoryRoomListCellData& cell, const RelayRoom& room) {
    // Whoever isn't the master is the partner. A host alone leaves the fields as they were; with
    // several others the last one visited stays.
    for (const auto& [transportId, player] : room.Players) {
        if (transportId == room.MasterTransportId) continue;
        const std::string* id = player.Properties.Find(PlayerDataKey::ObjectId);
        cell.MemberSdkId = id ? *id : "";
        cell.MemberName = player.Name;
    }
}

static void Fill(UIStoryRoomListCellData& cell, const RelayRoom& room) {
    cell.RoomId = room.Id;
    cell.OwnerID = room.OwnerId;
    cell.RoomName = room.Name;
    cell.IsLocked = room.Visibility == LobbyRoomVisibility::Private;
    cell.HostName = PropertyOf(room, RoomDataKey::HostPlayerName);
    cell.HostSdkId = PropertyOf(room, RoomDataKey::HostPlayerObjectId);
    cell.InBattle = IsInBattle(room);
    cell.Lag = NumberOf(room, RoomDataKey::Ping);
    cell.RoomDesc = PropertyOf(room, RoomDataKey::Desc);
    // Must be set before IsFull, which is worked out from it by the same comparison as in PlaceIn.
    cell.PlayerCount = room.Players.Count();
    cell.IsFull = cell.PlayerCount >= room.MaxPlayers;
    FillPartner(cell, room);
}

// Rooms without a host's character can't be joined yet.
template <class Cell>
static std::vector<Cell> CellsOf(const std::vector<RelayRoom>& rooms, bool isQuick) {
    std::vector<Cell> cells;
    for (const RelayRoom& room : rooms) {
        const bool isReady = !room.Players.IsEmpty() && !PropertyOf(room, RoomDataKey::HostPlayerRole).empty();
        // The quick list drops nothing here and gives one cell for each room.
        if (!isQuick && !isReady) continue;
        // The reference holds only until the next emplace_back, so it must not be kept beyond this
        // pass.
        Cell& cell = cells.emplace_back();
        Fill(cell, room);
        // Decided at compile time, so the story cell needs no RankLv member.
        if constexpr (std::is_same_v<Cell, UIWeekChallengeRoomCellData>)
            cell.RankLv = NumberOf(room, RoomDataKey::RankLv);
    }
    return cells;
}

// Picks the first room in list order whose lone host has no character yet, one of those that
// CellsOf leaves out of the full list. Empty when there is none.
static std::string HostWhoChooses(const std::vector<RelayRoom>& rooms) {
    const auto room = std::ranges::find_if(rooms, [](const RelayRoom& room) {
        return room.Players.Count() == 1 && !IsInBattle(room) && PropertyOf(room, RoomDataKey::HostPlayerRole).empty();
    });
    return room == rooms.end() ? "" : PropertyOf(*room, RoomDataKey::HostPlayerName);
}

void RoomService::RequestStoryRoomListData(const std::string& queryName, int start, int count,
                                           StoryRoomsCallback callback) {
    NewLobbyPortal::Instance()->QueryStoryRoomOfOtherVersion(
        queryName, [this](bool isThere) { m_doesOtherVersionWait = isThere; });  // is answered first
    NewLobbyPortal::Instance()->QueryStoryRoomList(
        queryName, start, count, [this, callback = std::move(callback)](const std::vector<RelayRoom>& rooms) {
            // Set before the callback, which can then read NextHost() for the very list it
            // receives.
            m_nextHost = HostWhoChooses(rooms);
            callback(CellsOf<UIStoryRoomListCellData>(rooms, false));
        });
}

void RoomService::QuickQueryStoryRoomListData(const std::string& queryName, int start, int count,
                                              StoryRoomsCallback callback) {
    // Leaves m_nextHost alone, so NextHost() still belongs to the last full request.
    NewLobbyPortal::Instance()->QuickQueryStoryRoomList(
        queryName, start, count, [callback = std::move(callback)](const std::vector<RelayRoom>& rooms) {
            callback(CellsOf<UIStoryRoomListCellData>(rooms, true));
        });
}

void RoomService::RequestWeekChallengeRoomListData(const std::string& queryName, WeekRoomsCallback callback) {
    // The list is fetched in one go from the start; rooms beyond this number are not asked for.
    static constexpr int kMost = 200;
    NewLobbyPortal::Instance()->QueryWeekChallengeRoomList(
        queryName, 0, kMost, [callback = std::move(callback)](const std::vector<RelayRoom>& rooms) {
            callback(CellsOf<UIWeekChallengeRoomCellData>(rooms, false));
        });
}

// Full or running rooms count as open too; whether there is a place is decided elsewhere.
static bool IsOpen(const RoomAnswer& answer) {
    return answer.Code == 0 &&
           (answer.Room.Status == LobbyRoomStatus::Ready || answer.Room.Status == LobbyRoomStatus::Running);
}

void RoomService::QueryRoom(const std::string& roomId, std::function<void(bool, bool)> callback) {
    NewLobbyPortal::Instance()->QueryRoom(roomId, [callback = std::move(callback)](const RoomAnswer& answer) {
        // Unlike IsOpen, this also accepts a room whose server has only been allocated.
        const bool counts =
            IsOpen(answer) || (answer.Code == 0 && answer.Room.Status == LobbyRoomStatus::ServerAllocated);
        // A failed query answers false, false. A private room in battle answers false, true: the
        // two values are independent once the room counts.
        callback(counts && !IsInBattle(answer.Room), counts && IsTrue(PropertyOf(answer.Room, RoomDataKey::IsPrivate)));
    });
}

// The same judgement as in JoinRoom, without joining; here a full room does come back as RoomFull.
void RoomService::QueryPlace(const std::string& roomId, std::function<void(ConnectResult)> callback) {
    NewLobbyPortal::Instance()->QueryRoom(
        roomId, [callback = std::move(callback)](const RoomAnswer& answer) { callback(PlaceIn(answer)); });
}

// His old line may still hold it.
static bool HasOwnPlace(const RelayRoom& room) {
    // Counts everyone but the player himself, and anyone without an id as another. With MaxPlayers
    // 2, a partner and the player's own old entry give 1 and true; two strangers give 2 and false.
    // With only his old entry it is 0 and false, as nobody is left to return to.
    int others = 0;
    for (const auto& [transportId, player] : room.Players) {
        const std::string* id = player.Properties.Find(PlayerDataKey::ObjectId);
        if (!id || *id != PlayerService::SelfPlayerObjectId()) ++others;
    }
    return others > 0 && others < room.MaxPlayers;
}

void RoomService::RoomExits(const std::string& roomId, Callback callback) {
    NewLobbyPortal::Instance()->QueryRoom(roomId, [callback = std::move(callback)](const RoomAnswer& answer) {
        // IsOpen comes first, so the properties and players of a failed answer are never judged.
        callback(IsOpen(answer) && IsRunGoingOn(answer.Room) && HasOwnPlace(answer.Room));
    });
}

// Asks the same as RoomExits, but without regard to whether a place is left.
void RoomService::QueryRoomInBattle(const std::string& roomId, Callback callback) {
    NewLobbyPortal::Instance()->QueryRoom(roomId, [callback = std::move(callback)](const RoomAnswer& answer) {
        callback(IsOpen(answer) && IsRunGoingOn(answer.Room));
    });
}
