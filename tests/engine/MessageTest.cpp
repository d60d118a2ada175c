#include "engine/net/Message.h"

#include <gtest/gtest.h>

#include "engine/core/Dictionary.h"
#include "engine/math/Vector.h"
#include "engine/net/RelayRoom.h"

TEST(MessageTest, ValuesComeOutAsTheyWentIn) {
    RelayRoom room;
    room.Id = "r1";
    room.Status = LobbyRoomStatus::Running;
    room.CustomProperties["Ping"] = std::string(300, 'p');
    room.Players[7] = {"id", "Anna", 7, {}};
    std::string bytes = MessageWriter()
                            .Write(-5)
                            .Write(true)
                            .Write(Vector2(1.5f, -2))
                            .Write(std::vector<int>{3, 4})
                            .Write(room)
                            .WriteRest("rest")
                            .Take();

    MessageReader reader(bytes);
    EXPECT_EQ(reader.Read<int>(), -5);
    EXPECT_TRUE(reader.Read<bool>());
    EXPECT_EQ(reader.Read<Vector2>(), Vector2(1.5f, -2));
    EXPECT_EQ(reader.Read<std::vector<int>>(), (std::vector<int>{3, 4}));
    auto read = reader.Read<RelayRoom>();
    EXPECT_EQ(read.Status, LobbyRoomStatus::Running);
    EXPECT_EQ(read.CustomProperties["Ping"].size(), 300u);
    EXPECT_EQ(read.Players[7].Name, "Anna");
    EXPECT_EQ(reader.Rest(), "rest");
}

// Whatever a stranger sends, reading ends with an error at worst.
TEST(MessageTest, DamagedMessagesAreRefused) {
    std::string bytes = MessageWriter().Write(std::vector<std::string>{"one", "two"}).Take();
    for (size_t size = 0; size < bytes.size(); ++size) {
        MessageReader reader(std::string_view(bytes).substr(0, size));
        EXPECT_THROW(reader.Read<std::vector<std::string>>(), DataError) << size;
    }
    for (std::string_view huge : {"\xFF\xFF\xFF\xFF\x7F", "\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF"}) {
        MessageReader reader(huge);
        EXPECT_THROW(reader.Read<std::string>(), DataError);
    }
}
