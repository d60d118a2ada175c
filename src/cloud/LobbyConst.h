#pragma once

// Players of other regions or versions never see each other's rooms: both are part of the rooms' namespaces. What
// changes from day to day parts them by itself, in net/PeerVersion.h.
struct LobbyConst {
    static constexpr const char* NameSpaceStory = "剧情模式";
    static constexpr const char* NameSpaceWeekChallenge = "挑战模式";
    static constexpr int NetRoomVersions = 22;
    static constexpr int ClientVersion = 22;
};
