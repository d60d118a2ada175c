#pragma once
#include "core/SingletonBase.h"
#include "engine/net/RelayRoom.h"
#include "engine/scene/Task.h"
#include "online/UIRoomCellData.h"

enum class ConnectResult : int;
struct CreateStroyRoomReqData;
struct CreateWeekChallengeRoomReqData;

// The rooms in which players meet online: creates, finds, joins and leaves them. The current room is always the
// relay's.
class RoomService : public SingletonBase<RoomService> {
public:
    // --- The current room; without one the answers are empty ---

    RelayRoom* GetCurrentRoom() const;
    std::string GetCurrentRoomID() const;
    std::string GetCurrentRoomInfoByKey(const char* key) const;
    std::string GetCurrentRoomHostPlayerSelectRole() const;
    bool GetCurrentRoomInBattle() const;
    std::string GetCurrentRoomPassword() const;
    std::vector<std::string> GetCurrentRoomPlayerIdList() const;

    // --- Making and changing rooms ---

    using Callback = std::function<void(bool isSuccess)>;
    Task<> CreateStoryRoom(CreateStroyRoomReqData reqData, Callback callback);
    Task<> CreateWeekChallengeRoom(CreateWeekChallengeRoomReqData reqData, Callback callback);
    Task<> UpdateStoryRoom(CreateStroyRoomReqData reqData, Callback callback);
    Task<> UpdateWeekChallengeRoom(CreateWeekChallengeRoomReqData reqData, Callback callback);

    // --- Coming and going ---

    // An event tells how it ended; onComplete is called in any case.
    void JoinRoom(const std::string& roomId, const std::string& password, std::function<void()> onComplete,
                  bool isReconnection = false);
    // The relay has let this peer in: he may come back after a lost connection.
    void HandleJoined();
    // The host may have changed the password since.
    void HandleChanged(const RelayRoom& room);
    void KickedPlayerInRoom(uint32_t transportId);

    // Tells the lobby whether the room waits for a second player, when that has changed.
    void TryChangeRoomStatus();

    // --- Other rooms ---

    using StoryRoomsCallback = std::function<void(const std::vector<UIStoryRoomListCellData>& rooms)>;
    using WeekRoomsCallback = std::function<void(const std::vector<UIWeekChallengeRoomCellData>& rooms)>;
    void RequestStoryRoomListData(const std::string& queryName, int start, int count, StoryRoomsCallback callback);
    // Whose room was missing there only because he still chooses a hero.
    const std::string& NextHost() const { return m_nextHost; }
    // Whose game is older or newer, which keeps his room out of that list.
    bool DoesOtherVersionWait() const { return m_doesOtherVersionWait; }
    // Only those that can be joined at once.
    void QuickQueryStoryRoomListData(const std::string& queryName, int start, int count, StoryRoomsCallback callback);
    void RequestWeekChallengeRoomListData(const std::string& queryName, WeekRoomsCallback callback);
    void QueryRoom(const std::string& roomId, std::function<void(bool canJoin, bool needPassword)> callback);
    // Success when there is a place in it.
    void QueryPlace(const std::string& roomId, std::function<void(ConnectResult result)> callback);
    // For one who was in it: whether its run goes on, and has his place free.
    void RoomExits(const std::string& roomId, Callback callback);
    void QueryRoomInBattle(const std::string& roomId, Callback callback);

private:
    void Host(bool isCreated, const RoomAnswer* answer, const Callback& callback);
    void Join(const RoomAnswer& answer, const std::string& password);
    void FailToJoin(ConnectResult result);
    // False when it has gone.
    bool ChangeCurrentRoom(const std::string& desc, const std::string& password);
    void UpdateRoomInfo();
    static void SaveRoomToLocal(const std::string& roomId, const std::string& password);

    std::string m_nextHost;
    bool m_doesOtherVersionWait = false;
    std::string m_password;  // of the room, as it was last known here
};
