#pragma once
#include <optional>

#include "app/CloudRecords.h"
#include "online/ServiceRecords.h"
#include "service/Database.h"
#include "service/ServiceFunction.h"

// The files that players keep here. Only their owner is told the addresses, which nobody can guess.
class CloudSaves {
public:
    static constexpr size_t kLargest = 4 * 1024 * 1024;

    explicit CloudSaves(Database& data) : m_data(data) {}

    DefaultResponse Create(const Caller& caller, const CreateSaveRequest& request);
    SavesResponse List(const Caller& caller);
    DefaultResponse Delete(const Caller& caller, const DeleteSaveRequest& request);
    std::optional<std::string> ContentAt(const std::string& address);

private:
    Database& m_data;
};
