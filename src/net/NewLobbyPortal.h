#pragma once
#include "engine/Core.h"

struct CreateStroyRoomReqData;
struct CreateWeekChallengeRoomReqData;
struct LobbyRoom;
struct LobbyRoomAnswer;
enum class LobbyRoomStatus : int;
enum class LobbyRoomVisibility : int;

// Asks the lobby for rooms. Players see only rooms of their own region and version.
class NewLobbyPortal : public Component {
public:
    using RoomsCallback = std::function<void(const std::vector<LobbyRoom>& rooms)>;
    using RoomCallback = std::function<void(const LobbyRoomAnswer& answer)>;
    // Without an answer when it failed.
    using CreatedCallback = std::function<void(bool isCreated, const LobbyRoomAnswer* answer)>;

    // Null before the portal was made.
    static NewLobbyPortal* Instance() { return s_instance; }

    void CreateStoryRoomRequest(const CreateStroyRoomReqData& request, CreatedCallback callback);
    void CreateWeekRoomRequest(const CreateWeekChallengeRoomReqData& request, CreatedCallback callback);

    void QueryStoryRoomList(const std::string& queryName, int start, int count, RoomsCallback callback);
    void QueryWeekChallengeRoomList(const std::string& queryName, int start, int count, RoomsCallback callback);
    // Only those that can be joined at once.
    void QuickQueryStoryRoomList(const std::string& queryName, int start, int count, RoomsCallback callback);
    void QueryRoom(const std::string& roomId, RoomCallback callback);

    void ChangeRoomStatus(const std::string& roomId, LobbyRoomStatus status, RoomCallback callback);
    void UpdateRoomInfo(const std::string& roomId, LobbyRoomVisibility visibility, const std::string& joinCode,
                        RoomCallback callback);

    void WhenCreated() override { s_instance = this; }

private:
    static inline Ref<NewLobbyPortal> s_instance;
};
