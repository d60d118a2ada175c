#pragma once
#include "engine/Core.h"
#include "engine/net/RelayRoom.h"

class RelayTransport;
struct CreateStroyRoomReqData;
struct CreateWeekChallengeRoomReqData;

// Asks the lobby for rooms. Players see only rooms of their own region and version.
class NewLobbyPortal : public Component {
public:
    using RoomsCallback = std::function<void(const std::vector<RelayRoom>& rooms)>;
    using RoomCallback = std::function<void(const RoomAnswer& answer)>;
    // Without an answer when it failed.
    using CreatedCallback = std::function<void(bool isCreated, const RoomAnswer* answer)>;

    // Null before the portal was made.
    static NewLobbyPortal* Instance() { return s_instance; }

    void CreateStoryRoomRequest(const CreateStroyRoomReqData& request, CreatedCallback callback);
    void CreateWeekRoomRequest(const CreateWeekChallengeRoomReqData& request, CreatedCallback callback);

    void QueryStoryRoomList(const std::string& queryName, int start, int count, RoomsCallback callback);
    void QueryWeekChallengeRoomList(const std::string& queryName, int start, int count, RoomsCallback callback);
    void QueryRoomList(const std::string& nameSpace, const std::string& queryName, int start, int count,
                       RoomsCallback callback);
    // Whether somebody waits there whom nobody of this version finds. Older relays know of none.
    void QueryStoryRoomOfOtherVersion(const std::string& queryName, std::function<void(bool isThere)> callback);
    // Only those that can be joined at once.
    void QuickQueryStoryRoomList(const std::string& queryName, int start, int count, RoomsCallback callback);
    void QueryAvailableRoomList(const std::string& nameSpace, const std::string& queryName, int start, int count,
                                RoomsCallback callback);
    // That of another version isn't found, either, as when the game was renewed since a player was there.
    void QueryRoom(const std::string& roomId, RoomCallback callback);
    // Whether no room can be found, though there may be some.
    bool IsSilent() const;

    void ChangeRoomStatus(const std::string& roomId, LobbyRoomStatus status, RoomCallback callback);
    void UpdateRoomInfo(const RelayRoom& room, RoomCallback callback);

    void WhenCreated() override;
    void WhenDestroyed() override;

private:
    static std::string NameSpaceOf(std::string_view mode);
    RelayTransport* Lobby() const;

    static inline Ref<NewLobbyPortal> s_instance;
};
