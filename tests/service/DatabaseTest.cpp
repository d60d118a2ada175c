#include "service/Database.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/core/Log.h"

// Else the file beside it would grow as long as the service runs.
TEST(DatabaseTest, WhatWasCommittedMovesIntoTheFile) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / Format("database-{0}", getpid());
    std::filesystem::create_directories(folder);
    const std::string path = folder / "things.db", thing(1 << 20, 't');
    {
        Database data(path);
        data.Change("CREATE TABLE things (content BLOB)");
        data.Change("INSERT INTO things VALUES (?)", Blob{thing});
        for (int i = 0; i < 200 && std::filesystem::file_size(path) < thing.size(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
        EXPECT_GT(std::filesystem::file_size(path), thing.size());
    }
    std::filesystem::remove_all(folder);
}
