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

// What another user hears, whom nothing but its permissions keeps from writing.
static std::string FaultOf(const std::string& file) {
    constexpr uid_t kNobody = 65534;
    const uid_t user = geteuid();
    if (user == 0 && seteuid(kNobody) != 0) return "This needs another user";
    std::string fault;
    try {
        Database data(file);
    } catch (const DatabaseError& error) {
        fault = error.text;
    }
    return seteuid(user) == 0 ? fault : "This user is gone";
}

// As after a backup was put back by another user, also one that was copied while the service ran.
TEST_F(DatabaseTest, RefusesAFileThatItCannotWrite) {
    using std::filesystem::perms;
    Database service(path);
    service.Change("CREATE TABLE things (content BLOB)");
    std::filesystem::permissions(folder, perms::all);
    for (const std::string readOnly : {"", "-wal"}) {
        const std::string backup = folder / Format("backup{0}.db", readOnly);
        for (const std::string part : {"", "-wal", "-shm"}) {
            std::filesystem::copy_file(path + part, backup + part);
            std::filesystem::permissions(backup + part, perms{part == readOnly ? 0444u : 0666u});
        }
        EXPECT_TRUE(FaultOf(backup).starts_with(backup)) << readOnly;
    }
}
