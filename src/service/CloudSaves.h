#pragma once
#include <optional>

#include "cloud/CloudRecords.h"
#include "cloud/ServiceRecords.h"
#include "service/Database.h"
#include "service/ServiceFunction.h"

// How many bytes of saves are kept.
struct StorageLimits {
    int64_t ofAccount = int64_t{48} << 20;
    int64_t ofAddress = int64_t{512} << 20;  // from which they were sent, by whatever accounts
    int64_t reserve = int64_t{512} << 20;    // of the disk, which no save may take
};

// The files that players keep here. Only their owner is told the addresses, which nobody can guess.
class CloudSaves {
public:
    static constexpr size_t kLargest = 4 * 1024 * 1024;

    CloudSaves(Database& data, std::string file, const StorageLimits& limits)
        : m_data(data), m_file(std::move(file)), m_limits(limits) {}

    // Answers with what is known of the new one.
    SavesResponse Create(const Caller& caller, const CreateSaveRequest& request);
    SavesResponse List(const Caller& caller);
    DefaultResponse Delete(const Caller& caller, const DeleteSaveRequest& request);
    std::optional<std::string> ContentAt(const std::string& address);

private:
    void CheckRoomFor(const Caller& caller, int64_t size);

    Database& m_data;
    std::string m_file;
    StorageLimits m_limits;
};
