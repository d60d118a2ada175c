/*
 * Writes values into a string of bytes and reads them back in the same order, since the reader is
 * told by its caller which type comes next. A room stands for nested records with lists and
 * dictionaries. The other tests hold the reader to its limits and to errors on damaged bytes,
 * because what arrives from the network may be anything.
 */
#include "engine/net/Message.h"

#include <gtest/gtest.h>

#include "engine/core/Dictionary.h"
#include "engine/core/Limits.h"
#include "engine/math/Vector.h"
#include "engine/net/RelayRoom.h"

TEST(MessageTest, ValuesComeOutAsTheyWentIn) {
    RelayRoom room;
    room.Id = "r1";
    room.Status = LobbyRoomStatus::Running;
    // Longer than 255, so the length doesn't fit into a single byte.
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
    // The rest is whatever follows the values read so far, so it has to be written last.
    EXPECT_EQ(reader.Rest(), "rest");
}

TEST(MessageTest, NothingExceedsItsLimits) {
    // Writing accepts a room of any size here; the limits apply when it is read. Just LimitError
    // counts as a refusal, and another exception would fail the test.
    const auto isRefused = [](const RelayRoom& room) {
        const std::string bytes = MessageWriter().Write(room).Take();
        try {
            MessageReader(bytes).Read<RelayRoom>();
            return false;
        } catch (const LimitError&) {
            return true;
        }
    };
    // This room is large but still accepted: four players with names of 200 characters and eight
    // properties of 1000. Each change starts from a fresh copy and adds one thing too many, such
    // as a 201st character or a fifth player, so a failure points to one limit.
    RelayRoom room{.Name = "Cellar"};
    for (uint32_t i = 0; i < 4; ++i) room.Players[i].Name = std::string(200, 'n');
    for (int i = 0; i < 8; ++i) room.CustomProperties[std::to_string(i)] = std::string(1000, 'p');
    EXPECT_FALSE(isRefused(room));
    const std::function<void(RelayRoom&)> changes[] = {
        [](RelayRoom& changed) { changed.Name = std::string(10000, 'n'); },
        [](RelayRoom& changed) { changed.Players[2].Name += "n"; },
        [](RelayRoom& changed) { changed.Players[4].Name = "one more"; },
        [](RelayRoom& changed) { changed.CustomProperties["more"] = std::string(200, 'p'); },
        [](RelayRoom& changed) { changed.Players[0].Properties["long"] = std::string(2000, 'p'); },
    };
    for (const auto& change : changes) {
        RelayRoom changed = room;
        change(changed);
        // The difference of the pointers is the index of the change, for the failure text.
        EXPECT_TRUE(isRefused(changed)) << &change - changes;
    }
    const std::string list = MessageWriter().Write(std::vector<int>(20000)).Take();
    MessageReader reader(list);
    EXPECT_THROW(reader.Read<std::vector<int>>(), DataError);
}

// Whatever a stranger sends, reading ends with an error at worst.
TEST(MessageTest, DamagedMessagesAreRefused) {
    std::string bytes = MessageWriter().Write(std::vector<std::string>{"one", "two"}).Take();
    // Cuts the message at each length short of the whole, from nothing to one byte missing.
    for (size_t size = 0; size < bytes.size(); ++size) {
        MessageReader reader(std::string_view(bytes).substr(0, size));
        EXPECT_THROW(reader.Read<std::vector<std::string>>(), DataError) << size;
    }
    // Nothing follows these bytes, so whatever length they announce must be refused before memory
    // is reserved or read for it.
    for (std::string_view huge : {"\xFF\xFF\xFF\xFF\x7F", "\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF"}) {
        MessageReader reader(huge);
        EXPECT_THROW(reader.Read<std::string>(), DataError);
    }
}
