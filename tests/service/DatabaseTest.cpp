#include "service/Database.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/core/Log.h"

namespace {
struct DatabaseTest : testing::Test {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / Format("database-{0}", getpid());
    const std::string path = folder / "things.db";

    DatabaseTest() { std::filesystem::create_directories(folder); }
    ~DatabaseTest() override { std::filesystem::remove_all(folder); }
};
}  // namespace

// Else the file beside it would grow as long as the service runs.
TEST_F(DatabaseTest, WhatWasCommittedMovesIntoTheFile) {
    const std::string thing(1 << 20, 't');
    Database data(path);
    data.Change("CREATE TABLE things (content BLOB)");
    data.Change("INSERT INTO things VALUES (?)", Blob{thing});
    for (int i = 0; i < 200 && std::filesystem::file_size(path) < thing.size(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_GT(std::filesystem::file_size(path), thing.size());
}

// As after a backup was put back by another user.
TEST_F(DatabaseTest, RefusesAFileThatItCannotWrite) {
    constexpr uid_t kNobody = 65534;
    Database(path).Change("CREATE TABLE things (content BLOB)");
    std::filesystem::permissions(folder, std::filesystem::perms::all);
    std::filesystem::permissions(path, std::filesystem::perms{0444});
    const uid_t user = geteuid();
    if (user == 0) ASSERT_EQ(seteuid(kNobody), 0);  // whom nothing else would keep from writing
    std::string fault;
    try {
        Database data(path);
    } catch (const DatabaseError& error) {
        fault = error.text;
    }
    ASSERT_EQ(seteuid(user), 0);
    EXPECT_TRUE(fault.starts_with(path)) << fault;
}
